# Warnings, sanitizers and the compiler cache: the same for every folder.

add_compile_options(-Wall -Wextra)
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
  # GCC 12 warns of overlapping copies in std::string, which cannot happen. Later versions warn of
  # the pointer to a local variable in core/EventProvider.h, which is intended.
  add_compile_options(-Wno-restrict -Wno-dangling-pointer)
else()
  # Clang warns of code that is intended: templates that override functions of only some interfaces,
  # members of templates that are defined in a single file, pragmas for GCC, and "&" where both
  # sides must be evaluated.
  add_compile_options(-Wno-inconsistent-missing-override -Wno-undefined-var-template
                      -Wno-unknown-pragmas -Wno-self-assign-overloaded -Wno-unused-const-variable
                      -Wno-bitwise-instead-of-logical)
endif()

# A process may load two versions of the plug-in. They must not share variables, and the host must
# be able to unload them. With GCC, this needs both options.
add_compile_options(-fvisibility=hidden $<$<CXX_COMPILER_ID:GNU>:-fno-gnu-unique>)

if(SANITIZE)
  # Release builds get line numbers for the sanitizers' reports. A debug build has its own -g.
  add_compile_options(-fsanitize=${SANITIZE} -fno-sanitize-recover=all -fno-omit-frame-pointer
                      $<$<CONFIG:Release>:-g1>)
  # These checks more than double the build time, and find little that the address sanitizer misses.
  add_compile_options(-fno-sanitize=null,alignment,object-size,pointer-overflow,vptr)
  add_link_options(-fsanitize=${SANITIZE})
  # If the kernel randomises addresses over a wide range, position-independent programs may be
  # loaded where the address sanitizer needs its own memory.
  string(APPEND CMAKE_EXE_LINKER_FLAGS " -no-pie")
  # Plain -O1 builds fast and still keeps the sanitizers' reports readable.
  set(CMAKE_CXX_FLAGS_RELEASE "-O1")
  set(CMAKE_C_FLAGS_RELEASE "-O1")
  # Linked into each program, since the sanitizers call its functions.
  add_library(sanitizerOptions OBJECT cmake/SanitizerOptions.cpp)
  link_libraries(sanitizerOptions)
endif()

# All build folders share one cache. It ignores the folder that a file is compiled in, unless a
# debugger needs that folder to find the source.
find_program(CCACHE ccache)
if(CCACHE)
  # Compiling fails if ccache cannot write its cache, so try that first.
  file(WRITE ${CMAKE_BINARY_DIR}/CMakeFiles/ccache.c "")
  execute_process(COMMAND env CCACHE_RECACHE=1 ${CCACHE} ${CMAKE_C_COMPILER} -c ccache.c
                  WORKING_DIRECTORY ${CMAKE_BINARY_DIR}/CMakeFiles
                  RESULT_VARIABLE ccacheError OUTPUT_QUIET ERROR_QUIET)
  if(ccacheError EQUAL 0)
    if(CMAKE_BUILD_TYPE STREQUAL Release)
      set(ignoreFolder CCACHE_NOHASHDIR=1)
    endif()
    set(launcher env ${ignoreFolder} CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} ${CCACHE})
    set(CMAKE_C_COMPILER_LAUNCHER ${launcher})
    set(CMAKE_CXX_COMPILER_LAUNCHER ${launcher})
  endif()
endif()
