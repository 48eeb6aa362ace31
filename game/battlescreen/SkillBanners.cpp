/*
 * Shows a skill cut-in timed by an animator clip, and a run of member banners timed by a tween
 * sequence. For the cut-in, Awake links the clip's end to Complete, and Set fills the banner,
 * starts the clip and keeps the callback until Complete runs it.
 */
#include "game/battlescreen/SkillBanners.h"

#include "engine/motion/Animator.h"
#include "framework/shared/Constants.h"
#include "game/battlescreen/ZibuUiController.h"

using engine::Ease;
using engine::Tweens;

namespace game {

void ZibuSkillCutinEffect::Awake() {
    if (auto* animator = Get<engine::Animator>())
        animator->finished.Add([this](const std::string& state) {
            if (state == "SkillCutinAnimation") Complete();
        });
}

void ZibuSkillCutinEffect::Set(engine::SpriteRef sprChara, ZibuAttribute attr, engine::Vec2 spriteScale,
                               std::function<void()> onComplete) {
    GetObject().SetActive(true);
    const engine::Color color = Constants::ATTR_COLORS.at(attr);
    _topBanner->SetColor(color);
    _bottomBanner->SetColor(color);
    _skillCutinRect->place.SetScale(spriteScale);
    _character->SetSprite(std::move(sprChara));
    _onComplete = std::move(onComplete);

    // One pass makes 1 / 0.3, or about 3.3, shakes a second for 0.3 seconds, so a single shake.
    // The passes repeat back and forth without end, until Complete or the next Set kills the
    // tween.
    engine::Sequence shake(*this);
    for (const auto* letter : {&_rectZa, &_rectBa1, &_rectBa2, &_rectBa3, &_rectBar})
        shake.Join(
            Tweens::Shake(**letter, {0.1f, 0.1f}, SHAKE_TIME, {.perSecond = 1 / SHAKE_TIME, .loose = 0.03f}));
    shake.SetLoops(-1, engine::LoopType::BackAndForth);
    _mojiShake.Kill();
    _mojiShake = shake;
    if (auto* animator = Get<engine::Animator>()) animator->Play("SkillCutinAnimation");
}

void ZibuSkillCutinEffect::Complete() {
    _mojiShake.Kill();
    GetObject().SetActive(false);
    if (_onComplete) _onComplete();
}

void ZibuSpecialAtkController::SuperAttackAnime(const std::vector<int>& charas) {
    engine::Sequence banners(*this);
    for (int p = 0; p < static_cast<int>(charas.size()) && p < _superAttackBanner.Count(); ++p) {
        // The position p picks the banner and charas[p] the team slot: for {2, 0} the first banner
        // shows slot 2 and the second shows slot 0.
        engine::Image &banner = *_superAttackBanner[p], &chara = *_superAttackChara[p];
        chara.SetSprite(GetObject().GetAbove<ZibuUiController>()->GetPlayerSprite(charas[p]));
        // The banners are switched on together but stay transparent until their turn. A turn is
        // 0.35 seconds in, 0.35 waiting and 0.35 out, so three members take 3.15 seconds.
        banner.GetObject().SetActive(true);
        for (engine::Image* image : {&banner, &chara}) image->SetColor(engine::Color::White().WithAlpha(0));
        banners.Append(Tweens::Fade(banner, 1, ANIME_FADE).SetEase(Ease::InSine))
            .Join(Tweens::Fade(chara, 1, ANIME_FADE).SetEase(Ease::InSine))
            .AppendInterval(ANIME_FADE)
            .Append(Tweens::Fade(banner, 0, ANIME_FADE).SetEase(Ease::OutSine))
            .Join(Tweens::Fade(chara, 0, ANIME_FADE).SetEase(Ease::OutSine));
    }
    banners.OnComplete([this] { EnableAllBanner(false); });
}

void ZibuSpecialAtkController::EnableAllBanner(bool val) {
    for (const auto& banner : _superAttackBanner) banner->GetObject().SetActive(val);
}

}  // namespace game
