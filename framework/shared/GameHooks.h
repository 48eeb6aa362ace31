#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/objects/Routine.h"

namespace game {

struct DungeonQuestMst;
struct NormalQuestMst;

// What the framework asks of the parts that are built on it. Each part puts its functions here at the start;
// until then the framework uses those below.
struct GameHooks {
    // --- The master data ---
    std::function<std::string(int32_t languageIndex, std::string_view textId, bool& isExist)>
        GetLocalizeText = [](int32_t, std::string_view, bool& isExist) {
            isExist = false;
            return std::string();
        };

    struct Wave {
        int32_t WaveType = 0;
        std::vector<int32_t> MonsterIds;
    };
    struct QuestId {
        int32_t AreaId = 1, QuestId = 101;
    };
    using Waves = std::optional<std::vector<Wave>>;  // none while the function isn't set
    std::function<QuestId()> FirstQuest = [] { return QuestId(); };
    std::function<const NormalQuestMst*(int32_t areaId, int32_t questId)> GetNormalQuestMst =
        [](int32_t, int32_t) { return nullptr; };
    std::function<Waves(const NormalQuestMst& quest)> QuestWaves = [](const NormalQuestMst&) {
        return Waves();
    };
    std::function<Waves(const DungeonQuestMst& quest)> DungeonWaves = [](const DungeonQuestMst&) {
        return Waves();
    };

    // The quest area that opens the event map.
    std::function<int32_t()> DailyDungeonUnlock = [] { return 0; };

    // --- The session ---
    std::function<bool()> IsLoggedIn = [] { return false; };

    // --- Start-up and content ---
    // The content server's base address.
    std::function<std::string()> ResourcesUrl = [] { return std::string(); };

    std::function<bool()> IsSoundReady = [] { return true; };
    std::function<void(uint32_t event)> PostSe = [](uint32_t) {};  // a sound event as an effect
    std::function<void(std::string_view event)> PostVoice = [](std::string_view) {};
    // Whether the music goes on while another program is in front, as a page of the web may be.
    std::function<void(bool)> PlayWithoutFocus = [](bool) {};
    std::function<void(bool isPause)> PauseSound = [](bool) {};
    std::function<void(std::string_view clip)> PlaySe = [](std::string_view) {};
    std::function<void(const std::string& scene, const std::string& previous)> PlaySceneMusic =
        [](const std::string&, const std::string&) {};
    std::function<void()> UnloadNonPlayingClips = [] {};
    std::function<void()> UnloadAssets = [] {};  // all that can be loaded again
    // A picture of the content by its path; `onLoaded` gets none if it can't be loaded.
    std::function<void(const std::string& path, std::function<void(engine::SpriteRef)> onLoaded)> LoadSprite =
        [](const std::string&, const std::function<void(engine::SpriteRef)>& onLoaded) { onLoaded(nullptr); };
    // Fetches what has changed; a scene change waits for it.
    std::function<engine::Routine()> UpdateMasterData = []() -> engine::Routine { co_return; };

    // --- The battle's view ---
    // The background of a quest's battle, by day or by night.
    std::function<engine::SpriteRef(const NormalQuestMst& quest)> QuestBackground =
        [](const NormalQuestMst&) { return nullptr; };
    std::function<engine::SpriteRef()> DungeonBackground = [] { return nullptr; };

    // --- Quests and raids ---
    std::function<int64_t()> SelectedGuest = [] { return -1; };  // the account that fights along; -1: none
    std::function<void(int32_t areaId)> FocusArea = [](int32_t) {};  // where the world map opens next

    // --- Moments after which the game may ask for a review ---
    std::function<void()> OnCharaAscensionUp = [] {};
    std::function<void()> OnGetRank5CharaAt10Gacha = [] {};
    std::function<void()> OnPvp5WinStreak = [] {};

    // --- The town ---
    // Moves the town's view to a building of that type, now or when the town opens next.
    std::function<void(int32_t buildingType)> FocusBuilding = [](int32_t) {};

    // --- Home and tutorial ---
    std::function<bool()> IsTutorialFinished = [] { return true; };
    // Goes on with the tutorial, or leads to the town when it is over. Not set in a game without a tutorial.
    std::function<void(bool isReload, bool isFromTitle)> ExecuteTutorial;
    std::function<void(bool visible)> ShowHomeMenu = [](bool) {};    // the whole overlay
    std::function<void(bool isLogin)> RunStartPopups = [](bool) {};  // the pop-ups on arrival in the town
    // Starts what an achievement (of an AchievementType) teaches; false when it has no tutorial to start now.
    std::function<bool(int32_t type, int32_t achievementId)> LaunchAchivementTutorial = [](int32_t, int32_t) {
        return false;
    };
    std::function<void(const std::string& link)> FollowLink = [](const std::string&) {};  // "Quest/3"
    // The footer's ways to the draws and to an area's quests. Without a footer the scene changes at once.
    std::function<void()> GotoGacha = ChangeToGacha;
    std::function<void(int32_t areaId)> GotoQuest = ChangeToQuest;

    // --- Characters: their detail popups lie above the pages ---
    std::function<bool()> IsPopupOpen = [] { return false; };
    std::function<void()> PopupBack = [] {};  // closes the newest
    std::function<void()> CloseAllPopups = [] {};
    // Presents a character, at its first or at its highest level. With `tellsMax` a text says that this is
    // its highest level.
    std::function<void(int32_t charaMstId, bool isAtMax, bool tellsMax, std::function<void()> onClose)>
        OpenCharaIntroduction = [](int32_t, bool, bool, const std::function<void()>& onClose) {
            if (onClose) onClose();
        };

    static GameHooks& Get();

private:
    static void ChangeToGacha();
    static void ChangeToQuest(int32_t areaId);
};

}  // namespace game
