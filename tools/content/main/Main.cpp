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
    try {
        content::BuildContext context(arguments[1], arguments[2], content::Cache(arguments[3]));
        content::MakeContent(context);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    return 0;
}
