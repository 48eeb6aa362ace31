#pragma once

#include <functional>

#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "game/gacha/GachaUtility.h"

namespace game {

class GachaListView;

// The buttons below the results of a draw (gacha/NextDraw): draw again, or return to the list. In a redraw
// gacha: redraw, or keep the result.
class NextDraw : public engine::Component {
public:
    // OnLeave: another draw begins, so the screen has to close. OnReturn: the player returns to the list.
    std::function<void()> OnLeave, OnReturn;

    // The event is 0 when its offer has ended.
    void Set(GachaListView& list, int32_t gachaEventID, const GachaMstData* gacha, int32_t count);
    void Awake() override;

private:
    // The currency for another draw like this.
    GachaCostType GetGachaCostType(int32_t count) const;
    int32_t EventOfResult() const;
    void ShowCosts() const;  // the prices on the buttons, and how much the player has
    void ShowPrice(std::string_view button, int32_t count) const;
    void ShowOwned(int32_t count) const;  // how much the player has of what that many draws cost
    void OnGacha(int32_t count);
    void OnKeep();
    void OnRedraw();

    // After ten draws some screens offer ten more, and others a single one, too.
    engine::Setting<bool> _offersBoth{this, "_offersBoth", false};
    engine::Field<engine::Object> Btn1Go{this, "Btn1Go"}, Btn10Go{this, "Btn10Go"},
        BtnBothGo{this, "BtnBothGo"}, BtnRedraw{this, "BtnRedraw"};
    engine::Field<engine::Button> BtnReturn{this, "BtnReturn"};
    engine::Ref<GachaListView> gachaListView;
    int32_t gachaEventID = 0;
    const GachaMstData* gachaMst = nullptr;
    engine::Object* offer_ = nullptr;  // the visible buttons for another draw; nullptr when none is offered
};

}  // namespace game
