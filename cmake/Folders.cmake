# Each folder in src/ except platform/ is an object library, so that files are linked even if they
# only register classes. Its tests are in the folder of the same name in tests/. They link with this
# folder and those that it uses.

find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
pkg_check_modules(PNG REQUIRED IMPORTED_TARGET libpng)
if(BUILD_TESTING)
  find_package(GTest REQUIRED)
  pkg_check_modules(XTEST REQUIRED IMPORTED_TARGET x11 xtst)
  include(GoogleTest)
endif()

# The project's folder, escaped for patterns of file(GLOB), where "[" has a special meaning.
string(REPLACE "[" "[[]" matchedTop ${CMAKE_SOURCE_DIR})

# orvel_module(target sources...): a module that hosts load. It exports only its Dll* functions, so
# that it shares no static variables with other modules and can be unloaded.
function(orvel_module target)
  add_library(${target} MODULE ${ARGN})
  set(exports ${CMAKE_SOURCE_DIR}/cmake/module.map)
  target_link_options(${target} PRIVATE LINKER:--version-script=${exports})
  set_property(TARGET ${target} APPEND PROPERTY LINK_DEPENDS ${exports})
endfunction()

# orvel_tests(folder targets...): the tests of one folder, linked with the given targets. All tests
# can use libpng, to save pictures of failures, and XTest, to send input to an X server.
#
# Files named *ThreadsTest.cpp also run under the thread sanitizer. A build with SANITIZE=thread
# contains only these.
function(orvel_tests folder)
  if(NOT BUILD_TESTING)
    return()
  endif()
  set(pattern *.cpp)
  set(prefix ${folder}/)
  if(SANITIZE MATCHES thread)
    set(pattern *ThreadsTest.cpp)
    set(prefix threads/${folder}/)
  endif()
  file(GLOB sources CONFIGURE_DEPENDS ${matchedTop}/tests/${folder}/${pattern})
  if(NOT sources)
    return()
  endif()
  string(REPLACE / _ name ${folder})
  add_executable(tests_${name} ${sources})
  target_include_directories(tests_${name} PRIVATE ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR})
  target_link_libraries(tests_${name} PRIVATE ${ARGN} PkgConfig::PNG PkgConfig::XTEST
                        GTest::gmock GTest::gtest_main)
  gtest_discover_tests(tests_${name} TEST_PREFIX ${prefix} DISCOVERY_MODE PRE_TEST
                       PROPERTIES TIMEOUT 300)

  # Some tests load a module, as hosts do.
  if(EXISTS ${CMAKE_SOURCE_DIR}/tests/${folder}/module/Module.cpp)
    orvel_module(tests_${name}_module ${CMAKE_SOURCE_DIR}/tests/${folder}/module/Module.cpp)
    target_include_directories(tests_${name}_module PRIVATE ${CMAKE_SOURCE_DIR})
    target_link_libraries(tests_${name}_module PRIVATE ${ARGN})
    add_dependencies(tests_${name} tests_${name}_module)
    target_compile_definitions(tests_${name} PRIVATE
                               MODULE_PATH="$<TARGET_FILE:tests_${name}_module>")
  endif()
endfunction()

# The functions of the operating system that the plug-in was written for. They are in a shared
# library, since the plug-in and its host must use the same copy.
function(orvel_platform)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${matchedTop}/src/platform/*.cpp)
  add_library(platform SHARED ${sources})
  target_compile_options(platform PRIVATE -fvisibility=default)
  target_include_directories(platform PUBLIC ${CMAKE_SOURCE_DIR}/src)
  pkg_check_modules(PLATFORM REQUIRED IMPORTED_TARGET freetype2 fontconfig x11 xrandr egl)
  pkg_check_modules(OPENGL REQUIRED IMPORTED_TARGET gl glu)
  target_link_libraries(platform PUBLIC Threads::Threads PkgConfig::OPENGL
                        PRIVATE PkgConfig::PLATFORM)
  set_property(GLOBAL PROPERTY closure_platform platform)
  orvel_tests(platform platform PkgConfig::PLATFORM)
endfunction()

# Appends the libraries of the given folders, with all that they use.
function(orvel_append_libraries list)
  foreach(folder ${ARGN})
    string(REPLACE / _ name ${folder})
    get_property(closure GLOBAL PROPERTY closure_${name})
    list(APPEND ${list} ${closure})
  endforeach()
  list(REMOVE_DUPLICATES ${list})
  set(${list} ${${list}} PARENT_SCOPE)
endfunction()

# orvel_folder(folder USES folders... [TESTS_USE folders...] [PACKAGES pkg-config names...]
# [GENERATED files...]): the library of one folder in src/, and its tests, which may use more
# folders.
function(orvel_folder folder)
  cmake_parse_arguments(ARG "" "" "USES;TESTS_USE;PACKAGES;GENERATED" ${ARGN})
  string(REPLACE / _ name ${folder})

  set(uses)
  orvel_append_libraries(uses ${ARG_USES})
  if(ARG_PACKAGES)
    pkg_check_modules(${name} REQUIRED IMPORTED_TARGET ${ARG_PACKAGES})
    list(APPEND uses PkgConfig::${name})
  endif()

  file(GLOB sources CONFIGURE_DEPENDS ${matchedTop}/src/${folder}/*.cpp)
  if(sources OR ARG_GENERATED)
    add_library(${name} OBJECT ${sources} ${ARG_GENERATED})
    target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/src)
    target_link_libraries(${name} PUBLIC ${uses})
    list(APPEND uses ${name})
  endif()
  set_property(GLOBAL PROPERTY closure_${name} ${uses})
  orvel_append_libraries(uses ${ARG_TESTS_USE})
  orvel_tests(${folder} ${uses})
endfunction()
