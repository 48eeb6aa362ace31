#pragma once

#include "engine/controls/Button.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Text.h"

namespace game {

// The VIP pass above the gems: its price, or how long the player's own still lasts. Leads to the passes.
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
