/*
 * Prepares the team's cards and plays the opening of the battle. SetupCombatPlayers fills the
 * cards while they are fully transparent, and PlayerShowUp later fades them in, so the setup has
 * to come first. BeginPuzzle lifts the cover, and the hexagon flash runs on a sequence of its own
 * that reports to no caller.
 */
#include "game/battlescreen/ZibuUiController.h"

#include "game/assets/AssetManager.h"
#include "game/battlescreen/AttributeSprites.h"
#include "game/battlescreen/BattleButtons.h"
#include "game/battlescreen/ItemTargets.h"
#include "game/battlescreen/ZibuCutinSkeleton.h"

using engine::Tweens;

// The battle opens: the cover fades, and the team's cards appear.
namespace game {

void ZibuUiController::SetupCombatPlayers() {
    std::array<int32_t, Slots> cutins{};
    for (int i = 0; i < Slots; ++i) {
        const ZibuCombatUnit& unit = PlayerUnit(i);
        PlayerCard& card = Card(i);
        const bool isOk = unit.IsOk();
        card.GetObject().SetActive(true);
        card._playerRectGroup->SetAlpha(0);
        card._playerCardEmpty->SetActive(!isOk);
        for (engine::Object* part : {&card._playerCardBg->GetObject(), &card._playerOrbFrame->GetObject(),
                                     card._playerGaugeBg.Get(), card._playerCardShadow.Get()})
            part->SetActive(isOk);
        if (isOk) {
            card._playerCardBg->SetSprite(AttributeCard(unit.Attribute));
            card._playerCards->SetSprite(AssetManager::Instance()->LoadCharacterIcon(unit.MasterId));
            card._playerAttrOrb->SetSprite(AttributeOrb(unit.Attribute));
            card._playerOrbFrame->SetSprite(AttributeOrbFrame(unit.Attribute));
            // An empty slot leaves its entry at 0. The full picture is kept by master id and
            // loaded only if the entry is still empty, so two slots with the same character load
            // it once.
            cutins[i] = unit.MasterId;
            if (engine::SpriteRef& picture = _heroSprites[unit.MasterId]; !picture)
                picture = AssetManager::Instance()->LoadCharacterFullImage(unit.MasterId);
        }
        card.SetSkillBar(0);
        // The check avoids a ratio for a unit without a maximum, such as an empty slot may have.
        card.SetHp(unit.MaxHp() > 0 ? unit.HpRatio() : 0);
        card.ShowHpNum(unit.CurrHp);
    }
    Get<ItemTargets>()->SetupItems();
    Get<BattleButtons>()->PlaceTeamButtons();
    GetObject().GetBelow<ZibuCutinSkeleton>()->Preload(cutins);
    UpdatePlayersBuffIcon();
}

void ZibuUiController::BeginPuzzle(Action done) {
    engine::Image& cover = *_initialFade->GetBelow<engine::Image>();
    Tweens::Fade(cover, 0, 2).SetEase(engine::Ease::OutSine).OnComplete([this, done] {
        _initialFade->SetActive(false);
        done();
    });
}

void ZibuUiController::PlayerShowUp(Action done) {
    constexpr float FadeTime = 0.5f;
    engine::Sequence cards(*this);
    for (int i = 0; i < Slots; ++i) {
        PlayerCard& card = Card(i);
        if (PlayerUnit(i).IsOk()) {
            card._playerEffectPanel->GetObject().SetActive(true);
            card._playerEffectPanel->Play("Default");
        }
        // Cards of empty slots fade in as well, so that their empty frames appear; only filled
        // slots play the panel's effect. The callback holds the card by reference, so the card
        // must outlive the fade.
        cards.Insert(0, Tweens::Fade(*card._playerRectGroup, 1, FadeTime).OnComplete([&card] {
            card._playerEffectPanel->GetObject().SetActive(false);
        }));
    }
    cards.OnComplete(std::move(done));
}

// Three hexagons grow from the board beyond the screen, one after another.
void ZibuUiController::BeginInitialHexagonFlash() {
    engine::Sequence flash(*this);
    for (int i = 0; i < _initialHexagon.Count(); ++i) {
        _initialHexagon[i]->SetActive(true);
        _initialHexagon[i]->place.SetScale(0);
        // The starts are 0.3 seconds apart and a growth takes 0.35, so neighbours overlap by 0.05
        // seconds. Three hexagons start at 0, 0.3 and 0.6 and are done at 0.95.
        flash.Insert(0.3f * static_cast<float>(i), Tweens::Scale(*_initialHexagon[i], 20, 0.35f));
    }
    flash.OnComplete([this] {
        for (const auto& hexagon : _initialHexagon) hexagon->SetActive(false);
    });
}

}  // namespace game
