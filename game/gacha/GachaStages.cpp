/*
 * Plays the stages of a draw's presentation: the wait for a tap, the opening door and the single
 * results. Each Play first hands the draw to GachaFlowBase, then starts a routine that calls
 * onStartPlay, waits for the motion and ends with onPlayFin. The door's stage also reacts to
 * events inside its motion, using the flags that its Play worked out from the whole draw. The
 * result stages share one Play and differ in their routine.
 */
#include "game/gacha/GachaStages.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/FromText.h"
#include "game/gacha/DrawnView.h"
#include "game/sound/PostSound.h"

namespace game {

using engine::Routine;

// --- The door comes --------------------------------------------------------------------------------------

void GachaFlowStart::Play(GachaDraw draw, size_t resultIndex, std::function<void()> onFin) {
    GachaFlowBase::Play(std::move(draw), resultIndex, std::move(onFin));
    StartRoutine(play());
}

Routine GachaFlowStart::play() {
    constexpr const char* Guide = "Asset/Chara/Chara_12001/BustUp/figure";  // downloaded, unlike this layout
    OsvekGo->LoadParts(Guide);
    OsvekGo->Play("idle", true);
    Animation().Play("gacha_chara");
    PostSe("Play_ui_gacha_start");
    PostSe("Play_ui_gacha_spark_lp");
    // Until the tap the guide idles, and onStartPlay has not been called yet.
    co_await engine::Until(IsTapped);

    PostVoice("Play_SYS_0006");
    const auto kiss = OsvekGo->Play("kiss");
    if (kiss) kiss->SetSpeed(1.8f);
    SparkGo->Stop();
    onStartPlay();
    const float length = OsvekGo->Length("kiss");
    // The door moves when the kiss is half over: with a length of 2, at a time of 1. If the figure
    // gave no kiss to follow, the wait ends at once and the flow goes on.
    co_await engine::Until([kiss, length] { return !kiss || kiss->Time() >= length / 2; });

    // The spark's particles stopped right after the tap, but its sound lasts until the kiss lands.
    if (auto* sounds = SonqSoundManager::Instance()) sounds->Stop("Play_ui_gacha_spark_lp");
    PostSe("Play_ui_gacha_kiss");
    co_await PlayState("in");
    onPlayFin();
}

// --- The door opens --------------------------------------------------------------------------------------

void GachaFlowDoorOpen::Play(GachaDraw draw, size_t resultIndex, std::function<void()> onFin) {
    GachaFlowBase::Play(std::move(draw), resultIndex, std::move(onFin));
    // Looks for exactly this rarity, so the two flags are independent. The draw was moved into the
    // base, so it must be read from draw_ here.
    const auto has = [this](int32_t rarity) {
        return std::ranges::any_of(draw_.resultList, [&](const GachaResult& result) {
            return GachaUtility::GetRarity(draw_.gachaMst, result) == rarity;
        });
    };
    lv4 = has(4);
    lv5 = has(5);
    // Five stars are tested first, so a draw with both rarities gets the light and the sound of
    // five.
    Glory->SetColor(lv5   ? engine::Color::Bytes(0xff, 0x8a, 0xe8)
                    : lv4 ? engine::Color::Bytes(0xff, 0xd2, 0x4a)
                          : engine::Color::Bytes(0x8f, 0xd0, 0xff));
    PostSe(lv5 ? "Play_ui_gacha_ray_5" : lv4 ? "Play_ui_gacha_ray_4" : "Play_ui_gacha_ray_3");
    StartRoutine(play());
}

Routine GachaFlowDoorOpen::play() {
    onStartPlay();
    // Time counts as a fraction of the motion, so 1 is its end. The open door then stays for
    // another 1.2 seconds.
    co_await engine::Until([this] { return Animation().Time() >= 1; });
    co_await engine::Seconds(1.2f);
    onPlayFin();
}

void GachaFlowDoorOpen::onAnimationEventOccured(engine::Object& target, const AnimationEventData& data) {
    GachaFlowBase::onAnimationEventOccured(target, data);
    float rarity = 0, seconds = 0;
    if (data.Type != AnimationEventData::AnimEventType::JUMP || !engine::FromText(data.Param2, rarity) ||
        !engine::FromText(data.Param3, seconds))
        return;
    // Returning lets the part play. The part for four stars also plays if the draw has only a
    // five, as the way to the next part. A draw with fours but no five plays the first part and
    // jumps over the second.
    if (rarity == 4 && (lv4 || lv5)) return;
    if (rarity == 5 && lv5) return;
    engine::Object* at = data.GameObjectPath.empty() ? &target : target.Find(data.GameObjectPath);
    const auto* animator = at ? at->Get<engine::Animator>() : nullptr;
    if (!animator || animator->Length() <= 0) return;
    // The jump takes seconds, but StopParticles compares with a fraction: 6 seconds in a motion of
    // 8 give 0.75. The check above keeps the length from being zero.
    const float time = seconds / animator->Length();
    AnimationEventManager::JumpAnimation(*at, seconds);
    StartRoutine(StopParticles(time));
}

Routine GachaFlowDoorOpen::StopParticles(float time) {
    // Waits until the jump has taken effect before touching the particles. The last argument is
    // then true for the particles of a rarity that the draw didn't reach.
    co_await engine::Until([this, time] { return Animation().Time() >= time; });
    AnimationEventManager::StopParticle(*ParticleLv3, true, false);
    AnimationEventManager::StopParticle(*ParticleLv4, true, !lv4 && !lv5);
    AnimationEventManager::StopParticle(*ParticleLv5, true, !lv5);
    if (!lv4 && !lv5) AnimationEventManager::StopParticle(*SpeedLine, true, true);
}

// --- The results -----------------------------------------------------------------------------------------

void GachaFlowResultNormal::Play(GachaDraw draw, size_t resultIndex, std::function<void()> onFin) {
    GachaFlowBase::Play(std::move(draw), resultIndex, std::move(onFin));
    // An empty result is passed over: the stage reports its end without showing anything, so the
    // flow isn't held up.
    if (!Result().isCorrect()) return onPlayFin();
    GetObject().Get<DrawnView>()->Show(draw_.gachaMst, Result());
    // The routine is virtual, so the stages for four and five stars use this Play with their own
    // motion.
    StartRoutine(play());
}

Routine GachaFlowResultNormal::play() {
    const int32_t rarity = GachaUtility::GetRarity(draw_.gachaMst, Result());
    onStartPlay();
    if (rarity <= 2) {
        // Rarities 1 and 2 have their names built from the number: equipment with 2 stars plays
        // Gacha_new_normallv2_equip_anim. The names for 3 stars don't follow that pattern and are
        // written out below.
        co_await PlayState(
            engine::Format("Gacha_new_normallv{0}{1}_anim", rarity, IsEquipment() ? "_equip" : ""));
    } else {
        co_await PlayState(IsEquipment() ? "Gacha_new_normallv3_equip_anim" : "Gacha_new_normal_anim");
    }
    onPlayFin();
}

Routine GachaFlowResultLv4::play() {
    onStartPlay();
    co_await PlayState(IsEquipment() ? "Gacha_new_lv4_equip_anim" : "Gacha_new_lv4_anim");
    onPlayFin();
}

// The layout of this stage starts its animation by itself.
Routine GachaFlowResultLv5::play() {
    onStartPlay();
    // No state is started here, unlike in the other result stages; the routine only waits for the
    // running motion to reach its end.
    co_await engine::Until([this] { return Animation().Time() >= 1; });
    onPlayFin();
}

}  // namespace game
