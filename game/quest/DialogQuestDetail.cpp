#include "game/quest/DialogQuestDetail.h"

#include "data/masterdata/QuestMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Object.h"
#include "engine/render/Sprite.h"
#include "game/assets/AssetManager.h"
#include "game/battlescreen/ZibuUiController.h"
#include "game/quest/QuestIcons.h"
#include "game/quest/QuestMode.h"

namespace game {

void DialogQuestDetail::SetQuestId(int32_t areaId, int32_t questId) {
    _areaId = areaId;
    _questId = questId;
    Refresh();
}

void DialogQuestDetail::Refresh() {
    const QuestMstDataManager& quests = *QuestMstDataManager::Instance();
    const NormalAreaMst* area = quests.GetNormalAreaMst(_areaId);
    const NormalQuestMst* quest = quests.GetNormalQuestMst(_areaId, _questId);
    if (!area || !quest) return;
    _questBg->SetSprite(AssetManager::Instance()->LoadQuestBg(quest->BgId, ZibuUiController::IsDay));
    _questName->SetTextId(area->Name);
    _questDesc->SetTextId(area->InfoId);
    for (int i = 0; i < 3; ++i) {
        if (_starText[i]) _starText[i]->SetText(quest->StarList[i].GetDescription());
        const bool isMet = QuestMode::HasStar(_questId, i);
        if (_starImage[i])
            _starImage[i]->SetSprite(engine::LoadSprite(isMet ? _starOn.Get() : _starOff.Get()));
    }
    _materials->DestroyChildren();
    for (const int32_t id : area->DropMaterialMstIdList)
        RewardIconView::Create(Msg::PackObjType_Material, id, _materials.Get(), RewardIconView::Frame::Blue);
}

// The dialog comes down from above.
void DialogQuestDetail::FadeIn(Action onComplete) {
    constexpr float Seconds = 0.4f, Above = 1200;
    const float dark = _bg->Alpha();
    _bg->SetAlpha(0);
    engine::Tweens::Fade(*_bg, dark, Seconds);
    _rootRect->place.SetPosition({0, Above});
    engine::Tweens::MoveY(*_rootRect, 0, Seconds)
        .SetEase(engine::Ease::OutCubic)
        .OnComplete(std::move(onComplete));
}

}  // namespace game
