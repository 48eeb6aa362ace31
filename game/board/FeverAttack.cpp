/*
 * Runs the end of fever as one routine: banners, damage, numbers, falling enemies, then back to
 * the battle. The damage is summed up first and applied afterwards, before any number is shown, so
 * the numbers only display what has already happened. PrepareCharacterBanners has to run before
 * BeginFeverAttack, because ShowBanner animates only the banners that it has switched on. The
 * panel stays locked from before the banners until the enemies have fallen.
 */
#include "game/board/ZibuFeverController.h"

#include "engine/graphics/Camera.h"
#include "game/assets/AssetManager.h"
#include "game/sound/PostSound.h"
#include "game/sound/SonqSoundManager.h"

using engine::Ease;
using engine::Routine;
using engine::Seconds;
using engine::Sequence;
using engine::Signal;
using engine::Tweens;
using engine::Vec2;

// The team's attack at the end of fever.
namespace game {

Routine ZibuFeverController::BeginFeverAttack() {
    FeverBattle& battle = *_panelController;
    co_await Seconds(0.3f);
    battle.EnableLockPanelImage(true);
    co_await ShowBanner();
    PostSe("Play_FxFeverTeamAttacking01");
    const Vec2 middle = engine::Camera::Main()->GetObject().place.WorldPosition();
    if (_effectController)
        _effectController->BeginEffect("Fever/FxFeverTeamAttacking01", middle + Vec2{0, 25});

    // The total damage of all collected pieces is dealt in equal parts: one for each hit and enemy.
    battle.SetFeverAttack();
    // Collected once, before any damage, so the number of shares stays the same even if an enemy
    // dies during the hits.
    std::vector<int32_t> enemies;
    for (int32_t enemy = 0; enemy < Constants::MAX_ENEMY_IN_PUZZLE; ++enemy)
        if (battle.IsEnemyOk(enemy)) enemies.push_back(enemy);
    float total = 0;
    std::vector<ZibuAttribute> hits;
    for (const auto& column : _collectAttackAttribute)
        for (const ZibuAttribute attribute : column) {
            if (attribute == ZibuAttribute::Empty) continue;
            // Without a target the piece deals 0 and, like a miss, is left out of `hits`. It thus
            // adds neither damage nor a share.
            const int32_t target = battle.FindFeverTarget();
            const float damage = target < 0 ? 0 : battle.FeverPieceDamage(target);
            if (damage <= 0) continue;
            total += damage;
            hits.push_back(attribute);
        }
    std::array<bool, Constants::MAX_ENEMY_IN_PUZZLE> killed{};
    // Hits of 100, 120 and 80 on two enemies make 300 in 6 parts of 50: each enemy loses 150. If
    // either list is empty, the division is never reached.
    for (size_t i = 0; i < hits.size(); ++i)
        for (const int32_t enemy : enemies)
            if (battle.ApplyFeverPieceDamage(enemy, total / (enemies.size() * hits.size())))
                killed[enemy] = true;

    battle.DisableFeverEnemyBg();
    Sequence numbers(*this);
    numbers.AppendInterval(0.8f);
    // The count of numbers is fixed and doesn't depend on the hits. Each shows an equal part, so
    // those over one enemy add up to its share of the total. All take the attribute of the last
    // hit.
    for (int32_t i = 0; i < Constants::FEVER_ATK_NUM && !hits.empty() && !enemies.empty(); ++i) {
        numbers.AppendInterval(0.2f);
        numbers.AppendCallback([&battle, enemies, attribute = hits.back(),
                                damage = total / (enemies.size() * Constants::FEVER_ATK_NUM)] {
            for (const int32_t enemy : enemies) {
                battle.ShowFeverDamage(enemy, damage, attribute);
                if (auto* sound = SonqSoundManager::Instance()) sound->PlayEnemyHitSE();
            }
        });
    }
    co_await numbers;

    // The wait also ends when nobody was killed, as onFlyPieceFin calls back in any case.
    Signal fallen;
    battle.onFlyPieceFin(killed, [fallen] { fallen.Raise(); });
    co_await fallen;
    battle.SyncSkillGauge();
    co_await Seconds(0.15f);
    battle.EnableLockPanelImage(false);
    battle.EnableLockCharaImage(false);
    // Comes last, after the gauge and both locks are settled, because the battle may go on or end
    // from here.
    battle.BackFromFeverCombat();
}

// --- The banners: one for each hero, in turn from above and from below -----------------------------------

namespace {

float RestHeight(int index) { return index % 2 == 0 ? 102 : 0; }

std::string BannerOf(ZibuAttribute attribute) {
    constexpr std::string_view Colors = "RBGYP";  // as in ATTRIBUTE_POOL
    // Attribute 1 gives R and 5 gives P. Anything higher is cut to P, and so is 0, since the
    // unsigned subtraction wraps to a huge index.
    const auto index = static_cast<size_t>(attribute) - 1;
    return std::string("Battle/fever_") + Colors[std::min(index, Colors.size() - 1)];
}

}  // namespace

void ZibuFeverController::PrepareCharacterBanners() {
    const auto heroes = _panelController->FeverHeroes();
    for (int i = 0; i < _feverBannerChild.Count(); ++i) {
        // Banners without a hero are switched off, and heroes beyond the number of banners are
        // left out.
        const bool isShown = i < static_cast<int>(heroes.size());
        _feverBannerChild[i]->SetActive(isShown);
        if (!isShown) continue;
        _feverBanners[i]->LoadSprite(BannerOf(heroes[i].Attribute));
        _feverBannerRect[i]->SetActive(false);  // until the banner comes in
        const auto picture = AssetManager::Instance()->LoadCharacterFullImage(heroes[i].MasterId);
        _feverCharas[i]->SetSprite(picture);
        // The pivot comes from the picture, so without one the old pivot stays.
        if (picture) _feverCharas[i]->GetObject().place.SetPivot(picture->pivot);
    }
}

Sequence ZibuFeverController::ShowBanner() {
    constexpr float Outside = 1600;
    Sequence all(*this);
    for (int i = 0; i < _feverBannerChild.Count(); ++i) {
        if (!_feverBannerChild[i]->IsActiveSelf()) continue;
        engine::Object& banner = *_feverBannerRect[i];
        // Even banners enter from above and odd ones from below. Each leaves on the side opposite
        // to its entry, at -from.
        const float from = i % 2 == 0 ? Outside : -Outside;
        banner.SetActive(true);
        banner.place.SetPosition({0, from});
        Sequence steps(*this);
        steps.Append(Tweens::MoveY(banner, RestHeight(i), BANNER_MOVE_TIME).SetEase(Ease::Linear));
        steps.AppendInterval(BANNER_STAY_TIME);
        steps.Append(Tweens::MoveY(banner, -from, BANNER_MOVE_TIME).SetEase(Ease::Linear));
        steps.AppendCallback([&banner] { banner.SetActive(false); });
        // Inserted at 0, the banners all move at the same time instead of one after another.
        all.Insert(0, steps);
    }
    // Appended behind the banners, so the parents are switched off only when all have left the
    // screen.
    all.AppendCallback([this] {
        for (const auto& banner : _feverBannerChild) banner->SetActive(false);
    });
    return all;
}

}  // namespace game
