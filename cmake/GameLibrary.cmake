# game_library(name [FOLDER folder] [UNITY]): one object library from all sources below a folder. CMake finds new
# files by itself. A folder's `main/` holds programs' entry points, and isn't part of the library.
# Schema files (*.proto) in the folder are compiled, too; include them as "data/protocol/schema/Name.pb.h".
#
# With GAME_UNITY the files of a UNITY library are compiled eight at a time. That halves the work of a full
# build, but a change to one file takes longer. Names in these files' unnamed namespaces must differ.

option(GAME_UNITY "Compile several files together: a full build is faster, one after a change slower" OFF)
set(GAME_LIBRARIES "")

function(game_library name)
    cmake_parse_arguments(arg "UNITY" "FOLDER" "" ${ARGN})
    if(NOT arg_FOLDER)
        set(arg_FOLDER ${name})
    endif()
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${arg_FOLDER}/*.cpp)
    list(FILTER sources EXCLUDE REGEX "/${arg_FOLDER}/main/")
    file(GLOB schemas CONFIGURE_DEPENDS ${arg_FOLDER}/*.proto)
    if(NOT sources AND NOT schemas)
        return()
    endif()

    add_library(${name} OBJECT ${sources})
    target_link_libraries(${name} PUBLIC external_libraries)
    if(schemas)
        game_schema(${name} ${schemas})
    else()
        target_compile_options(${name} PRIVATE ${GAME_WARNINGS})
        target_precompile_headers(${name} REUSE_FROM precompiled)
    endif()
    if(GAME_UNITY AND arg_UNITY)
        set_target_properties(${name} PROPERTIES UNITY_BUILD ON UNITY_BUILD_BATCH_SIZE 8)
    endif()
    set(GAME_LIBRARIES ${GAME_LIBRARIES} ${name} PARENT_SCOPE)
endfunction()

function(game_schema target)
    set(out ${CMAKE_BINARY_DIR}/generated)
    file(MAKE_DIRECTORY ${out})
    foreach(schema ${ARGN})
        file(RELATIVE_PATH relative ${CMAKE_SOURCE_DIR} ${schema})
        string(REGEX REPLACE "\\.proto$" "" stem ${relative})
        add_custom_command(
            OUTPUT ${out}/${stem}.pb.cc ${out}/${stem}.pb.h
            COMMAND protobuf::protoc --cpp_out=${out} -I ${CMAKE_SOURCE_DIR} ${schema}
            DEPENDS ${schema} VERBATIM)
        target_sources(${target} PRIVATE ${out}/${stem}.pb.cc)
    endforeach()
endfunction()

# game_program(target MAIN entry LIBRARIES library... [OUTPUT name]): a program of these libraries and its entry point
function(game_program target)
    cmake_parse_arguments(arg "" "MAIN;OUTPUT" "LIBRARIES" ${ARGN})
    add_executable(${target} ${arg_MAIN})
    target_compile_options(${target} PRIVATE ${GAME_WARNINGS})
    target_link_libraries(${target} PRIVATE ${arg_LIBRARIES})
    target_precompile_headers(${target} REUSE_FROM precompiled)
    if(arg_OUTPUT)
        set_target_properties(${target} PROPERTIES OUTPUT_NAME ${arg_OUTPUT})
    endif()
endfunction()
