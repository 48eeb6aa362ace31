#pragma once

#include "engine/graphics/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "game/board/PieceSprites.h"

namespace game {

// What a piece looks like: the piece itself, and the marks that glow, blink or lie on it, which can be
// switched on independently. In a drop, the sprite moves to the piece's new cell.
class PuzzleSprite : public engine::Component {
public:
    static constexpr engine::Color MASK_COLOR{0.5f, 0.5f, 0.5f, 0.5f};
    static constexpr float PREVIEW_TIME = 0.2f, HINT_TIME = 0.5f, IDLE_TIME = 0.8f;  // seconds

    engine::Field<engine::SpriteRenderer> MainSprite{this, "piece"};

    // Gives the parts that look the same on every piece their pictures.
    void SetUp(const PieceSprites& sprites);

    void Set(engine::SpriteRef sprite, engine::SpriteRef idle);
    void Idle(engine::SpriteRef sprite);                      // the glow of a special piece; none: off
    void SetPreview(engine::SpriteRef sprite, bool enabled);  // the special piece that the path would create
    void Flash(bool isEnable);                                // the piece blinks
    void Active(bool isEnable);                               // marks a special piece that will go off
    void Mask(bool isEnable) { MainSprite->SetColor(isEnable ? MASK_COLOR : engine::Color::White()); }
    void Hint(bool isShow);                                     // marks a piece that the path would erase
    void FeverHint(bool isShow) { _fever->SetActive(isShow); }  // marks a piece to begin fever with
    void ShowBuff(bool isShow) { _buff->SetActive(isShow); }

    // The spot on the edge towards a neighbour, where a path leaves the cell.
    engine::Vec2 CornerPosition(int32_t direction) const;
    engine::SpriteRenderer& Corner(int32_t direction) const { return *_corner[direction]; }

private:
    engine::Field<engine::SpriteRenderer> _activeFlash{this, "ActiveFlash"}, _preview{this, "preview"},
        _previewMask{this, "previewMask"}, _hint{this, "hint"}, _idle{this, "idle"};
    engine::Field<engine::Object> _fever{this, "fever"}, _buff{this, "buff"};
    engine::Fields<engine::SpriteRenderer> _corner{this, "corner"};
    engine::Tween _pieceFlash, _activeAnimate, _hintAnimate, _idleAnimate;
};

}  // namespace game
