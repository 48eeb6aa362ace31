/*
 * Holds the enums, limits and lookup tables that the character screens share. The tables pair an
 * enum value or an attribute with a text id, sprite name or colour; CharaUtility looks up icons,
 * card pictures and colours in them, and CharaIconView tests the status bits. Each table states
 * its number of rows, so a new enum value that needs an entry means a new row and a higher count.
 */
#pragma once

#include <cstdint>

#include "data/masterdata/CharaMstDataManager.h"
#include "engine/base/Math.h"
#include "framework/util/FixedTable.h"

namespace game {

// Attributes of characters and equipment run from 1 to 5: fire, water, wood, light, dark.

enum class CharaGrade : int32_t { E = 1, D = 2, C = 3, B = 4, A = 5, S = 6 };

// Picks the icon beside a value, through ParamSpriteNameList.
enum class CharaParamType : int32_t {
    Power = 0,
    Atk = 1,
    Def = 2,
    Hp = 3,
    Critical = 4,
    Dodge = 5,
    Other = 6,
};

// The numbers identify the orders but don't arrange the menu: Bonus is 10 here, yet stands first
// in CharaSortTypeList.
enum class CharaSortType : int32_t {
    Power = 0,
    Atk = 1,
    Def = 2,
    Hp = 3,
    Id = 4,
    Level = 5,
    Rarity = 6,
    Type = 7,
    Grade = 8,
    Attribute = 9,
    Bonus = 10,  // what the character adds to the points of an event
    // One past the last real order, and so equal to the 11 rows of CharaSortTypeList. It has no
    // row itself.
    Max = 11,
};

// Numbered differently from CharaSortType, so the two can't be cast into each other: Atk is 4 here
// and 1 there.
enum class EquipSortType : int32_t {
    Id = 0,
    Level = 1,
    Rarity = 2,
    Attribute = 3,
    Atk = 4,
    Def = 5,
    Hp = 6,
    Max = 7,
};

// Bits that tell why a character may not be used for something.
struct CharaStatus {
    // The values are powers of two, so that reasons can be combined: a locked character in a deck
    // has 1 | 4 = 5. The enum is unscoped so that its values work as plain integers with | and &,
    // while the struct keeps their names apart from others.
    enum : int32_t {
        None = 0,
        Lock = 1,
        Favor = 2,
        SetInDeck = 4,
        MaxLevel = 8,
        MaxAscension = 16,
        // Only the sign bit, which none of the other reasons uses. A mask made of other bits
        // removes it, as the one in CharaIconView::UpdateSelectableStatus does.
        Invalid = INT32_MIN,
    };
};

// None has an empty text in AscensionMessageList, which stands for nothing to report.
enum class AscensionMessageType : int32_t {
    None = 0,
    LackMoney = 1,
    LackLevel = 2,
    LackMaterial = 3,
    DisableAscensionUp = 4,  // fully ascended
};

// LevelUpMessageList lists these in another order, which does no harm because each row carries its
// key.
enum class LevelupMessageType : int32_t {
    None = 0,
    LackMoney = 1,
    NotSelectedIcon = 2,
    DisableLevelUp1 = 3,  // must ascend first
    DisableLevelUp2 = 4,  // neither level nor skill can rise any more
};

// Follows the sign of a change, and selects its colour in ParamChangedColorList.
enum class ParamChangedType : int32_t { Same = 0, Up = 1, Down = 2 };

// How much of a character's values its detail popup shows.
enum class CharaDisplayMode : int32_t { Simple = 0, Detail = 1 };

// Names of the sprites behind and before a character.
struct CharaIconResource {
    const char* PanelBg = "";
    const char* PanelFront = "";
    // Used for the line in a deck by GetAttributeDeckBg; the other two make up the card and are
    // fetched together by GetCharaIconSprites.
    const char* PanelDeckLineBg = "";
};

// The limits and tables of all screens that show characters. Texts are text ids, pictures are sprites of
// CharaSceneUIAtlas.
struct CharaDefine {
    static constexpr const char* CharaSceneUIAtlas = "AtlasUI/chara";

    static constexpr int32_t MAX_CHARA_IN_DECK = 5;
    static constexpr int32_t MAX_EQUIP_RARITY_NUM = 5;
    static constexpr int32_t MAX_EQUIP_SLOT = 3;  // of each character in a deck
    static constexpr int32_t MAX_BATTLE_ITEM_SLOT = 4;
    static constexpr int32_t MAX_GRADE_UP_NUM = 3;
    static constexpr int32_t LevelUpSelectableElementCount = 10;  // fed in one level-up

    // A type without a row gets an empty name from CharaUtility::GetCharaTypeName.
    static constexpr FixedTable<CharaType, const char*, 6> CharaTypeList{{
        {CharaType::Attacker, "CharacterScreen_text_71"},
        {CharaType::Tank, "CharacterScreen_text_72"},
        {CharaType::Heal, "CharacterScreen_text_73"},
        {CharaType::Support, "CharacterScreen_text_74"},
        {CharaType::Interference, "CharacterScreen_text_75"},
        {CharaType::XpTrainer, "CharacterScreen_text_76"},
    }};

