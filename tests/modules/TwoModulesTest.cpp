/*
 * Loads two modules into one process, lets each save and reload a curve while both are loaded, and
 * then closes them. They are looked up beside the executable, so the working directory does not
 * matter.
 */
#include <gtest/gtest.h>

#include <dlfcn.h>

#include <filesystem>

TEST(TwoModules, BothCreateStoredObjectsAndAreUnloaded) {
    const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    void* modules[2];
    const std::string paths[] = {folder / "curves1.so", folder / "curves2.so"};
    for (int i = 0; i < 2; ++i) {
        modules[i] = dlopen(paths[i].c_str(), RTLD_NOW);
        ASSERT_TRUE(modules[i]) << dlerror();
        const auto getSquare =
            reinterpret_cast<double (*)(double)>(dlsym(modules[i], "DllGetSquare"));
        ASSERT_TRUE(getSquare) << dlerror();
        EXPECT_EQ(getSquare(3), 9) << paths[i];
    }
    for (int i = 0; i < 2; ++i) {
        dlclose(modules[i]);
        // RTLD_NOLOAD returns a handle only if the module is still loaded.
        EXPECT_FALSE(dlopen(paths[i].c_str(), RTLD_NOW | RTLD_NOLOAD)) << paths[i] << " stays";
    }
}
