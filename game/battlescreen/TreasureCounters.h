#pragma once

#include "engine/graphics/Text.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"

namespace game {

// The counters of treasure. The treasure of a fallen enemy flies up to its counter, and is added when the
// move is over.
class TreasureCounters : public engine::Component {
public:
    void FlyTreasure(engine::Vec2 from, bool isBox);
    void CountCollectTreasure(int32_t& addBox, int32_t& addResource);  // adds both, and sets them to 0

    void Awake() override;

private:
    struct Counter {
        int32_t collected = 0;
        engine::Tween count;
    };
    void Count(Counter& counter, engine::Text& text, int32_t& add);

    engine::Field<engine::Object> _resourceObj{this, "_resourceObj"}, _rewardObj{this, "_rewardObj"};
    engine::Field<engine::Object> _resourceRect{this, "_resourceRect"}, _boxRect{this, "_boxRect"};
    engine::Field<engine::Text> _resourceNum{this, "_resourceNum"}, _boxNum{this, "_boxNum"};
    engine::Field<engine::Object> _treasureParent{this, "_treasureParent"};  // the parent of flying treasure
    Counter _collectedBox, _collectedResource;
};

}  // namespace game
