# What the client reads is made from the sources in content/ by tools/content: below the build folder,
# `resources` lies beside the program and comes with it, `content-server` is what players download.

if(DEFINED ENV{XDG_CACHE_HOME})
    set(cache_home $ENV{XDG_CACHE_HOME})
elseif(DEFINED ENV{HOME})
    set(cache_home $ENV{HOME}/.cache)
else()
    set(cache_home ${CMAKE_SOURCE_DIR}/build/cache)
endif()
set(GAME_CONTENT_CACHE "${cache_home}/hexhaven" CACHE PATH "Where all builds keep the pictures they have drawn")

file(GLOB_RECURSE content_sources CONFIGURE_DEPENDS content/*)
list(FILTER content_sources EXCLUDE REGEX "/node_modules/")
# The list is a dependency, so that the content is made anew when a source was removed, too.
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/content.sources CONTENT "${content_sources}")
set(content_made ${CMAKE_BINARY_DIR}/content.made)
add_custom_command(
    OUTPUT ${content_made}
    COMMAND content_tool ${CMAKE_SOURCE_DIR}/content ${CMAKE_BINARY_DIR} ${GAME_CONTENT_CACHE}
    COMMAND ${CMAKE_COMMAND} -E touch ${content_made}
    DEPENDS content_tool ${content_sources} ${CMAKE_BINARY_DIR}/content.sources
    COMMENT "Making the game's content" VERBATIM)
add_custom_target(game_content ALL DEPENDS ${content_made})
add_dependencies(hexhaven game_content)
