# Compiler, linker and flags for everything that is built here.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)

if(NOT CMAKE_BUILD_TYPE)
    set(CMAKE_BUILD_TYPE Release CACHE STRING "" FORCE)
endif()

find_program(CCACHE ccache)
if(CCACHE)
    # Without folder names in the hash, a clone elsewhere hits the same cache.
    set(launcher ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1
        CCACHE_PCH_EXTSUM=1 CCACHE_SLOPPINESS=pch_defines,time_macros ${CCACHE})
    # CMake's default also passes the header's full path, which differs in each clone.
    set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -Xclang -include-pch -Xclang <PCH_FILE>)
    set(CMAKE_C_COMPILER_LAUNCHER ${launcher})
    set(CMAKE_CXX_COMPILER_LAUNCHER ${launcher})
endif()

# One compiler for each processor. Ninja runs a few jobs more, so the content is made meanwhile.
include(ProcessorCount)
ProcessorCount(processors)
set_property(GLOBAL PROPERTY JOB_POOLS compilers=${processors})
set(CMAKE_JOB_POOL_COMPILE compilers)

set(CMAKE_CXX_FLAGS_RELEASE "-O2")
set(CMAKE_CXX_FLAGS_DEBUG "-O1 -g1 -fno-omit-frame-pointer")

# For our own code. Two warnings are off: the standard library's stable_sort uses a deprecated function, and
# designated initializers may leave out fields that have defaults.
set(GAME_WARNINGS -Wall -Wextra -Wshorten-64-to-32 -Wno-deprecated-declarations
    -Wno-missing-designated-field-initializers)

# The game's formulas are exact to the last bit, so the compiler may not fuse their steps.
add_compile_options(-ffp-contract=off)
add_link_options(-fuse-ld=lld)

set(GAME_SANITIZE "" CACHE STRING "Sanitizers to build with, such as address,undefined")
if(GAME_SANITIZE)
    add_compile_options(-fsanitize=${GAME_SANITIZE} -fno-sanitize-recover=all)
    add_link_options(-fsanitize=${GAME_SANITIZE})
    add_compile_definitions(GAME_SANITIZED)
    if(GAME_SANITIZE MATCHES "undefined")
        # These two checks report false errors, as the libraries' binaries lack the type information.
        add_compile_options(-fno-sanitize=vptr,function)
    endif()
endif()

# Fuzz targets follow the paths that an input takes through the code, so all of it is built for that.
option(GAME_FUZZ "Build the fuzz targets of tests/fuzz" OFF)
if(GAME_FUZZ)
    add_compile_options(-fsanitize=fuzzer-no-link)
endif()
