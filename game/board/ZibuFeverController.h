#pragma once

#include <array>
#include <vector>

#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Routine.h"
#include "game/board/BoardEffects.h"
#include "game/board/BoardTap.h"
#include "game/board/FeverBattle.h"
#include "game/board/ZibuFeverCountDown.h"
#include "game/board/ZibuPuzzleController.h"

namespace game {

// Fever: for some seconds the player links and taps as fast as he can, and no enemy attacks. Then all erased
// pieces become one attack of the whole team, whose damage is shared out evenly among the enemies.
//
// This component belongs on the same object as ZibuManager. Its layout is battle/Fever.
class ZibuFeverController : public engine::Component {
public:
    enum class FeverState : int32_t {
        FeverEnter = 0,     // counting down
        FeverInPlay = 1,    // the player plays, and the time runs
        FeverTimeOver = 2,  // the running erase is finished, then the team attacks
        FeverNone = 3,
    };
    FeverState State() const { return _feverState; }

    // Does nothing while a fever is running. FeverBattle::BackFromFeverCombat is called at its end.
    void EnterFever();

    void Awake() override;
    void Update() override;

private:
    static constexpr float BANNER_MOVE_TIME = 0.2f, BANNER_STAY_TIME = 0.5f;

    void OnFeverTouchDown(Int2 cell);
    void OnFeverTouchUp(Int2 cell);
    void ShowReturnedPieces();

    engine::Routine PlayFever();
    engine::Routine BeginFeverMatch();
    engine::Routine PieceErase(bool isCreateSpecial);

    // FeverAttack.cpp
    engine::Routine BeginFeverAttack();
    void PrepareCharacterBanners();
    engine::Sequence ShowBanner();

    engine::Field<ZibuFeverCountDown> _feverCountDown{this, "_feverCountDown"};
    // The team's banners, the first member's first.
    engine::Fields<engine::Object> _feverBannerChild{this, "_feverBannerChild"},
        _feverBannerRect{this, "_feverBannerRect"};
    engine::Fields<engine::Image> _feverBanners{this, "_feverBanners"}, _feverCharas{this, "_feverCharas"};

    ZibuManager* _puzzleManager = nullptr;
    ZibuPuzzleController* _puzzleController = nullptr;
    BoardEffects* _effectController = nullptr;
    FeverBattle* _panelController = nullptr;

    FeverState _feverState = FeverState::FeverNone;
    float _feverPlayTimer = 0;  // seconds left
    bool _isPuzzlePlaying = false, _isAcceptInput = false;
    BoardTap _tap;
    std::array<std::vector<ZibuAttribute>, Constants::PUZZLE_WIDTH> _collectAttackAttribute;  // by column
};

}  // namespace game
