# What almost every file reads, compiled once for all of them: the libraries' headers, protobuf's among them. The
# messages and the game's own headers stay out, so that a change to one builds only what includes it.

set(precompiled_headers
    <algorithm> <array> <chrono> <cmath> <coroutine> <cstdint> <deque> <exception> <filesystem> <functional> <map>
    <memory> <optional> <ranges> <set> <span> <string> <string_view> <tuple> <unordered_map> <unordered_set>
    <utility> <variant> <vector>
    <google/protobuf/extension_set.h> <google/protobuf/generated_enum_reflection.h>
    <google/protobuf/generated_message_reflection.h> <google/protobuf/generated_message_util.h>
    <google/protobuf/message.h> <google/protobuf/repeated_field.h> <google/protobuf/unknown_field_set.h>)

# game_precompile(target [header...]): gives a target these headers, and more if named.
function(game_precompile target)
    target_precompile_headers(${target} PRIVATE ${precompiled_headers} ${ARGN})
    target_compile_options(${target} PRIVATE "SHELL:-Xclang -fno-pch-timestamp")
    # A build in another folder has the same headers under other paths. By this sum the compiler cache sees that they
    # are the same.
    file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/CMakeFiles/${target}.dir/cmake_pch.hxx.pch.sum CONTENT
        "${CMAKE_CXX_COMPILER_VERSION} ${Protobuf_VERSION} ${GTest_VERSION} ${CMAKE_BUILD_TYPE} ${GAME_SANITIZE}
${precompiled_headers} ${ARGN}")
endfunction()

add_library(precompiled OBJECT cmake/Precompiled.cpp)
target_link_libraries(precompiled PUBLIC external_libraries)
add_dependencies(precompiled schema)  # targets that reuse it need the messages' headers
game_precompile(precompiled)
