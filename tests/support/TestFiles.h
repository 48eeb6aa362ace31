#pragma once

#include <filesystem>

// The folder `tests`, with the files that tests read: TestFiles() / "engine/Gallery.xml".
std::filesystem::path TestFiles();
