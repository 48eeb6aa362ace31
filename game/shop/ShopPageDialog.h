#pragma once

#include "engine/controls/Button.h"
#include "framework/dialog/DialogBehaviour.h"
#include "game/shop/GemPossessionBtn.h"

namespace game {

class ShopTopView;

// A dialog of the shop that fills the safe part of the screen.
class ShopPageDialog : public DialogBehaviour {
public:
    engine::Ref<ShopTopView> shopTopView;  // the shop that has opened this dialog

    void OnGemAddBtnClicked();  // shows the page that sells gems; called by name
    void Init() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    engine::Field<engine::Button> _btnClose{this, "_btnClose"};
    engine::Field<GemPossessionBtn> _gems{this, "_gems", engine::Optional};
    engine::Vec2 _defPageAnchorMin, _defPageAnchorMax;
};

}  // namespace game
