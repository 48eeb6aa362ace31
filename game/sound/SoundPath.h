/*
 * Holds clip names as compile-time views of string literals, valid for the whole run. A name
 * carries neither folder nor extension: SoundManager's LoadBgmClip, LoadSeClip and LoadVoiceClip
 * pass their own folder along with it. The compiler cannot check a value against the assets, and a
 * clip that is not found is replaced by silence, so a misspelt name shows up only as a missing
 * sound.
 */
#pragma once

#include <string_view>

namespace game {

// The names of the plain clips that code asks for. The files do spell "fever" as "ferver".
struct SoundPath {
    using Name = std::string_view;

    // The board, by attribute
    static constexpr Name RedHit = "efx_red_hit", BlueHit = "efx_blue_hit", GreenHit = "efx_green_hit",
                          YellowHit = "efx_yellow_hit", PurpleHit = "efx_purple_hit";
    // CommonErase belongs to no colour and ends in "remove" where the other five end in "release".
    static constexpr Name RedErase = "efx_red_release", BlueErase = "efx_blue_release",
                          GreenErase = "efx_green_release", YellowErase = "efx_yellow_release",
                          PurpleErase = "efx_purple_release", CommonErase = "efx_common_remove";
    // Formed from the plain names by putting "ferver_" before the colour; CommonErase has no such
    // counterpart.
    static constexpr Name FeverRedErase = "efx_ferver_red_release",
                          FeverBlueErase = "efx_ferver_blue_release",
                          FeverGreenErase = "efx_ferver_green_release",
                          FeverYellowErase = "efx_ferver_yellow_release",
                          FeverPurpleErase = "efx_ferver_purple_release";
    // Voices and effects load from different folders, so the caller must choose the function that
    // fits the file.
    static constexpr Name VxRedChara = "vox_skill_cha_red", VxBlueChara = "vox_skill_cha_blue",
                          VxGreenChara = "vox_skill_cha_green", VxYellowChara = "vox_skill_cha_yellow",
                          VxPurpleChara = "vox_skill_cha_purple", SkillCutinSe = "ui_heroes_snapshot_common";
    static constexpr Name SeConnectPuzzle = "efx_connect_piece", SeDisconnPuzzle = "efx_disconnect_piece";

    // Fever
    static constexpr Name FeverExpl01 = "efx_ferver_expl_rnd01", FeverExpl02 = "efx_ferver_expl_rnd02",
                          FeverExpl03 = "efx_ferver_expl_rnd03", FeverExpl04 = "efx_ferver_expl_rnd04",
                          FeverSnipe = "efx_ferver_snipe_focus", FeverEnd = "efx_ferver_time_end",
                          FeverCountDown = "time_3_1", FeverGo = "time_go";

    // Battles
    static constexpr Name SeVictory = "efx_victory", SeDefeat = "efx_defeat",
                          SeEnemyAppear = "efx_enemy_appear", SeEnemyKilled = "efx_enemy_killed",
                          SeEnemyAttack0 = "efx_enemy_attack00", SeEnemyAttack1 = "efx_enemy_attack01",
                          SeEnemyAttack2 = "efx_enemy_attack02", SeBossWarning = "efx_boss_warning",
                          SeBossLaugh3 = "efx_boss_laugh3";

    // Buttons
    static constexpr Name SeOk = "efx_ok", SeCancel = "efx_cancel";

    // Music
    static constexpr Name BgmBattle = "bgm_battle_loop", BgmBoss = "bgm_boss_loop", BgmMap = "bgm_global_map",
                          BgmTitle = "bgm_title_loop";
    // Kept by hand: a new Bgm constant joins only when it is added here, and must be declared
    // above.
    static constexpr Name BgmList[] = {BgmBattle, BgmBoss, BgmMap, BgmTitle};
};

}  // namespace game
