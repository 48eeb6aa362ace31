#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/base/FromText.h"

namespace engine {

// What is wrong with a text file, and in which line.
class TextError : public std::runtime_error {
public:
    TextError(int line, const std::string& problem)
        : std::runtime_error("line " + std::to_string(line) + ": " + problem), line(line), problem(problem) {}
    int line;
    std::string problem;
};

// Goes through the engine's text files: lines of words, empty ones and comments ("# …") left out.
class TextLines {
public:
    explicit TextLines(std::string_view text) : rest_(text) {}

    // To the next line. False at the end.
    bool Next();
    int Line() const { return line_; }

    // The line's next word, up to white space; empty at its end.
    std::string_view Word();
    bool IsAtEnd() const;
    std::string_view RestOfLine();

    // The next word as a value; a TextError when it is missing or doesn't fit.
    template <class T>
    T Take() {
        T value{};
        const std::string_view word = Word();
        if (word.empty()) Fail("something is missing at its end");
        if (!FromText(word, value)) Fail("\"" + std::string(word) + "\" doesn't fit here");
        return value;
    }
    [[noreturn]] void Fail(const std::string& problem) const { throw TextError(line_, problem); }

private:
    std::string_view rest_, words_;
    int line_ = 0;
};

}  // namespace engine
