#pragma once

#include "engine/controls/Button.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Text.h"

namespace game {

// A banner for VIP passes above the gems. It shows the price of a pass, or how long the player's own pass
// still lasts, and opens the list of passes.
class GemRecommendBannerView : public engine::ListCell {
public:
    void Refresh();
    void Awake() override;

private:
    engine::Field<engine::Button> _btnMore{this, "_btnMore"};
    engine::Field<engine::Text> _textStatus{this, "_textStatus"}, _textTime{this, "_textTime"},
        _textPrice{this, "_textPrice"};
};

}  // namespace game
