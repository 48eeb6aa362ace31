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

// Somebody or something that a draw has brought. The id is that of the player's own record; while the player
// may still draw anew, it is that of the tables.
struct GachaResult {
    int32_t Type = 0;  // a PackObjType: a character or equipment
    int32_t Id = 0;
    bool isCorrect() const { return Type != 0 && Id != 0; }
};
using GachaResults = std::vector<GachaResult>;

// The rules that all screens of the gacha share. An event gacha is what the server offers at the moment; -1
// is the tutorial's.
class GachaUtility {
public:
    static constexpr int32_t TutorialGacha = -1;

    static const GachaMstData* GetGachaMstData(int32_t eventGachaId);  // none when the offer has gone
    static bool IsRedrawGacha(const GachaMstData* gacha);
    // How often the player may still draw anew. Redraws of the result that waits for his decision are
    // subtracted.
    static int32_t LeftRedrawNum(int32_t eventGachaId);
    static bool HasPendingRedraw();
    static std::string PendingRedrawText();  // what reminds the player of that result
    // True: a fresh draw is due. False: its last result waits to be kept or drawn anew.
    static bool DrawOrReDrawGacha(int32_t eventGachaId);

    // With what the player pays 1 or 10 draws: friend points if he has enough, then tokens, then gems. When
    // he hasn't enough of any, it is one that the offer takes.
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
    // Of the character or the equipment; 1 for all else.
    static int32_t GetRarity(const GachaMstData* gacha, const GachaResult& result);

    static engine::Color GetColor(int32_t attribute);
    static void Pulse(engine::Text& text);  // fades it out and in, again and again
};

}  // namespace game
