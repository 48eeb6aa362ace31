#pragma once

#include <string_view>

#include "engine/sound/Sound.h"
#include "framework/widget/ButtonExtension.h"

// The names of the sound content that code asks for. A name that is only known while the game runs goes to
// SonqSoundManager as it is.
namespace game {

// Banks are loaded by name.
struct SoundBankType {
    static constexpr std::string_view Bgm = "Bgm", Hero_Hit = "Hero_Hit", Ingame = "Ingame", UI = "UI",
                                      Vo_System = "Vo_System";
    static constexpr std::string_view All[] = {Bgm, Hero_Hit, Ingame, UI, Vo_System};
};

// Events, beside those of the buttons.
struct SoundEventType : UiSound {
    using Id = engine::SoundId;

    static constexpr Id Play_Bgm_Opening = engine::SoundIdOf("Play_Bgm_Opening");
    static constexpr Id Play_Bgm_Login = engine::SoundIdOf("Play_Bgm_Login");
    static constexpr Id Play_Bgm_Main_City = engine::SoundIdOf("Play_Bgm_Main_City");
    static constexpr Id Play_Bgm_Pvp = engine::SoundIdOf("Play_Bgm_Pvp");
    static constexpr Id Play_Bgm_Lotto = engine::SoundIdOf("Play_Bgm_Lotto");
    static constexpr Id Play_Bgm_Battle_Land = engine::SoundIdOf("Play_Bgm_Battle_Land");

    static constexpr Id Play_block_piece_b = engine::SoundIdOf("Play_block_piece_b");
    static constexpr Id Play_block_piece_c = engine::SoundIdOf("Play_block_piece_c");
    static constexpr Id Play_block_piece_super_a = engine::SoundIdOf("Play_block_piece_super_a");
    static constexpr Id Play_block_piece_super_b = engine::SoundIdOf("Play_block_piece_super_b");
    static constexpr Id Play_block_piece_combo_rnd = engine::SoundIdOf("Play_block_piece_combo_rnd");
    static constexpr Id Play_enemy_hit_rnd = engine::SoundIdOf("Play_enemy_hit_rnd");

    static constexpr Id Play_SYS_0013 = engine::SoundIdOf("Play_SYS_0013");

    // The town
    static constexpr Id Play_ui_error = engine::SoundIdOf("Play_ui_error");  // refused
    static constexpr Id Play_ui_building_start = engine::SoundIdOf("Play_ui_building_start");
    static constexpr Id Play_ui_building_end = engine::SoundIdOf("Play_ui_building_end");
    static constexpr Id Collected = 3942923151;  // its name isn't known
    static constexpr Id Play_SYS_0043 = engine::SoundIdOf("Play_SYS_0043");
};

// States hold for everything that plays: a group and one of its values.
struct SoundStateType {
    struct Battle_Land {
        static constexpr engine::SoundId GroupID = engine::SoundIdOf("Battle_Land"),
                                         Battle = engine::SoundIdOf("Battle"),
                                         Intro = engine::SoundIdOf("Intro"), None = engine::SoundIdOf("None");
    };
    struct State_Audio {
        static constexpr engine::SoundId GroupID = engine::SoundIdOf("State_Audio"),
                                         Audio_Off = engine::SoundIdOf("Audio_Off"),
                                         Audio_On = engine::SoundIdOf("Audio_On"),
                                         None = engine::SoundIdOf("None");
    };
};

// Switches hold for one channel. A land's is SoundIdOf("Land01") to SoundIdOf("Land08"), an emotion's
// "Emotion01" to "Emotion04".
struct SoundSwitchType {
    struct Bgm_Battle_Boss {
        static constexpr engine::SoundId GroupID = engine::SoundIdOf("Bgm_Battle_Boss"),
                                         Boss_Battle = engine::SoundIdOf("Boss_Battle"),
                                         Boss_Intro = engine::SoundIdOf("Boss_Intro");
    };
    struct Bgm_Battle_Land {
        static constexpr engine::SoundId GroupID = engine::SoundIdOf("Bgm_Battle_Land");
    };
    struct Bgm_Emotion {
        static constexpr engine::SoundId GroupID = engine::SoundIdOf("Bgm_Emotion");
    };
};

// Values that change what plays.
struct SoundRtpcType {
    static constexpr engine::SoundId RTPC_I_B_switch = engine::SoundIdOf("RTPC_I_B_switch"),
                                     RTPC_Slider_Bgm = engine::SoundIdOf("RTPC_Slider_Bgm"),
                                     RTRC_sLIDER_Efx = engine::SoundIdOf("RTRC_sLIDER_Efx");
};

}  // namespace game
