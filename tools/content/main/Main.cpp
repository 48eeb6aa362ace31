#include <cstdio>
#include <exception>

#include "tools/content/Content.h"

// usage: content SOURCES OUTPUT CACHE
// Makes OUTPUT/resources and OUTPUT/content-server from the folder SOURCES.
int main(int count, char** arguments) {
    if (count != 4) {
        std::fprintf(stderr, "usage: %s SOURCES OUTPUT CACHE\n", arguments[0]);
        return 2;
    }
    const std::filesystem::path output = arguments[2];
    content::Workshop workshop{arguments[1], content::OutputFolder(output / "resources"),
                               content::OutputFolder(output / "content-server"),
                               content::Cache(arguments[3])};
    try {
        content::MakeContent(workshop);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    return 0;
}
