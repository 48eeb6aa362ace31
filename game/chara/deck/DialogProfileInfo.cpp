/*
 * Adds up attack, defence and HP, equipment included, over the characters of one deck, and shows
 * the totals in a dialog that drops in from above. Init fills in deck 1; a later SetPowerParam
 * replaces all three texts with those of another deck.
 */
#include "game/chara/deck/DialogProfileInfo.h"

#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/graphics/Image.h"
#include "engine/motion/Tween.h"
#include "framework/dialog/DialogManager.h"
#include "framework/widget/ButtonExtension.h"
#include "game/chara/CharaUtility.h"

namespace game::chara {
namespace {

using engine::Tweens;

constexpr float FadeTime = 0.4f, Above = 900;

}  // namespace

void DialogProfileInfo::Init() {
    DialogBehaviour::Init();
    BindDelayedTap(*_btnOk, [this] { DialogManager::Instance()->CloseDialog(Id); });
    SetPowerParam(1);
}

void DialogProfileInfo::SetPowerParam(int32_t deckId) {
    const Player* player = PlayerManager::Player();
    if (!player) return;
    CharaComponent& charas = *player->CharaAttr;
    BaseParam<double> sum;
    // Places count from 1. One without a character is skipped and adds nothing, so an empty deck
    // shows three zeros.
    for (int32_t slotNo = 1; slotNo <= CharaDefine::MAX_CHARA_IN_DECK; ++slotNo) {
        const auto slot = charas.GetDeckSlotBySlotNo(deckId, slotNo);
        const auto chara = charas.GetCharaDataById(slot.CharaId);
        if (!chara) continue;
        const auto param = CharaUtility::CalcEquippedParam<double>(
            *chara, std::array{slot.Equip1Id, slot.Equip2Id, slot.Equip3Id});
        sum.Atk += param.Atk;
        sum.Def += param.Def;
        sum.Hp += param.Hp;
    }
    // Fractions are cut only here, after adding: 10.6 and 10.6 give 21, where cutting each first
    // would give 20.
    _textValue1->SetText(std::to_string(static_cast<int64_t>(sum.Atk)));
    _textValue2->SetText(std::to_string(static_cast<int64_t>(sum.Def)));
    _textValue3->SetText(std::to_string(static_cast<int64_t>(sum.Hp)));
}

void DialogProfileInfo::FadeIn(Action onComplete) {
    if (_bg) {
        // The present alpha is the target of the fade, so it has to be read before it is set to 0.
        const float alpha = _bg->Alpha();
        _bg->SetAlpha(0);
        Tweens::Fade(*_bg, alpha, FadeTime);
    }
    _rootRect->place.SetPosition({0, Above});
    // The end is reported by this move and not by the fade, so it also comes when there is no
    // background.
    Tweens::MoveY(*_rootRect, 0, FadeTime).SetEase(engine::Ease::OutCubic).OnComplete(std::move(onComplete));
}

void DialogProfileInfo::FadeOut(Action onComplete) {
    if (_bg) Tweens::Fade(*_bg, 0, FadeTime);
    Tweens::MoveY(*_rootRect, Above, FadeTime)
        .SetEase(engine::Ease::OutCubic)
        .OnComplete(std::move(onComplete));
}

}  // namespace game::chara
