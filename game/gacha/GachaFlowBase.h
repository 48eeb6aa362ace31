#pragma once

#include <functional>

#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "game/gacha/AnimationEvents.h"
#include "game/gacha/GachaUtility.h"

namespace game {

class GachaFlowController;
class GachaListView;

// The draw that a presentation shows.
struct GachaDraw {
    int32_t gachaEventID = 0;  // 0: its offer has ended
    const GachaMstData* gachaMst = nullptr;
    GachaResults resultList;  // ten entries; unused ones at its end are empty
};

// A stage of the presentation of a draw, with a layout of its own. A tap ends the stage, but not before
// onStartPlay.
class GachaFlowBase : public engine::Component {
public:
    virtual void Init(GachaListView& gachaListView, GachaFlowController& controller);
    // Shows the result of that index, and then calls `onFin`.
    virtual void Play(GachaDraw draw, size_t resultIndex, std::function<void()> onFin);
    // Called for the events of all motions in the scene, also of those outside this stage.
    virtual void onAnimationEventOccured(engine::Object& target, const AnimationEventData& animEventData);
    virtual void onStartPlay() { isPlaying = true; }
    virtual void onPlayFin();

    void Update() override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    GachaResult Result() const {
        return resultIndex_ < draw_.resultList.size() ? draw_.resultList[resultIndex_] : GachaResult{};
    }
    engine::Animator& Animation() const { return *GetObject().Get<engine::Animator>(); }
    // Plays that state of the animator once, and ends when the state has ended.
    engine::Routine PlayState(std::string state);
    static bool IsTapped();  // a finger was lifted in this frame

    GachaDraw draw_;
    size_t resultIndex_ = 0;
    GachaListView* gachaListView = nullptr;
    GachaFlowController* controller = nullptr;
    bool isPlaying = false;

private:
    engine::Routine WaitVoicFin(float seconds);

    std::function<void()> onFinCallback;
    engine::Event<engine::Object&, const AnimationEventData&>::Id listener_ = 0;
};

}  // namespace game
