/*
 * Gathers values fixed at build time as static members, so code reads them without creating an
 * object. Nearly all are constexpr and can stand where the compiler needs a constant, as HEX and
 * ATTRIBUTE_MAX do for the array sizes below. The attribute colours are a std::map, which has to
 * be built at run time, so the constructor of a static object in another file can't count on
 * finding it filled. The functions for colours and addresses are only declared here and work out
 * their results elsewhere.
 */
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>

#include "engine/base/Math.h"
#include "framework/shared/ZibuAttribute.h"

namespace game {

// Numbers, names and tables of the board, the battle and the screens. Not all are used: rules that the
// publisher can change are in the tables (PlayerSystemConst).
struct Constants {
    // --- Screen and drawing ---
    static constexpr engine::Vec2 REF_SIZE{640, 1136};  // what the screens are designed for, in pixels
    // Width divided by height, rounded down: 640 / 1136 is about 0.563.
    static constexpr float STANDARD_ASPECT = 0.56f;
    // At this scale the design size of 640 by 1136 pixels comes to 6.4 by 11.36 units.
    static constexpr float PIXEL_PER_UNIT = 100;
    static constexpr bool IsUseStretchSceneRootScreen = true;  // scenes fill the screen
    static constexpr bool IsUseStretchPageUI = false;          // pages keep the design size, in the middle

    // These are plain character pointers, so == between two of them compares addresses; compare
    // the text instead, for example as std::string_view. The texts can't be derived from the
    // constants' names: PUZZLE_EFFECT3D is "Effect3D", without "Puzzle".
    static constexpr const char* DEFAULT_LAYER = "Default";
    static constexpr const char* PUZZLE_PIECE_LAYER = "PuzzlePiece";
    static constexpr const char* PUZZLE_ENEMY_LAYER = "PuzzleEnemy";
    static constexpr const char* PUZZLE_UI_LAYER = "PuzzleUI";
    static constexpr const char* PUZZLE_EFFECT3D = "Effect3D";
    static constexpr const char* POPUP_DIALOG = "PopupDialog";

    // The gaps leave room for values in between. Each enemy ring has a lower number than the enemy
    // it goes with: 80 and 90, 100 and 105, 110 and 120. Keep that relation when a pair is moved.
    // PUZZLE_FRAME_ORDER and PUZZLE_FLY_PIECE share 150, so these numbers alone don't decide which
    // of the two comes first.
    static constexpr int32_t PUZZLE_PANEL_ORDER = 5;
    static constexpr int32_t PUZZLE_ENEMY_RING = 80;
    static constexpr int32_t PUZZLE_ENEMY_ORDER = 90;
    static constexpr int32_t PUZZLE_ENEMY_RING_1 = 100;
    static constexpr int32_t PUZZLE_ENEMY_ORDER_1 = 105;
    static constexpr int32_t PUZZLE_ENEMY_RING_2 = 110;
    static constexpr int32_t PUZZLE_ENEMY_ORDER_2 = 120;
    static constexpr int32_t PUZZLE_FRAME_ORDER = 150;
    static constexpr int32_t PUZZLE_FLY_PIECE = 150;
    static constexpr int32_t PUZZLE_PIECE_ORDER = 160;
    static constexpr int32_t PUZZLE_FLY_ORDER = 170;
    static constexpr int32_t PUZZLE_LINE_ORDER = 180;
    static constexpr int32_t PUZZLE_FEVER_UI = 250;
    static constexpr int32_t PUZZLE_ENEMY_OTHER = 480;
    static constexpr int32_t PUZZLE_ENEMY_OTHER_1 = 490;
    static constexpr int32_t PUZZLE_ENEMY_OTHER_2 = 500;

    // --- Board ---
    static constexpr int32_t HEX = 6;
    static constexpr int32_t PUZZLE_WIDTH = 7;
    static constexpr int32_t PUZZLE_HEIGHT = 5;
    static constexpr int32_t BOMB_PIECE = 7;
    static constexpr int32_t SUPER_PIECE = 15;
    static constexpr int32_t ATTRIBUTE_MAX = 5;
    static constexpr int32_t BLAST_LEN = 2;
    static constexpr int32_t HYPER_BLAST_COL = 5;
    static constexpr int32_t ERASE_TEMPO_TWO = 6;
    static constexpr int32_t THUNDER_COUNT = 3;
    static constexpr float THUNDER_DELAY = 0.1f;
    static constexpr float DRAGON_DELAY = 0.5f;
    static constexpr float DRAGON_MIN = 0.2f;
    static constexpr float DRAGON_MAX = 0.5f;
    // Entry d is (d + 3) % 6, half a turn: direction 1 gives 4, and 4 gives 1 again. Looking up
    // twice has to lead back to the start.
    static constexpr std::array<int32_t, HEX> HEX_N{3, 4, 5, 0, 1, 2};  // the opposite of each direction
    // Change ATTRIBUTE_MAX together with this list. Too many entries don't compile, but with too
    // few the rest is silently filled with the enum's zero value.
    static constexpr std::array<ZibuAttribute, ATTRIBUTE_MAX> ATTRIBUTE_POOL{
        ZibuAttribute::Fire, ZibuAttribute::Water, ZibuAttribute::Wood, ZibuAttribute::Light,
        ZibuAttribute::Dark};
    static constexpr std::array<float, 3> ERASE_TEMPO{0, 0.009f, 0.018f};  // seconds
    static constexpr std::array<float, 2> ERASE_THUNDER{0.34f, 0.67f};

