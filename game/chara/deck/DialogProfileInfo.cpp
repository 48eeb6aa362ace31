#include "game/chara/deck/DialogProfileInfo.h"

#include "data/masterdata/CharaDataExtensions.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/graphics/Image.h"
#include "engine/motion/Tween.h"
#include "framework/dialog/DialogManager.h"
#include "framework/widget/ButtonExtension.h"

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
    double attack = 0, defence = 0, hp = 0;
    for (int32_t slotNo = 1; slotNo <= 5; ++slotNo) {
        const auto slot = charas.GetDeckSlotBySlotNo(deckId, slotNo);
        const auto chara = charas.GetCharaDataById(slot.CharaId);
        if (!chara) continue;
        double attackRate = 0, defenceRate = 0, hpRate = 0;  // in per cent
        for (const int32_t equipId : {slot.Equip1Id, slot.Equip2Id, slot.Equip3Id}) {
            const auto equip = charas.GetEquipById(equipId);
            if (!equip) continue;
            attackRate += CharaDataExtensions::AtkRate(*equip);
            defenceRate += CharaDataExtensions::DefRate(*equip);
            hpRate += CharaDataExtensions::HpRate(*equip);
        }
        attack += (1 + attackRate / 100) * CharaDataExtensions::Atk(*chara);
        defence += (1 + defenceRate / 100) * CharaDataExtensions::Def(*chara);
        hp += (1 + hpRate / 100) * CharaDataExtensions::Hp(*chara);
    }
    _textValue1->SetText(std::to_string(static_cast<int64_t>(attack)));
    _textValue2->SetText(std::to_string(static_cast<int64_t>(defence)));
    _textValue3->SetText(std::to_string(static_cast<int64_t>(hp)));
}

void DialogProfileInfo::FadeIn(Action onComplete) {
    if (_bg) {
        const float alpha = _bg->Alpha();
        _bg->SetAlpha(0);
        Tweens::Fade(*_bg, alpha, FadeTime);
    }
    _rootRect->place.SetPosition({0, Above});
    Tweens::MoveY(*_rootRect, 0, FadeTime).SetEase(engine::Ease::OutCubic).OnComplete(std::move(onComplete));
}

void DialogProfileInfo::FadeOut(Action onComplete) {
    if (_bg) Tweens::Fade(*_bg, 0, FadeTime);
    Tweens::MoveY(*_rootRect, Above, FadeTime)
        .SetEase(engine::Ease::OutCubic)
        .OnComplete(std::move(onComplete));
}

}  // namespace game::chara
