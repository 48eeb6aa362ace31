#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>

namespace game::standin {

// Takes the place of the maker's SDK where there is none: on a developer's machine, and in tests. It keeps
// its accounts in a file, sells what "sdk/store.json" lists, and answers as "outcomes.json" in its folder
// says, which can be edited while the game runs. Answers come from a thread of their own, as they do on a
// phone.
class SdkStandIn {
public:
    struct Sale {
        std::string vobId, pcId, order;
    };
    struct Options {
        std::filesystem::path folder;  // for its files
        // On the main thread, as soon as something is paid. When the player has got what he paid for, call
        // Delivered; until then `onSale` is called again and again, also after the next start. Without it
        // nothing can be bought.
        std::function<void(const Sale& sale)> onSale;
    };

    // Makes the stand-in the Android side of this game.
    static void Use(Options options);
    static void Remove();
    static void Delivered(const std::string& order);
    // Whether the account has this key. While no stand-in is used, every account has every key. Any thread
    // may ask.
    static bool IsKeyOf(int64_t vobId, const std::string& accessKey);

    // The first text of "outcomes.json": everything that can be decided there, with its usual value.
    static std::string Outcomes();
};

}  // namespace game::standin
