/*
 * Holds what the stages of a presentation share: the draw, the end by a tap, and the voice that a
 * motion asks for. Init comes first and Play second; a tap counts only once onStartPlay has set
 * isPlaying. However a stage ends, onPlayFin reports it through the callback that Play received.
 */
#include "game/gacha/GachaFlowBase.h"

#include <algorithm>

#include "data/masterdata/CharaMstDataManager.h"
#include "engine/base/FromText.h"
#include "engine/system/Input.h"
#include "framework/shared/CommonFunc.h"

namespace game {

void GachaFlowBase::Init(GachaListView& list, GachaFlowController& flow) {
    gachaListView = &list;
    controller = &flow;
    isPlaying = false;
    CommonFunc::ApplySafeArea(GetObject().place);
}

void GachaFlowBase::Play(GachaDraw draw, size_t resultIndex, std::function<void()> onFin) {
    draw_ = std::move(draw);
    resultIndex_ = resultIndex;
    onFinCallback = std::move(onFin);
    // Stays false until onStartPlay, so a tap during the preparation doesn't end the stage.
    isPlaying = false;
}

void GachaFlowBase::OnEnable() {
    if (auto* events = AnimationEventManager::Instance())
        listener_ =
            events->callback.Add(*this, [this](engine::Object& target, const AnimationEventData& data) {
                onAnimationEventOccured(target, data);
            });
}

void GachaFlowBase::OnDisable() {
    // Ends the subscription of OnEnable, so a disabled stage gets no events.
    if (auto* events = AnimationEventManager::Instance()) events->callback.Remove(listener_);
}

bool GachaFlowBase::IsTapped() {
    return std::ranges::any_of(engine::Input::Touches(), [](const engine::Touch& touch) {
        return touch.phase == engine::TouchPhase::Ended;
    });
}

void GachaFlowBase::Update() {
    if (isPlaying && IsTapped()) onPlayFin();
}

void GachaFlowBase::onPlayFin() {
    isPlaying = false;
    if (auto* sounds = SonqSoundManager::Instance()) {
        sounds->Stop(SoundType::SE);
        sounds->Stop(SoundType::VOICE);
    }
    // The callback is emptied before it is called. A second onPlayFin, such as a tap and a skip
    // together, therefore reports nothing.
    if (const auto callback = std::exchange(onFinCallback, nullptr)) callback();
}

// Takes the name by value, because the routine still compares it in later frames. It also ends if
// the animator has moved to another state.
engine::Routine GachaFlowBase::PlayState(std::string state) {
    engine::Animator& animator = Animation();
    animator.Play(state);
    co_await engine::Until([&animator, state] { return animator.State() != state || animator.Time() >= 1; });
}

// Plays the voice of the hero who was drawn. If the event names a time, the motion jumps there when the voice
// has ended, unless it is further already.
void GachaFlowBase::onAnimationEventOccured(engine::Object&, const AnimationEventData& data) {
    // Events with a second parameter aren't handled here.
    if (data.Type != AnimationEventData::AnimEventType::VOICE || !data.Param2.empty()) return;
    const CharaMstData* chara = Result().Type == Msg::PackObjType_Character
                                    ? GachaUtility::GetCharaMstData(draw_.gachaMst, Result())
                                    : nullptr;
    if (!chara) return;
    if (auto* sounds = SonqSoundManager::Instance()) sounds->Stop(SoundType::VOICE);
    AnimationEventManager::Instance()->PlayVoice(chara->Id, SonqSoundManager::CharaVoiceType::GET);
    // If the text isn't a number, the voice plays without a jump.
    if (float seconds; engine::FromText(data.Param1, seconds)) StartRoutine(WaitVoicFin(seconds));
}

engine::Routine GachaFlowBase::WaitVoicFin(float seconds) {
    co_await engine::Until([] {
        const auto* sounds = SonqSoundManager::Instance();
        return !sounds || !sounds->IsPlaying(SoundType::VOICE);
    });
    const engine::Animator& animator = Animation();
    // Time is a share of the length: at 0.5 of 4 seconds the motion is at 2, so it jumps to 3 but
    // not back to 1.5.
    if (seconds > animator.Length() * animator.Time())
        AnimationEventManager::JumpAnimation(GetObject(), seconds);
}

}  // namespace game
