#include "game/gacha/GachaFlowFinalResult.h"

#include <algorithm>

#include "data/masterdata/GachaMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/Format.h"
#include "engine/Sprite.h"
#include "engine/Tween.h"
#include "framework/ButtonExtension.h"
#include "framework/DialogManager.h"
#include "framework/StringExtension.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/dialog/MessageBox.h"
#include "game/assets/AssetManager.h"
#include "game/gacha/GachaFlowController.h"
#include "game/gacha/GachaListView.h"
#include "game/gacha/GachaResultCharaUI.h"

namespace game {

void GachaFlowFinalResult::Init(GachaListView& list, GachaFlowController& flow) {
    GachaFlowBase::Init(list, flow);
    const auto bind = [](engine::Object& group, std::string_view name, std::function<void()> action) {
        ButtonExtension::OnClickExt(*group.Find(name)->Get<engine::Button>(), std::move(action),
                                    UiSound::Play_ui_select_a);
    };
    bind(*Btn1Go, "GachaButton", [this] { OnGacha(1); });
    bind(*Btn10Go, "GachaButton", [this] { OnGacha(10); });
    bind(*BtnRedraw, "Redraw", [this] { OnRedraw(); });
    bind(*BtnRedraw, "Keep", [this] { OnKeep(); });
    ButtonExtension::OnClickExt(
        *BtnReturn, [this] { OnReturn(); }, UiSound::Play_ui_select_d);
}

void GachaFlowFinalResult::Play(GachaDraw draw, size_t resultIndex, std::function<void()> onFin) {
    GachaFlowBase::Play(std::move(draw), resultIndex, std::move(onFin));
    ShowCards();
    ShowButtons();
    StartRoutine(play());
}

bool GachaFlowFinalResult::IsOneGacha() const {
    return std::ranges::count_if(draw_.resultList, &GachaResult::isCorrect) == 1;
}

engine::Routine GachaFlowFinalResult::play() {
    onStartPlay();
    co_await PlayState(IsRedraw()     ? "Gacha_new_result_redraw_anim"
                       : IsTutorial() ? "Gacha_reveal_10chara_tutorial_anim"
                       : IsOneGacha() ? "Gacha_reveal_1chara_anim"
                                      : "Gacha_reveal_10chara_anim");
    if (!IsTutorial()) co_return;
    co_await engine::Until(IsTapped);
    PostSe("Play_ui_select_a");
    controller->OnGachaFin(draw_.gachaEventID);
}

// --- What it shows ---------------------------------------------------------------------------------------

void GachaFlowFinalResult::ShowCards() {
    const bool isOne = IsOneGacha();
    Chara1Go->SetActive(isOne);
    Chara10Go->SetActive(!isOne);
    const auto cards = (isOne ? *Chara1Go : *Chara10Go).GetAllBelow<GachaResultCharaUI>();
    for (size_t i = 0; i < cards.size(); ++i) {
        const GachaResult result = i < draw_.resultList.size() ? draw_.resultList[i] : GachaResult{};
        cards[i]->GetObject().SetActive(result.isCorrect());
        if (result.isCorrect()) cards[i]->Set(result, IsRedraw());
    }
}

void GachaFlowFinalResult::ShowButtons() {
    const bool isOne = IsOneGacha(), isUsual = !IsTutorial() && !IsRedraw();
    Btn1Go->SetActive(isUsual && isOne);
    Btn10Go->SetActive(isUsual && !isOne);
    BtnReturn->GetObject().SetActive(isUsual);
    BtnRedraw->SetActive(IsRedraw());
    TutorialTap->GetObject().SetActive(IsTutorial());
    if (IsTutorial()) {
        engine::Tweens::Run(*TutorialTap, 1, 0, 1.5f, [this](float alpha) { TutorialTap->SetAlpha(alpha); })
            .SetEase(engine::Ease::Linear)
            .SetLoops(-1, engine::LoopType::BackAndForth);
    } else if (IsRedraw()) {
        // When the offer has ended, the result can only be kept.
        const bool canRedraw = draw_.gachaEventID > 0;
        const int32_t left = canRedraw ? GachaUtility::LeftRedrawNum(draw_.gachaEventID) : 0;
        BtnRedraw->Find("Redraw")->SetActive(canRedraw);
        BtnRedraw->Find("title")->Get<engine::Text>()->SetText(
            engine::Format(StringExtension::Localize("RedrawGachaFlow_text_4"), left));
    } else if (draw_.gachaMst) {
        UpdateButtonUI(isOne ? *Btn1Go : *Btn10Go, isOne ? 1 : 10);
    }
}

GachaCostType GachaFlowFinalResult::GetGachaCostType(int32_t count) const {
    const GachaCostType last = gachaListView->LastGachaType;
    if (last == GachaCostType::GEM || last == GachaCostType::FRIEND_POINT || !draw_.gachaMst) return last;
    return GachaUtility::GetGachaCostType(*draw_.gachaMst, count);
}

// The price, and how much of that the player has.
void GachaFlowFinalResult::UpdateButtonUI(engine::Object& group, int32_t count) {
    const GachaMstData& gacha = *draw_.gachaMst;
    const GachaCostType type = GetGachaCostType(count);
    GachaUtility::UpdateCostAtButton(*group.Find("GachaButton"), gacha, type, count);
    const Player& player = *PlayerManager::Player();
    AssetManager* assets = AssetManager::Instance();
    const bool isToken = type == GachaCostType::TOKEN;
    if (assets)
        group.Find("TotalPerlNum/PearlImage")
            ->Get<engine::Image>()
            ->SetSprite(isToken ? assets->LoadGeneralItemIcon(gacha.GachaCoinId)
                                : engine::LoadSprite("AtlasUI/common/icon_gem_new"));
    group.Find("TotalPerlNum/PearlNumText")
        ->Get<engine::Text>()
        ->SetText(std::to_string(isToken ? player.ItemAttr->GetItemNum(Msg::GeneralItem, gacha.GachaCoinId)
                                         : player.BaseAttr->Gem()));
}

// --- How it goes on --------------------------------------------------------------------------------------

void GachaFlowFinalResult::OnGacha(int32_t count) {
    const int32_t id = draw_.gachaEventID;
    const Msg::PlayGachaBy by = GachaUtility::TransToPlayerGacha(GetGachaCostType(count));
    if (const Msg::ResultCode code = gachaListView->CanGacha(id, by, count); code != Msg::Success)
        return gachaListView->GachaErrorProcess(code);
    onPlayFin();
    GetObject().SetActive(false);
    gachaListView->ExecuteGacha(id, by, count);
}

void GachaFlowFinalResult::OnReturn() {
    GetObject().SetActive(false);
    controller->OnGachaFin(draw_.gachaEventID);
}

int32_t GachaFlowFinalResult::EventOfResult() const {
    return draw_.gachaEventID > 0 ? draw_.gachaEventID
                                  : PlayerManager::Player()->ItemAttr->RedrawGachaData.RedrawEventId;
}

void GachaFlowFinalResult::OnKeep() {
    DialogManager::Instance()->OpenDialog<DialogOkClose>(DialogType::OkClose, [&](auto& dialog) {
        const auto keep = Guard([this] {
            gachaListView->KeepGachaResult(EventOfResult(),
                                           GachaUtility::TransToPlayerGacha(GetGachaCostType(10)), 10,
                                           Guard([this] { OnReturn(); }));
        });
        dialog.Set("GachaScreensFlow_text_20", "RedrawGachaFlow_text_5", keep, {},
                   "RedrawGachaButton_text_3");
    });
}

void GachaFlowFinalResult::OnRedraw() {
    if (GachaUtility::LeftRedrawNum(draw_.gachaEventID) == 0) {
        DialogManager::Instance()->CreateOkYesNoDialog(MessageStyle::Ok, "GachaScreensFlow_text_20",
                                                       "GachaScreensFlow_text_38", {}, {}, {});
        return;
    }
    gachaListView->RedrawGacha(draw_.gachaEventID, GachaUtility::TransToPlayerGacha(GetGachaCostType(1)), 10,
                               [this] {
                                   onPlayFin();
                                   GetObject().SetActive(false);
                               });
}

}  // namespace game
