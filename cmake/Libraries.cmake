# The external libraries that the game uses. All libraries of the game link them through `external_libraries`.

find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(Protobuf REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)

pkg_check_modules(SDL REQUIRED IMPORTED_TARGET sdl2 SDL2_image SDL2_ttf SDL2_mixer)
pkg_check_modules(TOOLS REQUIRED IMPORTED_TARGET libcurl pugixml liblz4 zlib icu-uc icu-i18n fmt spdlog libcrypto)
pkg_check_modules(HTTPLIB REQUIRED IMPORTED_TARGET cpp-httplib)
pkg_check_modules(MUPARSER REQUIRED IMPORTED_TARGET muparser)  # for the content tool alone

add_library(external_libraries INTERFACE)
target_include_directories(external_libraries INTERFACE ${CMAKE_SOURCE_DIR} ${CMAKE_BINARY_DIR}/generated)
target_link_libraries(external_libraries INTERFACE
    PkgConfig::SDL PkgConfig::TOOLS PkgConfig::HTTPLIB protobuf::libprotobuf Threads::Threads)
target_compile_definitions(external_libraries INTERFACE ASIO_STANDALONE ASIO_NO_DEPRECATED)
