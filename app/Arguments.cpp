/*
 * Turns the command line into an Arguments value, or into nothing after printing the reason on
 * stderr. A word is either a flag that the loop handles itself or a key in a table of small
 * functions, which take the word after it and answer whether its text fits. When an option is
 * given twice, the later one overwrites the earlier. The scene is checked last, once all words are
 * read.
 */
#include "app/Arguments.h"

#include <algorithm>
#include <cstdio>
#include <map>
#include <string_view>

#include "engine/base/FromText.h"
#include "framework/scene/GameScenes.h"

namespace game {
namespace {

constexpr char Help[] = R"(usage: hexhaven [options]

  --headless          play without a window and without sound
  --data DIR          keep everything that the game writes in DIR
  --size WIDTHxHEIGHT of the window, or of the picture (640x1136)
  --server HOST       play on the server there, in place of one that the game brings itself
  --scene NAME        begin with this scene, which has to work alone
  --picture FILE      save a picture of the screen as PNG, and end
  --after SECONDS     when the picture is taken (2)
  --log FILE          write down all that happens, with its time
  --tour DIR          go to the town without a player, save pictures of the way in DIR, and end
)";

}  // namespace

std::optional<Arguments> Arguments::Read(int count, char** words) {
    Arguments read;
    // The lambdas capture nothing, so that they convert to plain function pointers; the value
    // being filled comes in as their first parameter.
    const std::map<std::string_view, bool (*)(Arguments&, const std::string&)> options{
        {"--data", [](Arguments& a, const std::string& text) { return !(a.engine.data = text).empty(); }},
        {"--size",
         [](Arguments& a, const std::string& text) {
             // Catches anything after the height: "640x1136" fills two fields and is taken,
             // "640x1136p" fills three and is refused. At most five characters are read for a
             // number, so a sixth digit of the height lands here, too, instead of overflowing.
             char end = 0;
             return std::sscanf(text.c_str(), "%5dx%5d%c", &a.engine.width, &a.engine.height, &end) == 2 &&
                    a.engine.width > 0 && a.engine.height > 0;
         }},
        {"--server", [](Arguments& a, const std::string& text) { return !(a.server = text).empty(); }},
        {"--scene", [](Arguments& a, const std::string& text) { return !(a.scene = text).empty(); }},
        {"--picture", [](Arguments& a, const std::string& text) { return !(a.picture = text).empty(); }},
        {"--log", [](Arguments& a, const std::string& text) { return !(a.log = text).empty(); }},
        {"--tour", [](Arguments& a, const std::string& text) { return !(a.tour = text).empty(); }},
        {"--after",
         [](Arguments& a, const std::string& text) {
             float seconds = 0;
             const bool fits = engine::FromText(text, seconds) && seconds >= 0;
             // Stored even when the text doesn't fit, which does no harm: Read then gives up the
             // whole value.
             a.pictureAfter = seconds;
             return fits;
         }},
    };
    for (int i = 1; i < count; ++i) {
        const std::string_view word = words[i];
        if (word == "--headless") {
            read.engine.headless = true;
            continue;
        }
        if (word == "--help") {
            std::fputs(Help, stdout);
            read.help = true;
            // Words after --help aren't looked at, but an unreadable one before it has already
            // ended the reading.
            return read;
        }
        const auto option = options.find(word);
        // The order of the tests matters: `i` moves on only when the option is known and has a
        // word after it. So the message below names the option when it is unknown or last, and
        // otherwise the value that was refused.
        if (option == options.end() || i + 1 >= count || !option->second(read, words[++i])) {
            std::fprintf(stderr, "%s can't be read.\n%s", words[i], Help);
            return {};
        }
    }
    if (std::ranges::find(GameScenes, read.scene) != GameScenes.end()) {
        std::fprintf(stderr, "%s is a part of the running game, and can't begin alone.\n",
                     read.scene.c_str());
        return {};
    }
    return read;
}

}  // namespace game
