# One test program from tests/**, one benchmark program from bench/**, both linked with all of the game.

enable_testing()

file(GLOB_RECURSE test_sources CONFIGURE_DEPENDS tests/*.cpp)
list(FILTER test_sources EXCLUDE REGEX "/tests/fuzz/")
if(test_sources)
    add_executable(tests ${test_sources})
    target_compile_options(tests PRIVATE ${GAME_WARNINGS})
    # Defined for this file alone, so that another clone finds all others in the compiler cache.
    set_source_files_properties(tests/support/TestFiles.cpp PROPERTIES
        COMPILE_DEFINITIONS TEST_FILES="${CMAKE_SOURCE_DIR}/tests")
    target_link_libraries(tests PRIVATE ${GAME_LIBRARIES} GTest::gtest GTest::gmock)
    game_precompile(tests <gmock/gmock.h> <gtest/gtest.h>)
    add_dependencies(tests game_content)
    if(NOT GAME_SANITIZE)
        # Memory that a picture has given back serves the next one, so that the system needn't clear new memory each
        # time. The sanitizers have an allocator of their own.
        string(CONCAT test_environment "GLIBC_TUNABLES=glibc.malloc.arena_max=1:glibc.malloc.hugetlb=1:"
            "glibc.malloc.mmap_threshold=268435456:glibc.malloc.trim_threshold=1073741824")
    endif()
    configure_file(cmake/Suites.cmake.in Suites.cmake @ONLY)
    set_property(DIRECTORY APPEND PROPERTY TEST_INCLUDE_FILES ${CMAKE_BINARY_DIR}/Suites.cmake)
endif()

file(GLOB_RECURSE bench_sources CONFIGURE_DEPENDS bench/*.cpp)
if(bench_sources AND NOT GAME_SANITIZE)
    add_executable(benchmarks ${bench_sources})
    target_compile_options(benchmarks PRIVATE ${GAME_WARNINGS})
    target_link_libraries(benchmarks PRIVATE ${GAME_LIBRARIES} benchmark::benchmark)
endif()

# Fuzz targets: each file of tests/fuzz is a program of its own
# (cmake --preset sanitize -B build/fuzz -DGAME_FUZZ=ON).
if(GAME_FUZZ)
    file(GLOB fuzz_sources CONFIGURE_DEPENDS tests/fuzz/*.cpp)
    foreach(source ${fuzz_sources})
        get_filename_component(name ${source} NAME_WE)
        add_executable(fuzz_${name} ${source})
        target_link_libraries(fuzz_${name} PRIVATE ${GAME_LIBRARIES})
        target_link_options(fuzz_${name} PRIVATE -fsanitize=fuzzer)
    endforeach()
endif()
