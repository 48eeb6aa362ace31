#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Math.h"

namespace engine {
class Object;
class Text;
}  // namespace engine

namespace game {

struct CharaMstData;
struct EquipMstData;
struct GachaMstData;

// How a draw is paid.
enum class GachaCostType : int32_t { GEM = 0, TOKEN = 1, FRIEND_POINT = 2, FREE_GACHA = 3 };

// A hero or a piece of equipment that was drawn. `Id` is the id of the player's own record. In a redraw gacha
// the player has no record before he keeps the result, so there it is the id in the tables.
struct GachaResult {
    int32_t Type = 0;  // a PackObjType: a character or equipment
    int32_t Id = 0;
    bool isCorrect() const { return Type != 0 && Id != 0; }
};
using GachaResults = std::vector<GachaResult>;

// Rules that all screens of the gacha share. An event gacha is an offer of the server; -1 is the id of the
// tutorial's.
class GachaUtility {
public:
    static constexpr int32_t TutorialGacha = -1;

    static const GachaMstData* GetGachaMstData(int32_t eventGachaId);  // nullptr when the offer has ended
    static bool IsRedrawGacha(const GachaMstData* gacha);
    // How many redraws are left. Those that the player has used for a result that he hasn't kept yet are
    // subtracted.
    static int32_t LeftRedrawNum(int32_t eventGachaId);
    static bool HasPendingRedraw();
    static std::string PendingRedrawText();  // reminds the player of that result
    // Whether the button of a redraw gacha begins a new draw. Otherwise it opens the last result, which the
    // player can still keep or redraw.
    static bool DrawOrReDrawGacha(int32_t eventGachaId);

    // What the player pays for 1 or 10 draws with: friend points if he has enough, else tokens, else gems. If
    // he hasn't enough of any, returns a currency that the offer takes.
    static GachaCostType GetGachaCostType(const GachaMstData& gacha, int32_t count);
    static int32_t GetGachaCost(const GachaMstData& gacha, GachaCostType type, int32_t count);
    static bool HasTokens(const GachaMstData& gacha, int32_t count);  // for so many draws
    static std::string GetGachaResourceName(const GachaMstData& gacha, GachaCostType type);
    static Msg::PlayGachaBy TransToPlayerGacha(GachaCostType type);
    static GachaCostType TransToGachCostType(int32_t playGachaBy);
    // Fills a button's "Cost": its "Gem", "Item" or "Friend" with the number in "Text".
    static void UpdateCostAtButton(engine::Object& button, const GachaMstData& gacha, GachaCostType type,
                                   int32_t count);

    static const CharaMstData* GetCharaMstData(const GachaMstData* gacha, const GachaResult& result);
    static const EquipMstData* GetEquipMstData(const GachaMstData* gacha, const GachaResult& result);
    // The rarity of the character or equipment; 1 for all else.
    static int32_t GetRarity(const GachaMstData* gacha, const GachaResult& result);

    static engine::Color GetColor(int32_t attribute);
    static void Pulse(engine::Text& text);  // fades it out and in, again and again
};

}  // namespace game
