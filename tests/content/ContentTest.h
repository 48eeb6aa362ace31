#pragma once

#include <gtest/gtest.h>

#include <fstream>

#include "engine/system/Files.h"
#include "tests/support/Driver.h"
#include "tools/content/Mistake.h"

// Sources for the content tool in a folder of their own, and what it makes of them.
class ContentTest : public testing::Test {
protected:
    std::filesystem::path Sources() const { return driver.DataFolder() / "content"; }

    std::filesystem::path Write(const std::string& path, std::string_view text) const {
        const auto file = Sources() / path;
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file, std::ios::binary) << text;
        return file;
    }

    // What the tool says about the mistake that stops `make`, from the file's name on.
    template <class Make>
    std::string MistakeOf(Make make) const {
        try {
            make();
        } catch (const content::Mistake& mistake) {
            const std::string line = mistake.what();
            return line.substr(std::min(line.size(), Sources().string().size() + 1));
        }
        return "no mistake";
    }

    Driver driver;
};
