#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/objects/Routine.h"
#include "framework/util/Int2.h"
#include "framework/util/Singleton.h"
#include "game/tutorial/TutorialPuzzleSetting.h"

namespace game {

// The state of the tutorial, for all other parts of the game. When no tutorial is running, it counts as
// finished, and everything is allowed. The steps themselves are in game/home, which sets the functions below.
//
// Battles count their turns from 1, indexes of turns begin with 0.
class TutorialManager : public Singleton<TutorialManager> {
public:
    static constexpr int32_t AREA_ZERO_BOSS_TURN = 3;
    static constexpr const char* ON_MOVE = "OnMove";          // before the player's move
    static constexpr const char* ON_LINK = "OnLinked";        // after it
    static constexpr const char* ON_ENEMY = "OnEnemyAttack";  // before the enemies'
    static constexpr const char* ON_CLEAR = "OnClearWave";

    bool IsFinished = true;

    // --- The steps ---
    std::function<void(bool isReload, bool isFromTitle)> ExecuteCurrent = [](bool, bool) {};
    std::function<void(bool isReload)> MoveForward = [](bool) {};
    std::function<engine::Routine(bool isReload)> MoveForwardRoutine = [](bool) -> engine::Routine {
        co_return;
    };
    // Starts the lesson after the tutorial, when the player opens the first quest without having won it.
    std::function<void()> Launch101 = [] {};
    // A method that a talk calls may set this function. The tutorial then goes on only when `onComplete` is
    // called.
    std::function<void(std::function<void()> onComplete)> OnDialogWaiting;

    // --- The script of the present battle ---
    const TutorialPuzzleSetting* Setting() const { return setting_.get(); }
    void SetSetting(TutorialPuzzleSetting setting);
    void ClearSetting() { setting_.reset(); }

    bool IsUseApi() const;     // the end of the battle is reported to the server
    bool IsFreeQuest() const;  // false: each wave is a step of the tutorial
    bool IsAreaZeroLastBoss(int32_t turn) const;
    bool IsShowUI() const;
    bool IsAllowSkill() const;
    const std::vector<int32_t>* GetCurrentCharas() const;
    int32_t GetTutorialEnemyAp(int32_t index) const;  // -1 when the script says nothing

    TutorialPieceDrop GetTutorialPiece(int32_t x, int32_t y) const;
    // Takes the next piece for that column from the script; none when there are no more.
    std::optional<TutorialPieceDrop> GetDropPiece(int32_t turn, int32_t column);

    bool IsMatchLink(int32_t turn, Int2 tapped) const;
    bool IsMatchLink(int32_t turn, const std::vector<int32_t>& path) const;  // of cell indexes
    bool IsInLink(int32_t turn, Int2 cell) const;
    const TutorialPuzzleSetting::Command* GetTurnCommand(int32_t turnIndex, std::string_view timing) const;
    const std::vector<int32_t>* GetTurnLinkTarget(int32_t turnIndex) const;

    static TutorialPieceDrop ConverIntToDropPiece(int32_t code);

private:
    friend class Singleton<TutorialManager>;
    const TutorialPuzzleSetting::TurnAction* Turn(int32_t turnIndex) const;

    std::shared_ptr<const TutorialPuzzleSetting> setting_;
    std::vector<std::array<size_t, 7>> dropped_;  // by turn: how many pieces each column has had
};

}  // namespace game