    // In the order of the menu.
    static constexpr FixedTable<CharaSortType, const char*, 11> CharaSortTypeList{{
        {CharaSortType::Bonus, "CharacterScreen_text_84"},
        {CharaSortType::Power, "CharacterScreen_text_03"},
        {CharaSortType::Atk, "CharacterScreen_text_11"},
        {CharaSortType::Def, "CharacterScreen_text_12"},
        {CharaSortType::Hp, "CharacterScreen_text_13"},
        {CharaSortType::Id, "CharacterScreen_text_07"},
        {CharaSortType::Level, "CharacterScreen_text_08"},
        {CharaSortType::Rarity, "CharacterScreen_text_09"},
        {CharaSortType::Type, "CharacterScreen_text_10"},
        {CharaSortType::Grade, "DeckModificationScreen_text_53"},
        {CharaSortType::Attribute, "CharacterScreen_text_14"},
    }};
    // Shares its text ids with the characters' menu, except for Level, which has its own. A change
    // to one of the shared texts shows in both menus.
    static constexpr FixedTable<EquipSortType, const char*, 7> EquipSortTypeList{{
        {EquipSortType::Id, "CharacterScreen_text_07"},
        {EquipSortType::Level, "CharacterScreen_text_05"},
        {EquipSortType::Rarity, "CharacterScreen_text_09"},
        {EquipSortType::Attribute, "CharacterScreen_text_14"},
        {EquipSortType::Atk, "CharacterScreen_text_11"},
        {EquipSortType::Def, "CharacterScreen_text_12"},
        {EquipSortType::Hp, "CharacterScreen_text_13"},
    }};

    static constexpr FixedTable<AscensionMessageType, const char*, 5> AscensionMessageList{{
        {AscensionMessageType::None, ""},
        {AscensionMessageType::LackMoney, "CharacterScreen_text_59"},
        {AscensionMessageType::LackLevel, "CharacterScreen_text_48"},
        {AscensionMessageType::LackMaterial, "CharacterScreen_text_49"},
        {AscensionMessageType::DisableAscensionUp, "CharacterScreen_text_47"},
    }};
    // LackMoney uses the same text as in AscensionMessageList.
    static constexpr FixedTable<LevelupMessageType, const char*, 5> LevelUpMessageList{{
        {LevelupMessageType::None, ""},
        {LevelupMessageType::NotSelectedIcon, "CharacterScreen_text_60"},
        {LevelupMessageType::LackMoney, "CharacterScreen_text_59"},
        {LevelupMessageType::DisableLevelUp1, "CharacterScreen_text_83"},
        {LevelupMessageType::DisableLevelUp2, "CharacterScreen_text_82"},
    }};

    // --- By attribute ---
    static constexpr FixedTable<int32_t, engine::Color, 5> CharaBgAttributeColorList{{
        {1, engine::Color::Bytes(0xff, 0x00, 0x70)},
        {2, engine::Color::Bytes(0x00, 0x8a, 0xff)},
        {3, engine::Color::Bytes(0x1d, 0xf3, 0x31)},
        {4, engine::Color::Bytes(0xf3, 0xc3, 0x1d)},
        {5, engine::Color::Bytes(0x8a, 0x00, 0xff)},
    }};
    // The last letter of each name stands for the colour, in the order R, B, G, Y, P for
    // attributes 1 to 5. GetCharaAttributeBg follows the same order with its own names.
    static constexpr FixedTable<int32_t, CharaIconResource, 5> CharaIconResourceList{{
        {1, {"img_card_backR", "img_card_frontR", "img_card_bgEditR"}},
        {2, {"img_card_backB", "img_card_frontB", "img_card_bgEditB"}},
        {3, {"img_card_backG", "img_card_frontG", "img_card_bgEditG"}},
        {4, {"img_card_backY", "img_card_frontY", "img_card_bgEditY"}},
        {5, {"img_card_backP", "img_card_frontP", "img_card_bgEditP"}},
    }};

    // Other has no picture of its own and borrows that of Power.
    static constexpr FixedTable<CharaParamType, const char*, 7> ParamSpriteNameList{{
        {CharaParamType::Power, "icon_PW"},
        {CharaParamType::Atk, "icon_ATK"},
        {CharaParamType::Def, "icon_DEF"},
        {CharaParamType::Hp, "icon_HP"},
        {CharaParamType::Critical, "icon_critical"},
        {CharaParamType::Dodge, "icon_dodge"},
        {CharaParamType::Other, "icon_PW"},
    }};
    static constexpr FixedTable<ParamChangedType, engine::Color, 3> ParamChangedColorList{{
        {ParamChangedType::Same, engine::Color::Bytes(0x6f, 0x69, 0x69)},
        {ParamChangedType::Up, engine::Color::Bytes(0x33, 0xf5, 0xc1)},
        {ParamChangedType::Down, engine::Color::Bytes(0xff, 0x00, 0x70)},
    }};
};

}  // namespace game
