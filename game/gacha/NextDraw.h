#pragma once

#include <functional>

#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "game/gacha/GachaUtility.h"

namespace game {

class GachaListView;

// How it goes on after a draw (gacha/NextDraw): the same once more, or back to the list. Where the result can
// be drawn anew, the player does that or keeps it.
class NextDraw : public engine::Component {
public:
    // OnLeave: another draw begins, so the screen has to close. OnReturn: the player wants back to the list.
    std::function<void()> OnLeave, OnReturn;

    // The event is 0 when its offer has ended.
    void Set(GachaListView& list, int32_t gachaEventID, const GachaMstData* gacha, int32_t count);
    void Awake() override;

private:
    // What pays for the same draw once more.
    GachaCostType GetGachaCostType(int32_t count) const;
    int32_t EventOfResult() const;
    void ShowCosts() const;  // and what the player has for them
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
    engine::Object* offer_ = nullptr;  // the buttons for one more draw; none when there is nothing to pay
};

}  // namespace game
