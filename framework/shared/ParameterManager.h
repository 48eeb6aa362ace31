#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/system/System.h"
#include "framework/shared/PieceSpecial.h"
#include "framework/shared/PuzzleParameter.h"
#include "framework/util/Singleton.h"

namespace game {

namespace chara {
class ParamDeck;
}

// The player's options.
struct ParameterOption {
    bool EnableSound = true;
    float BgmVolume = 0.8f, SeVolume = 0.8f, VoiceVolume = 1;  // 0 … 1
    float MessageSpeed = 1;                                    // of stories
    int32_t LanguageIndex = 0;                                 // the id in the list of languages

    static constexpr const char* StoredAs = "ParameterOption";
    template <class Self, class Field>
    static void StoredFields(Self& self, Field field) {
        field("EnableSound", self.EnableSound);
        field("BgmVolume", self.BgmVolume);
        field("SeVolume", self.SeVolume);
        field("VoiceVolume", self.VoiceVolume);
        field("MessageSpeed", self.MessageSpeed);
        field("LanguageIndex", self.LanguageIndex);
    }
};

// The rules of the board that are fixed in the game.
struct ParameterInGame {
    std::array<float, 5> DropRate{0.2f, 0.2f, 0.2f, 0.2f, 0.2f};  // weights of Fire … Dark for new pieces
    std::map<PieceSpecial, int32_t> SpecialCountDict;             // the length of the path that makes each
    bool UseNoAttr = false;
    int32_t ZibuDashNum = 3;  // the shortest path that erases
    bool UseZibuDash = true;
    bool UseBackMove = true;
    bool DropFromTop = false;
};

// What one scene hands to the next: the code that changes the scene resets the record and fills it in, the
// new scene reads it when it starts.
struct QuestSceneParameter {
    int32_t AreaId = 0, QuestId = 0;
    const DungeonQuestMst* Dungeon = nullptr;

    void Reset() { *this = {}; }
};
struct CharaSceneParamer {
    enum class Display : int32_t { Top = 0, LevelUp = 1, Ascension = 2 };
    Display StartDisplay = Display::Top;
    int32_t CharaDataId = 0;

    void Reset() { *this = {}; }
};
struct ShopSceneParamer {
    enum class Display : int32_t { Recommend = 0, Gem = 1, Resource = 2, BattleItem = 3 };
    Display StartDisplay = Display::Recommend;
    int32_t CharaDataId = 0;

    void Reset() { *this = {}; }
};
struct SocialSceneParameter {
    enum class Display : int32_t { Social = 0, Chat = 1 };
    enum class TopCategory : int32_t { Guild = 0, GuildSearch = 1, GuildCreate = 2, Gigant = 3, Follow = 4 };
    Display StartDisplay = Display::Social;
    std::optional<TopCategory> Category;

    void Reset() { *this = {}; }
};
struct EnterStoryParameter {
    bool IsAdditive = false;  // on top of the present scene, which goes on afterwards
    bool IsTap = false, IsAuto = false;
    int32_t ChapterId = 0;
    std::string ChapterName;
    std::string NextScene;
    std::function<void()> OnComplete;

    void Reset() { *this = {}; }
};
struct GachaSceneParameter {
    enum class Display : int32_t { NONE = 0, SHOW_LAST_GACHA_RESULT = 1 };
    Display StartDisplay = Display::NONE;

    void Reset() { *this = {}; }
};
struct EnterPvpParameter {
    bool IsMain = false;  // opened from ArenaScene; going back leads there
    int32_t PvpType = 0;  // 1 the same opponent again, 2 a revenge
    int32_t RevengeLogId = 0;

    void Reset() { *this = {}; }
};

// The player's options, the rules of the board, and what one scene hands to the next.
class ParameterManager : public SingletonBehaviour<ParameterManager> {
public:
    static const std::array<std::string, 6> MasterFiles;  // in the master-data folder

    ParameterOption GameOptions;
    ParameterInGame Parameters;
    bool IsSimulator = false;  // the developers' battle simulator is running

    PuzzleParameter EnterPuzzleParameter;
    QuestSceneParameter EnterQuestSceneParameter;
    CharaSceneParamer EnterCharaSceneParameter;
    ShopSceneParamer EnterShopSceneParameter;
    SocialSceneParameter EnterSocialSceneParameter;
    EnterStoryParameter StoryParameter;
    GachaSceneParameter NormalGachaParameters;
    EnterPvpParameter EnterPvpSceneParameter;
    // The decks while they are edited, made by the character scene.
    std::shared_ptr<chara::ParamDeck> DeckParam;

    void Init() override;
    void SaveGameOptions();
    engine::SystemLanguage GetLanguage() const;  // the player's, not the device's
    void LoadInGameParameters();
    void SaveInGameParameters() {}
    // All but the story, the gacha and the decks.
    void ResetEnterSceneParams();

    static std::string MasterDownloadUrl();
    static std::string MasterDataPath();
};

}  // namespace game
