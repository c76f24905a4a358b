# Warnings, sanitizers and the compiler cache: the same for every folder.

add_compile_options(-Wall -Wextra)
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
  # Version 12 warns of overlaps in std::string that cannot happen, later ones of the mark on the
  # stack in core/EventProvider.h, which is meant.
  add_compile_options(-Wno-restrict -Wno-dangling-pointer)
else()
  # Clang, from version 16 on, warns of what is meant: templates that override in some interfaces
  # alone, their members that one file defines, pragmas for GCC, "&" where both sides must be called.
  add_compile_options(-Wno-inconsistent-missing-override -Wno-undefined-var-template
                      -Wno-unknown-pragmas -Wno-self-assign-overloaded -Wno-unused-const-variable
                      -Wno-bitwise-instead-of-logical)
endif()

# A process may hold two versions of the plug-in: neither sees the other's variables, and both go
# when the host unloads them. That takes both with GCC.
add_compile_options(-fvisibility=hidden $<$<CXX_COMPILER_ID:GNU>:-fno-gnu-unique>)

if(SANITIZE)
  add_compile_options(-fsanitize=${SANITIZE} -fno-sanitize-recover=all -fno-omit-frame-pointer -g1)
  # These would triple the time of a build, and find little that the address sanitizer misses.
  add_compile_options(-fno-sanitize=null,alignment,object-size,pointer-overflow,vptr)
  add_link_options(-fsanitize=${SANITIZE})
  # The address sanitizer's memory lies where kernels that spread addresses far load other programs.
  string(APPEND CMAKE_EXE_LINKER_FLAGS " -no-pie")
  # Plain -O1 builds fast and still keeps the sanitizers' reports readable.
  set(CMAKE_CXX_FLAGS_RELEASE "-O1")
  set(CMAKE_C_FLAGS_RELEASE "-O1")
  # Part of each program, whose leak checker asks there.
  add_library(knownLeaks OBJECT cmake/KnownLeaks.cpp)
  link_libraries(knownLeaks)
endif()

# Build folders share one cache: the folder a file is compiled in does not count.
find_program(CCACHE ccache)
if(CCACHE)
  set(launcher env CCACHE_NOHASHDIR=1 CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} ${CCACHE})
  set(CMAKE_C_COMPILER_LAUNCHER ${launcher})
  set(CMAKE_CXX_COMPILER_LAUNCHER ${launcher})
endif()
