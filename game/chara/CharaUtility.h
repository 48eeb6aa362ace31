#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "data/masterdata/CharaDataExtensions.h"
#include "engine/assets/Assets.h"
#include "game/chara/CharaDefine.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

struct SpecialCharacter;

// The texts that show a value and by how much it has changed. If one of them is null, neither is filled.
struct ParamTexts {
    engine::Text* value = nullptr;
    engine::Text* change = nullptr;
};

// The rules of characters, equipment and decks, as the player has them stored. Characters, equipment and
// decks go by their ids; deck slots by their numbers from 1 on. `specialCharaList` are the characters with a
// bonus in the dungeon that the player prepares for.
class CharaUtility {
public:
    using CharaList = std::vector<std::shared_ptr<CharaDataShadow>>;
    using EquipList = std::vector<std::shared_ptr<EquipDataShadow>>;
    using SpecialCharaList = std::vector<SpecialCharacter>;

    static CharaList GetOwnedCharaList();  // all characters that the player has

    // --- Parameters ---
    // The values of any character at any level, not rounded, for previews.
    static BaseParam<float> CalcCharaParam(int32_t charaMstId, int32_t gradeUpNum, int32_t level);
    // Rounds towards zero. The avoidance isn't converted, and is 0.
    static BaseParam<int32_t> ConvertToIntParam(const BaseParam<float>& param);
    static BaseParam<float> GetEquipParam(int32_t equipDataId);  // in per cent
    // The attack, defence and HP of one of the player's characters with some of his equipment, not rounded.
    // Equipment that he no longer has adds nothing. Number is float, from which powers are computed, or
    // double, for sums over a deck.
    template <class Number = float>
    static BaseParam<Number> CalcEquippedParam(const CharaDataShadow& chara,
                                               std::span<const int32_t> equipDataIds);

    // --- Power ---
    static int32_t CalcPower(int32_t level, float atk, float def, float hp);
    // The special buff is in ten-thousandths.
    static int32_t CalcPower(const CharaDataShadow& charaData, float atk, float def, float hp,
                             int32_t specialBuff);
    static int32_t CalcCharaPower(int32_t charaDataId, int32_t specialBuff = 0);  // without its equipment
    static int32_t CalcDeckSlotPower(int32_t deckId, int32_t deckSlotNo,
                                     const SpecialCharaList* specialCharaList = nullptr);
    static int32_t CalcDeckSumPower(int32_t deckId, const SpecialCharaList* specialCharaList = nullptr);

    // --- What is possible ---
    static bool IsOpenEquipSlot(int32_t slotNo);  // whether the player's level is high enough
    static bool IsEnableExecLevelup(int32_t charaDataId);
    static bool IsEnableUseDeckForBattle(int32_t deckId);                // has a character
    static std::vector<bool> GetListIsCharaInDeck(int32_t charaDataId);  // for each deck, from the first on
    // Bits of CharaStatus. With deck 0, SetInDeck means that the character is in any deck.
    static int32_t GetCharaStatus(int32_t charaDataId, int32_t deckId = 0);
    static const char* GetCharaStatusTextId(int32_t status);  // of the most important bit; empty for None
    static int32_t GetDiffCountBadge();                       // characters that the player hasn't seen yet

    // --- Sorting ---
    static std::vector<std::pair<CharaSortType, std::string>> GetSortMenuList(bool isEvent);
    // Characters with equal values are sorted by their master ids.
    static CharaList SortCharaList(CharaList dataList, CharaSortType type, bool isDesc,
                                   const SpecialCharaList* specialCharaList = nullptr);
    static EquipList SortEquipList(EquipList dataList, EquipSortType type, bool isDesc);

    // --- Pictures and names; attributes outside of 1 to 5 have none ---
    static std::array<engine::SpriteRef, 2> GetCharaIconSprites(int32_t attribute);  // card's back and front
    static engine::SpriteRef GetAttributeIcon(int32_t attribute, bool isSmall);
    static engine::SpriteRef GetAttributeIconBg(int32_t attribute);
    static engine::SpriteRef GetAttributeDeckBg(int32_t attribute);
    static engine::SpriteRef GetCharaAttributeBg(int32_t attribute);
    static engine::SpriteRef GetParamIcon(CharaParamType paramType);
    static const char* GetCharaTypeName(CharaType type);  // text id
    // Hides the mark of special characters, and lets it pulse whenever it is shown. From dark to bright it
    // takes `seconds`.
    static void SetUpSpecialMark(engine::Image& mark, float seconds = 1.3f);

    // --- Values, and how they differ from earlier ones ---
    static void UpdateDiffParamsHud(const BaseParam<int32_t>& newParam, const BaseParam<int32_t>& baseParam,
                                    ParamTexts atk, ParamTexts def, ParamTexts hp, ParamTexts power);
    // In per cent. `param4` shows the rate of critical hits, or the avoidance if there are none.
    static void UpdateEquipDiffParamsHud(const BaseParam<float>& newParam, const BaseParam<float>& baseParam,
                                         ParamTexts atk, ParamTexts def, ParamTexts hp, ParamTexts param4);
};

}  // namespace game