    // --- Fever ---
    static constexpr int32_t FEVER_READY_NUM = 80;
    static constexpr int32_t FEVER_ATK_NUM = 7;
    static constexpr float FEVER_TIME = 7;  // seconds, when the tables give none
    // Bytes has to stay constexpr, or this constant no longer compiles.
    static constexpr engine::Color FeverColors = engine::Color::Bytes(51, 245, 193);

    // --- Battle ---
    static constexpr int32_t RARITY_MAX = 5;
    static constexpr int32_t MAX_ITEM_IN_PUZZLE = 4;
    static constexpr int32_t MAX_CHARA_IN_PUZZLE = 5;
    static constexpr int32_t MAX_ENEMY_IN_PUZZLE = 5;
    static constexpr int32_t MAX_EQUIP_CHARA = 3;
    static constexpr int32_t MAX_SKILL = 5;
    static constexpr int32_t MAX_SKILL_LVL = 9;
    static constexpr float ATTACK_TO_SKILL = 1;
    static constexpr float MISSED_TO_SKILL = 20;
    static constexpr float ENEMY_DAMAGE_TO_SKILL = 0.1f;
    static constexpr int32_t MAX_WAVE_NUM = 5;
    static constexpr int32_t MAX_MOVABLE = 3;
    static constexpr int32_t MAX_ENEMY_ROW = 3;
    static constexpr int32_t MAX_ONE_ATTACK = 2;
    static constexpr int32_t TARGETING_CIRCLE_MAX = 3;
    static constexpr int32_t SMALL_TARGETING_CIRCLE = 3;
    static constexpr int32_t MEDIUM_TARGETING_CIRCLE = 6;
    static constexpr float SHAKE_TIME = 0.1f;
    static constexpr int32_t SHAKE_COUNT = 2;
    // The marks travel in the same number as real damage, so a real amount must stay above -5000.
    // Test for a miss first, because a miss also lies below DMG_INVINCIBLE: -12000 is a miss,
    // -7000 an invincible target.
    static constexpr float DMG_HERO_MISS = -10000;  // damages below this stand for a miss
    static constexpr float DMG_INVINCIBLE = -5000;  // those between the two, for an invincible target
    static constexpr int32_t MAX_STAR = 3;
    static constexpr int32_t MAX_DECK = 5;
    static constexpr int32_t ITEM_LOOT = 4;
    static constexpr int32_t LAST_NORMAL = 15;

    static constexpr const char* HERO_MISS = "Hero Miss";
    static constexpr const char* CRITICAL_ATK = "Critical";
    static constexpr const char* STRONG_ATK = "Strong";
    static constexpr const char* WEAK_ATK = "Weak";
    static constexpr const char* MISS_ATK = "Miss";
    static constexpr const char* INVINCIBLE = "Invincible";

    // --- Arena and titan ---
    static constexpr int32_t PVP_AP = 2;
    static constexpr int32_t PVP_FORM = 9;
    static constexpr int32_t MAX_PVP_PROGRESS = 5;
    static constexpr int32_t MAX_PVP_LEAGUE = 7;
    static constexpr int32_t MAX_PVP_REMATCH = 2;
    static constexpr int32_t TITAN_FORM = 7;
    static constexpr int32_t TITAN_ID = 0;
    static constexpr int32_t PVE_FLASK = 1;
    static constexpr int32_t PVP_FLASK = 3;
    static constexpr int32_t TITAN_FLASK = 2;

    // --- Colours ---
    static const std::map<ZibuAttribute, engine::Color> ATTR_COLORS;
    static engine::Color GetInverseColor(ZibuAttribute attribute);  // stands out against the attribute's

    // --- The maker's pages; a language code has to follow the first two addresses ---
    static std::string AgreementUrl();
    static std::string PrivacyPolicyUrl();
    static std::string InformationUrl();
};

}  // namespace game
