#pragma once

#include <cstdint>

#include "game/battle/BoardView.h"
#include "game/board/BoardTap.h"
#include "game/board/FeverBattle.h"

namespace game {

class ZibuFeverController;
class ZibuInput;
class ZibuManager;

// What BoardTouch calls in the battle. ZibuPanelController implements it.
class TouchHost {
public:
    virtual ~TouchHost() = default;

    virtual bool IsAcceptInput() const = 0;  // it is the player's move
    virtual bool IsTutorial() const = 0;
    virtual int32_t Turn() const = 0;
    virtual void TapBeginMatch() = 0;  // the player has made his move
};

// The player's touches on the board, which link pieces to a path or tap a special piece. Auto-play and fever
// link their paths here, too. In a tutorial only the path of its script can be linked.
class BoardTouch {
public:
    using Down = FeverBattle::TouchDown;
    using Up = FeverBattle::TouchUp;

    void Use(const engine::Component& battle);  // finds the board's components beside `battle`

    void Listen(bool on);  // false: all touches are ignored
    void SetListeners(Down down, Up up);
    void ListenForPaths();  // the player's touches link pieces again

    bool Link(Int2 cell, bool isMask);  // true when the path has changed; a mask greys what can't be linked
    void HideLine();
    void Match(bool isFever);  // the path is complete
    void CancelPath();         // special pieces on the path go back to their cells
    // Leaves only the cells of the tutorial's path bright. False when there is none.
    bool MaskTutorialPiece();

private:
    void OnDown(Int2 cell);
    void OnUp(Int2 cell);
    bool IsTutorialPath() const;

    TouchHost* host_ = nullptr;
    ZibuManager* pieces_ = nullptr;
    BoardView board_;
    ZibuInput* input_ = nullptr;
    const ZibuFeverController* fever_ = nullptr;

    Down onDown_;
    Up onUp_;
    BoardTap tap_;
    bool isShort_ = false, isTap_ = false;  // what tap_ returned for the present touch
};

}  // namespace game
