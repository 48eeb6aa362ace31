/*
 * Flies copies of the counter pictures from a given point to the counters, and counts the numbers
 * up. The flight does not change the totals; they grow only in CountCollectTreasure. Titan and
 * arena battles hide both counters.
 */
#include "game/battlescreen/TreasureCounters.h"

#include "engine/assets/Layout.h"
#include "framework/shared/ParameterManager.h"
#include "game/sound/PostSound.h"

using engine::Tweens;
using engine::Vec2;

namespace game {

void TreasureCounters::Awake() {
    const PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    const bool hasTreasure = !battle.IsTitan() && !battle.IsPvp();
    _resourceObj->SetActive(hasTreasure);
    _rewardObj->SetActive(hasTreasure);
}

void TreasureCounters::FlyTreasure(Vec2 from, bool isBox) {
    PostSe("Play_item_pickup_common");
    engine::Object& counter = isBox ? *_boxRect : *_resourceRect;
    engine::Object* treasure = engine::Layout::Clone(counter, _treasureParent.Get());
    if (!treasure) return;
    treasure->place.SetWorldPosition(from);
    // The path first goes to a point 5 right and 12 up from the start and then on to the counter.
    Tweens::MoveAlong(*treasure, {from + Vec2{5, 12}, counter.place.WorldPosition()}, 0.6f)
        .SetEase(engine::Ease::InSine)
        .OnComplete([treasure = engine::Ref<engine::Object>(treasure)] { treasure->Destroy(); });
}

void TreasureCounters::CountCollectTreasure(int32_t& addBox, int32_t& addResource) {
    Count(_collectedBox, *_boxNum, addBox);
    Count(_collectedResource, *_resourceNum, addResource);
}

void TreasureCounters::Count(Counter& counter, engine::Text& text, int32_t& add) {
    if (add <= 0) return;
    // A count still running is finished first, so that two tweens do not write to the same text.
    // With 7 collected and 3 to add, the text then runs from 7 to 10 and the caller's 3 becomes 0,
    // so a repeated call adds nothing.
    counter.count.Complete();
    const int32_t before = counter.collected;
    counter.collected += std::exchange(add, 0);
    counter.count = Tweens::Number(text, before, counter.collected, 0.5f,
                                   [&text](int count) { text.SetText(std::to_string(count)); });
}

}  // namespace game
