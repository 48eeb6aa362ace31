#pragma once

#include <memory>

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"
#include "game/battle/ClearData.h"
#include "game/quest/ClearGains.h"

namespace game {

struct NormalQuestMst;

// What a won quest or dungeon has brought: level, stars, resources and things, and then the way on, or the
// same once more.
class DialogPuzzleClear : public DialogBehaviour {
public:
    // `isSkip`: finished by tickets, without a battle to play again.
    void Set(const PuzzleClearData& data, bool isSkip);
    void OnEnterAnimeFinished();  // called by the entry animation

    void Init() override;
    bool Close() override { return false; }  // the back key leads nowhere from here

private:
    void ShowLevel();
    void ShowStars(const NormalQuestMst& quest);
    void ShowScore();
    void ShowHero();
    engine::Routine GainsProcess();
    bool CheckLevelUpDialog(Action onComplete);
    void ShowButtons();
    void ShowTutorialHint();

    void OnReplay();
    engine::Routine ReplayRoutine();
    void OnNext();

    engine::Field<engine::Image> _topBg{this, "_topBg"}, _expBar{this, "_expBar"};
    engine::Field<engine::Text> _prevLevel{this, "_prevLevel"}, _currLevel{this, "_currLevel"};
    engine::Field<engine::Text> _expNum{this, "_expNum"};
    engine::Field<engine::Object> _arrowLevel{this, "_arrowLevel"}, _achievement{this, "_achievement"};
    engine::Fields<engine::Text> _achievementText{this, "_achievementText"};
    engine::Fields<engine::Image> _achievementStar{this, "_achievementStar"};
    engine::Setting<std::string> _starOn{this, "_starOn"}, _starOff{this, "_starOff"};
    engine::Field<engine::Image> _characterSelf{this, "_characterSelf"},
        _characterMask{this, "_characterMask"};
    engine::Field<engine::Image> _ambientCenter{this, "_ambientCenter"}, _ambientLeft{this, "_ambientLeft"};
    engine::Field<engine::Object> _currScore{this, "_currScore"}, _totalScore{this, "_totalScore"};
    engine::Field<engine::Text> _currScoreText{this, "_currScoreText"},
        _totalScoreText{this, "_totalScoreText"};
    engine::Field<engine::Image> _currIcon{this, "_currIcon"}, _totalIcon{this, "_totalIcon"};
    engine::Field<ClearGains> _gains{this, "_gains"};
    engine::Field<engine::Button> _buttonReplay{this, "_buttonReplay"}, _buttonNext{this, "_buttonNext"};

    engine::Ref<engine::Animator> _animator;
    std::shared_ptr<const PuzzleClearData> _dropData = std::make_shared<PuzzleClearData>();
    bool _isSkip = false, hasEntered_ = false;
};

}  // namespace game
