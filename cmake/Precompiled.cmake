# What almost every file reads, compiled once for all of them: the libraries' headers and the messages. The
# game's own headers stay out, so that a change to one builds only what includes it.

add_library(precompiled OBJECT cmake/Precompiled.cpp)
target_link_libraries(precompiled PUBLIC game_libraries)
add_dependencies(precompiled schema)
target_precompile_headers(precompiled PRIVATE
    <algorithm> <array> <chrono> <coroutine> <cstdint> <deque> <exception> <filesystem> <functional> <map>
    <memory> <optional> <ranges> <set> <span> <string> <string_view> <tuple> <unordered_map> <unordered_set>
    <utility> <variant> <vector>
    <data/protocol/schema/GameFunction.pb.h> <data/protocol/schema/SocialFunction.pb.h>)
target_compile_options(precompiled PRIVATE "SHELL:-Xclang -fno-pch-timestamp")

# A build in another folder has the same headers under other names. This sum tells the compiler cache so.
file(GLOB schemas CONFIGURE_DEPENDS data/protocol/schema/*.proto)
set(precompiled_sum "${CMAKE_CXX_COMPILER_VERSION} ${Protobuf_VERSION} ${CMAKE_BUILD_TYPE} ${GAME_SANITIZE}")
foreach(file ${CMAKE_CURRENT_LIST_FILE} ${schemas})
    file(SHA256 ${file} sum)
    string(APPEND precompiled_sum " ${sum}")
endforeach()
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${schemas})
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/CMakeFiles/precompiled.dir/cmake_pch.hxx.pch.sum
    CONTENT "${precompiled_sum}")
