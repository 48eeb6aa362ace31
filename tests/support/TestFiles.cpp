/*
 * Makes a path of TEST_FILES, which the build has to define.
 */
#include "tests/support/TestFiles.h"

std::filesystem::path TestFiles() { return TEST_FILES; }
