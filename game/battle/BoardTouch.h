#pragma once

#include <cstdint>

#include "game/battle/BoardPicture.h"
#include "game/board/BoardTap.h"
#include "game/board/FeverBattle.h"

namespace game {

class ZibuFeverController;
class ZibuInput;
class ZibuManager;

// What the finger on the board asks of the battle. The battle's controller answers.
class TouchHost {
public:
    virtual ~TouchHost() = default;

    virtual bool IsAcceptInput() const = 0;  // the player has his move
    virtual bool IsTutorial() const = 0;
    virtual int32_t Turn() const = 0;
    virtual void TapBeginMatch() = 0;  // he has made it
};

// The finger on the board: it links pieces to a path, or taps a special one. Auto-play and fever draw their
// paths here, too. In a tutorial only the path of its script can be linked.
class BoardTouch {
public:
    using Down = FeverBattle::TouchDown;
    using Up = FeverBattle::TouchUp;

    void Use(const engine::Component& battle);  // its neighbours are the board

    void Listen(bool on);  // off: nobody gets any touch
    void GiveTo(Down down, Up up);
    void GiveToPlayer();  // he links

    bool Link(Int2 cell, bool isMask);  // true when the path has changed; a mask greys what can't be linked
    void HideLine();
    void Match(bool isFever);  // the path is complete
    void DropPath();           // takes it from under the finger, and puts back what it has carried
    // Leaves only the cells of the tutorial's path bright. False when there is none.
    bool MaskTutorialPiece();

private:
    void OnDown(Int2 cell);
    void OnUp(Int2 cell);
    bool IsTutorialPath() const;

    TouchHost* host_ = nullptr;
    ZibuManager* pieces_ = nullptr;
    BoardPicture board_;
    ZibuInput* input_ = nullptr;
    const ZibuFeverController* fever_ = nullptr;

    Down onDown_;
    Up onUp_;
    BoardTap tap_;
    bool isShort_ = false, isTap_ = false;  // what it says of the present touch
};

}  // namespace game
