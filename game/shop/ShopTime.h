#pragma once

#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Text.h"
#include "framework/util/GameEvent.h"

namespace game {

// Shows how long something is still offered. When the time has run out, the parent object of the text is
// hidden.
class ShopTime : public engine::ListCell {
public:
    void SetEndTime(int64_t end);  // milliseconds since 1970-01-01 UTC

private:
    void UpdateTime();

    engine::Field<engine::Text> _Time{this, "_Time"};
    int64_t endTime = 0;
    engine::Timer update_;
};

}  // namespace game
