#pragma once

#include <filesystem>

#include "tools/content/Cache.h"
#include "tools/content/OutputFolder.h"

// Turns the sources in content/ into what the client reads. Each kind of source has a file here.
namespace content {

struct Workshop {
    std::filesystem::path sources;  // content/
    OutputFolder resources;         // what the client finds beside its program
    OutputFolder server;            // what it downloads, as the content server offers it
    Cache cache;
};

// Makes everything that changed. Throws a Mistake, or whatever else went wrong.
void MakeContent(Workshop& workshop);

}  // namespace content
