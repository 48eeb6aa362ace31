/*
 * Chooses the sky and ground for the kind of battle, loads them and plays the ground's animations
 * as the battle goes on. Awake creates the ground and freezes its first animation, which
 * MoveBackgroundInit then lets run. The later animations are started by wave number or for a
 * certain area. Without a ground or animator the movements are skipped, but callbacks are still
 * called, so the battle never waits for a missing picture.
 */
#include "game/battlescreen/BattleGround.h"

#include "engine/base/Format.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/ParameterManager.h"
#include "framework/util/AppLog.h"
#include "game/assets/AssetManager.h"
#include "game/battlescreen/ZibuUiController.h"

using engine::Format;
using engine::Material;

namespace game {
namespace {

struct Place {
    std::string sky, ground;
};

// PvP and titan battles have fixed folders, of which only the titan sky depends on the time of
// day. Quests use a folder numbered with four digits, so that area 3 becomes 0003 if GetAreaId
// returns 3.
Place PlaceOf(const PuzzleParameter& battle, bool isDay) {
    const char* time = isDay ? "Day" : "Night";
    if (battle.IsPvp()) return {"Asset/PuzzleBg/Pvp/bs_bg_sky", "Asset/PuzzleBg/Pvp/PuzzleBgArea"};
    if (battle.IsTitan())
        return {Format("Asset/PuzzleBg/Titan/{0}/bs_bg_sky", time), "Asset/PuzzleBg/Titan/PuzzleBgArea"};
    // The tutorial begins in a place of its own.
    const bool isQuest = battle.IsNormal() || battle.AreaId == 1;
    // A battle that is neither PvP, titan nor normal still uses the quest folders when its area is
    // 1; in other areas it gets 0000/Day, whatever the time.
    const std::string folder =
        isQuest ? Format("Asset/PuzzleBg/{0:0000}/{1}/", CommonFunc::GetAreaId(battle.AreaId), time)
                : "Asset/PuzzleBg/0000/Day/";
    return {folder + "bs_bg_sky", folder + "PuzzleBgArea"};
}

// Loads a picture or layout, or that of the first area when the file is missing.
template <class T>
std::shared_ptr<const T> LoadPart(const std::string& path, const char* otherwise) {
    return engine::Assets::Load<T>(engine::Assets::Has<T>(path) ? path : otherwise);
}

}  // namespace

void BattleGround::Awake() {
    const Place place = PlaceOf(ParameterManager::Instance()->EnterPuzzleParameter, ZibuUiController::IsDay);
    _puzzleBgSky->SetSprite(LoadPart<engine::Sprite>(place.sky, "Asset/PuzzleBg/0001/Day/bs_bg_sky"));
    const auto ground = LoadPart<engine::Layout>(place.ground, "Asset/PuzzleBg/0001/Day/PuzzleBgArea");
    _movableGroundObject = ground ? ground->Instantiate(_movableParent.Get()) : nullptr;
    if (!_movableGroundObject) return;
    animator_ = _movableGroundObject->Get<engine::Animator>();
    if (!animator_) return;
    animator_->Play("BG_Init");
    // Speed 0 holds the animation at its start until MoveBackgroundInit sets the speed to 1.
    animator_->SetSpeed(0);
}

void BattleGround::MoveBackgroundInit(Action done) {
    if (!animator_) return done();
    animator_->SetSpeed(1);
    StartRoutine([this, done]() -> engine::Routine {
        // Time reaches 1 at the end of the animation. The wait also ends when the animator is
        // gone, so that done is still called.
        co_await engine::Until([this] { return !animator_ || animator_->Time() >= 1; });
        done();
    });
}

void BattleGround::MoveForward(int32_t currWave, int32_t waveCount) {
    if (!animator_) return;
    if (currWave == 0) animator_->Play("BG_1_Anim");
    // Battles of up to three waves play the second move when wave 1 is left, longer ones when wave
    // 2 is left. Waves count from 0, so with three waves this leads to the last one.
    if (currWave == (waveCount <= 3 ? 1 : 2)) animator_->Play("BG_2_Anim");
}

void BattleGround::PlayExtraBackgroundAnim(Action done) {
    if (!animator_ || ParameterManager::Instance()->EnterPuzzleParameter.AreaId != CollapsingArea)
        return done();
    AppLog::AddLog(AppLogType::Debug, "IsArea3");
    animator_->Play("BG0001_3_Anim_collapse");
    StartRoutine([this, done]() -> engine::Routine {
        co_await engine::NextFrame();
        AppLog::AddLog(AppLogType::Debug, "play");
        co_await engine::Until([this] { return !animator_ || animator_->Time() >= 1; });
        done();
    });
}

void BattleGround::SetLook(Material::Look look) {
    if (!_movableGroundObject) return;
    // Only direct children with an image change; deeper objects and the sky keep their look.
    for (int i = 0; i < _movableGroundObject->ChildCount(); ++i)
        if (auto* image = _movableGroundObject->Child(i).Get<engine::Image>())
            image->SetMaterial({.look = look});
}

// Four changes of 0.2 seconds each take 0.8 seconds, then the last callback inverts the ground for
// good. The sequence is bound to this component.
void BattleGround::BackgroundInvertFlash() {
    engine::Sequence flash(*this);
    for (const auto look : {Material::Look::Inverted, Material::Look::Normal, Material::Look::Inverted,
                            Material::Look::Normal}) {
        flash.AppendCallback([this, look] { SetLook(look); }).AppendInterval(0.2f);
    }
    flash.AppendCallback([this] { SetLook(Material::Look::Inverted); });
}

}  // namespace game
