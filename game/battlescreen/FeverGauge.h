/*
 * Declares a gauge whose state is one flag, _feverActive, beside two tweens for the bar's fill and
 * the frame's pulse.
 */
#pragma once

#include <functional>

#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"

namespace game {

// The gauge that fills until fever is ready. A full gauge stays full until ResetFeverUi.
class FeverGauge : public engine::Component {
public:
    using Action = std::function<void()>;
    static constexpr float FILL_TIME = 0.1f;

    // perct runs from 0 to 1, and larger values count as 1. onComplete must be callable: it runs
    // after the fill, or at once if the update is ignored.
    void UpdateFeverPercentage(float perct, Action onComplete);
    void ResetFeverUi();
    void PlayFeverStartEffect();
    void EnableFeverEnemyBg(bool on) { _feverEnemyBg->SetActive(on); }

    engine::Object& Symbol() const { return *_feverButtonSymbol; }

private:
    void ShowFull(bool isFull);
    void ShowLabel(bool isOn);

    engine::Field<engine::Object> _feverButtonSymbol{this, "_feverButtonSymbol"};
    engine::Field<engine::Object> _panelCenter{this, "_panelCenter"};    // the board's middle
    engine::Field<engine::Object> _feverEnemyBg{this, "_feverEnemyBg"};  // behind the enemies
    engine::Field<engine::Image> _feverBar{this, "_feverBar"}, _feverFrame{this, "_feverFrame"};
    engine::Field<engine::Image> _feverText{this, "_feverText"};
    engine::Field<engine::Text> _feverPercent{this, "_feverPercent"};
    // _feverIdle is paused and resumed rather than rebuilt; fill_ is replaced by each update that
    // isn't ignored.
    engine::Tween _feverIdle, fill_;
    bool _feverActive = false;
};

}  // namespace game
