#include "platform/Shell.h"

#include "platform/Path.h"

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <mutex>
#include <sstream>
#include <string_view>
#include <vector>

#include <pwd.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

/// Returns an empty path unless the variable contains an absolute one.
fs::path GetFolderFromEnvironment(const char* variable) {
    const char* const folder = std::getenv(variable);
    return folder && *folder == '/' ? folder : "";
}

/// Without HOME, uses the system's list of users. Returns "/" if the user has no folder there.
fs::path GetHomeFolder() {
    const fs::path folder = GetFolderFromEnvironment("HOME");
    if (!folder.empty()) return folder;
    char texts[16384];
    passwd user;
    passwd* found = nullptr;
    getpwuid_r(getuid(), &user, texts, sizeof texts, &found);
    return found && *found->pw_dir == '/' ? found->pw_dir : "/";
}

fs::path GetSettingsFolder(const fs::path& home) {
    const fs::path folder = GetFolderFromEnvironment("XDG_CONFIG_HOME");
    return folder.empty() ? home / ".config" : folder;
}

/// The name of this folder depends on the user's language. The desktop stores it in a line such as
/// XDG_DOCUMENTS_DIR="$HOME/Documents", with backslashes before special characters.
fs::path GetDocumentsFolder(const fs::path& home) {
    constexpr std::string_view kKey = "XDG_DOCUMENTS_DIR=";
    constexpr std::string_view kHome = "$HOME/";
    std::ifstream settings(GetSettingsFolder(home) / "user-dirs.dirs");
    for (std::string line; std::getline(settings, line);) {
        if (!line.starts_with(kKey)) continue;
        std::string folder;
        std::istringstream(line.substr(kKey.size())) >> std::quoted(folder);
        if ((folder + '/').starts_with(kHome)) folder.replace(0, kHome.size() - 1, home);
        if (folder.starts_with('/')) return folder;
    }
    return home / "Documents";
}

/// Whether the target begins with a scheme, such as "https:". A single letter is a drive.
bool IsAddress(std::string_view target) {
    const std::size_t colon = target.find(':');
    return colon != target.npos && colon >= 2 &&
           target.find_first_not_of(
               "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789"
               "+-.") == colon;
}

/// Starts the desktop's opener without a shell. It runs in its own session, and inherits only the
/// standard streams.
bool StartOpener(const std::string& target) {
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addclosefrom_np(&actions, STDERR_FILENO + 1);

    std::string program = "xdg-open";
    std::string argument = target;
    char* const arguments[] = {program.data(), argument.data(), nullptr};
    pid_t process = 0;
    const bool started =
        posix_spawnp(&process, program.c_str(), &actions, &attributes, arguments, environ) == 0;
    posix_spawn_file_actions_destroy(&actions);
    posix_spawnattr_destroy(&attributes);

    // An opener may run as long as the program that it has started. So do not wait for it now, but
    // clean up all openers that have ended.
    static std::mutex mutex;
    static std::vector<pid_t> openers;
    std::lock_guard lock(mutex);
    if (started) openers.push_back(process);
    std::erase_if(openers, [](pid_t opener) { return waitpid(opener, nullptr, WNOHANG) != 0; });
    return started;
}

}  // namespace

int SHCreateDirectoryExA(const char* path) {
    std::error_code error;
    const bool created = fs::create_directories(Platform::ToNativePath(path), error);
    if (error) return ERROR_PATH_NOT_FOUND;
    return created ? ERROR_SUCCESS : ERROR_ALREADY_EXISTS;
}

HRESULT SHGetFolderPathA(int folder, std::string& path) {
    const fs::path home = GetHomeFolder();
    const fs::path native = folder == CSIDL_PROFILE   ? home
                            : folder == CSIDL_APPDATA ? GetSettingsFolder(home)
                                                      : GetDocumentsFolder(home);
    path = Platform::FromNativePath(native);
    std::error_code error;
    fs::create_directories(native, error);
    if (!error) return S_OK;
    errno = error.value();
    return E_FAIL;
}

BOOL ShellExecuteA(const char* target) {
    const bool isAddress = IsAddress(target);
    const std::string argument = isAddress ? target : Platform::ToNativePath(target);
    // The opener would treat such an argument as an option.
    if (argument.starts_with('-')) return FALSE;
    if (!isAddress && access(argument.c_str(), F_OK) != 0) return FALSE;
    return StartOpener(argument);
}
