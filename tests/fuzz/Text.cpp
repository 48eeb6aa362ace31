#include "engine/graphics/Paragraph.h"

#include <cstdint>
#include <cstdlib>

using namespace engine;

// Any text can be laid out at any width, and nothing of it gets lost between the lines.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    if (size == 0) return 0;
    WritingStyle style;
    style.size = 20;
    const std::string_view text(reinterpret_cast<const char*>(data) + 1, size - 1);
    Paragraph paragraph(ReadMarkup(text, style), 20);
    const auto width = static_cast<float>(data[0]);
    for (int round = 0; round < 2; ++round) {
        if (round == 0) paragraph.Wrap(width);
        if (round == 1) paragraph.Fit({width, 60}, true, 0.2f);
        size_t next = 0;
        for (const Paragraph::Line& line : paragraph.Lines()) {
            if (line.first != next || line.end < line.first) std::abort();
            next = line.end;
        }
        if (next != paragraph.Pieces().size()) std::abort();
    }
    return 0;
}
