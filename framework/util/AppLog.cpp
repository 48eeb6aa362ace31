/*
 * Turns one message into rich text and sends it to engine::Log at the level that fits its type.
 * The AddLog templates fill in the format first and pass the finished text to Write, which finds
 * the type's row in Styles and puts the tags around the text.
 */
#include "framework/util/AppLog.h"

#include "engine/base/Log.h"

namespace game {
namespace {

struct Style {
    AppLogType type;
    std::string_view color;
    bool bold;
    engine::Log::Level channel;
};

constexpr Style Styles[] = {
    {AppLogType::Trace, "#007777ff", false, engine::Log::Level::Info},
    {AppLogType::Trace2, "yellow", false, engine::Log::Level::Info},
    {AppLogType::Trace3, "olive", false, engine::Log::Level::Info},
    {AppLogType::Debug, "green", false, engine::Log::Level::Info},
    {AppLogType::DebugWarning, "#cc0000ff", false, engine::Log::Level::Info},
    {AppLogType::Info, "", false, engine::Log::Level::Info},
    {AppLogType::InfoHighlight, "blue", true, engine::Log::Level::Info},
    {AppLogType::Warning, "#dddd00ff", true, engine::Log::Level::Warning},
    {AppLogType::Error, "red", true, engine::Log::Level::Error},
    {AppLogType::Fatal, "red", true, engine::Log::Level::Error},
};

}  // namespace

void AppLog::Write(int64_t vobId, AppLogType type, std::string_view text) {
    // A type without a row in Styles keeps these values and is written plain, at level Info.
    Style style{type, "", false, engine::Log::Level::Info};
    for (const Style& known : Styles)
        if (known.type == type) style = known;

    // An id of 0 stands for no account; the text still starts on a new line.
    std::string line = vobId == 0 ? "\n" : engine::Format("[vobId={0}]\n", vobId);
    if (style.bold) line += "<b>";
    if (!style.color.empty()) line += engine::Format("<color={0}>", style.color);
    line += text;
    if (!style.color.empty()) line += "</color>";
    if (style.bold) line += "</b>";
    engine::Log::Write(style.channel, line);
}

}  // namespace game
