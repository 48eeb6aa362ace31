/*
 * Shows one offer in the list and starts its draws. Refresh picks one of three sets of buttons
 * (free, redraw or usual) and fills in prices, period and pictures; a timer calls back once a
 * minute to count down to the next free draw. Taps go through OnGacha or OnRedraw to AskAndDraw,
 * which asks for the price and hands the draw to the list view. gachaCostType holds the chosen
 * currency, which prices, switch and payment share.
 */
#include "game/gacha/GachaBannerView.h"

#include "data/masterdata/GachaMstDataManager.h"
#include "data/masterdata/TextMstDataManager.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "engine/base/Format.h"
#include "engine/controls/LayoutGroups.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/dialog/WebDialogs.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/gacha/GachaListView.h"

namespace game {

using engine::Format;

namespace {

// Needs a player whose ItemAttr is set. It is fetched anew by each call and not kept.
const ItemComponent& Items() { return *PlayerManager::Player()->ItemAttr; }

}  // namespace

GachaBannerView* GachaBannerView::Create(GachaListView* list, int32_t eventGachaId, engine::Object* parent) {
    auto* banner = GameObjectUtil::CreatePrefab<GachaBannerView>("gacha/GachaBanner", parent);
    if (!banner) return nullptr;
    // The ID and the list are set before Refresh, which looks up the offer and its state by that
    // ID.
    banner->GachaEventId = eventGachaId;
    banner->gachaListView = list;
    banner->Refresh(true);
    return banner;
}

void GachaBannerView::Awake() {
    BindTap(*_btnGachaOneTime, [this] { OnGacha(1); });
    BindTap(*_btnGacha10Time, [this] { OnGacha(10); });
    // FreeDraw stands in for the number of draws; AskAndDraw recognises it and skips the price.
    BindTap(*_btnFreeGacha, [this] { OnGacha(GachaListView::FreeDraw); });
    BindTap(*_btnRedrawGacha, [this] { OnRedraw(); });
    BindTap(*_btnSwitchResource, [this] { OnSwitchResource(); });
    BindTap(*_btnGachaProb, [this] { OnGachaProb(); });
}

// --- What it shows ---------------------------------------------------------------------------------------

void GachaBannerView::Refresh(bool isUpdateBanner) {
    const GachaMstData* gacha = Gacha();
    if (!gacha) return;
    // The refresh that comes from the countdown passes false, so the pictures aren't loaded again
    // for it.
    if (isUpdateBanner) LoadPictures(*gacha);

    // The three sets of buttons exclude each other, and the free draw goes first: a redraw offer
    // whose free draw is still open shows the free button alone, and its redraw button once that
    // draw is used.
    const bool isFree = CanPlayFreeGacha(GachaEventId, *gacha);
    const bool isRedraw = GachaUtility::IsRedrawGacha(gacha) && !isFree;
    const bool isUsual = !isFree && !isRedraw;
    _btnGachaOneTime->GetObject().SetActive(isUsual);
    _btnGacha10Time->GetObject().SetActive(isUsual);
    _btnRedrawGacha->GetObject().SetActive(isRedraw);
    _redrawInfo->SetActive(isRedraw);
    _btnFreeGacha->GetObject().SetActive(isFree);
    // Switching makes sense only when the offer has a price in gems as well as a coin, and the
    // player owns at least one of that coin.
    _btnSwitchResource->GetObject().SetActive(!isFree && gacha->GachaCoinId > 0 && gacha->GemNum1 > 0 &&
                                              Items().GetItemNum(Msg::GeneralItem, gacha->GachaCoinId) > 0);
    if (isFree) {
        ShowFreeGacha();
    } else {
        // Each refresh without a free draw goes back to gems, undoing an earlier switch. It has to
        // happen before RefreshCostButton, which reads it.
        gachaCostType = GachaCostType::GEM;
        RefreshCostButton();
        _textGachaInfo->SetText(gacha->BottonText.empty() ? "" : Localize(gacha->BottonText));
        if (gacha->FreeGachaNum >= 1) {
            // The old timer is stopped before a new one starts, as this runs again with later
            // refreshes. The direct call below writes the time at once; the timer alone might
            // leave the offer's info text in place for the first minute.
            countdown_.Stop();
            countdown_ = Every(60, [this] { UpdateFreeGachaTime(); });
            UpdateFreeGachaTime();
        }
    }

    const auto event = Items().GetEventGacha(GachaEventId);
    // An end_time of 0 means no end, just as a missing event does, and hides the period.
    const bool hasEnd = event && event->end_time() != 0;
    _periodPanel->SetActive(hasEnd);
    if (hasEnd) {
        const DateTime end = DateTimeUtil::ConvertUnixTimeToDateTime(event->end_time());
        _textPeriod->SetText(
            Localize("GachaScreensFlow_text_27", end.Format("yyyy/MM/dd"), end.Format("HH:mm")));
    }
    _textName->SetTextId(gacha->NameId);
}

void GachaBannerView::LoadPictures(const GachaMstData& gacha) {
    AssetManager* assets = AssetManager::Instance();
    if (!assets) return;
    _banner->SetSprite(nullptr);  // an image that never had a sprite is a white box
    assets->AsyncLoadGachaBanner(
        gacha.BannerTexture, Guard([this](engine::SpriteRef picture) { ShowBanner(std::move(picture)); }));
    _textName->GetObject().Parent()->place.SetY(static_cast<float>(gacha.NameUiY));
    _bannerTitle->GetObject().SetActive(!gacha.BannerTitleTexture.empty());
    if (gacha.BannerTitleTexture.empty()) return;
    // Tries the player's language first and then the "_us" picture. When both are missing, the
    // title keeps its sprite and its place.
    engine::SpriteRef title =
        assets->LoadGachaBanner(gacha.BannerTitleTexture + "_" + PlayerLanguage().BannerTitle);
    if (!title) title = assets->LoadGachaBanner(gacha.BannerTitleTexture + "_us");
    if (!title) return;
    _bannerTitle->SetSprite(std::move(title));
    _bannerTitle->SetNativeSize();
    _bannerTitle->GetObject().place.SetPosition(
        {static_cast<float>(gacha.UiX), static_cast<float>(gacha.UiY)});
}

// The banner is as wide as the list. Its height follows from the picture.
void GachaBannerView::ShowBanner(engine::SpriteRef picture) {
    // Without a picture the banner stays empty and keeps its height.
    if (!picture) return;
    const float width = _banner->GetObject().place.Size().x;
    // Keeps the picture's proportions: at a width of 600, a picture of 1200 by 500 gets a height
    // of 600 * 500 / 1200 = 250.
    _banner->Get<engine::LayoutElement>()->SetPreferredHeight(width * picture->size.y / picture->size.x);
    _banner->SetSprite(std::move(picture));
}

// --- The free draw of the day ----------------------------------------------------------------------------

bool GachaBannerView::CanPlayFreeGacha(int32_t eventGachaId, const GachaMstData& gacha) {
    // The reset is a time of day, so its date is dropped. An offer whose FreeGachaNum is below 1
    // has no free draw, and the player's record isn't asked.
    const TimeSpan reset = GachaMstDataManager::Instance()->GetGachaResetTime().TimeOfDay();
    return gacha.FreeGachaNum >= 1 && Items().CanPlayFreeGacha(eventGachaId, reset);
}

void GachaBannerView::ShowFreeGacha() {
    _btnFreeGacha->GetObject().SetActive(true);
    _textFree->SetText(Format("{0} <color=#32F0BE>{1}</color>", Localize("GachaScreensFlow_text_07"),
                              Localize("GachaScreensFlow_text_10")));
    _textGachaInfo->SetText(Localize("GachaScreensFlow_text_11"));
}

// Shows the time until the next free draw. Called once a minute.
void GachaBannerView::UpdateFreeGachaTime() {
    const auto record = Items().DailyFreeGachaRecordList.GetData(GachaEventId);
    const GachaMstData* gacha = Gacha();
    // Once the draw is free again, the timer stops and the whole banner is refreshed, which swaps
    // the countdown for the free button.
    if (!record || !gacha || CanPlayFreeGacha(GachaEventId, *gacha)) {
        countdown_.Stop();
        return Refresh(false);
    }
    const DateTime last = DateTimeUtil::ConvertUnixTimeToDateTime(record->LastUpdateTime);
    const TimeSpan reset = GachaMstDataManager::Instance()->GetGachaResetTime().TimeOfDay();
    // The next free draw comes at the reset time on the day after the last one. With a reset at
    // 05:00 and a draw on the 3rd at 10:00, that is the 4th at 05:00. At 23:30 on the 3rd, 330
    // minutes are left, shown as 5 and 30.
    const TimeSpan left = last.Date() + reset + TimeSpan::FromDays(1) - DateTimeUtil::GetNowDateTime();
    const auto minutes = static_cast<int64_t>(left.TotalSeconds()) / 60;
    _textGachaInfo->SetText(Localize("GachaScreensFlow_text_05", minutes / 60, minutes % 60));
}

// --- What it costs ---------------------------------------------------------------------------------------

void GachaBannerView::OnSwitchResource() {
    const GachaMstData* gacha = Gacha();
    if (!gacha) return;
    // Any other currency goes back to gems. From gems it goes to whatever GetGachaCostType picks
    // for a single draw.
    gachaCostType =
        gachaCostType != GachaCostType::GEM ? GachaCostType::GEM : GachaUtility::GetGachaCostType(*gacha, 1);
    RefreshCostButton();
}

// An offer that can't be paid with gems has no switch for the currency: each button takes what pays for its
// number of draws.
GachaCostType GachaBannerView::CostTypeOf(int32_t count) const {
    // Gacha() is dereferenced here without a check, so callers make sure first that the offer has
    // a record. With GemNum1 below 1 the choice in gachaCostType is ignored, and 1 and 10 draws
    // may be paid in different ways.
    const GachaMstData& gacha = *Gacha();
    return gacha.GemNum1 < 1 ? GachaUtility::GetGachaCostType(gacha, count) : gachaCostType;
}

void GachaBannerView::RefreshCostButton() {
    const GachaMstData& gacha = *Gacha();
    const auto showCost = [&](const engine::Button& button, int32_t count) {
        GachaUtility::UpdateCostAtButton(button.GetObject(), gacha, CostTypeOf(count), count);
    };
    // Comes before the return below, since usual and redraw offers both have the switch.
    RefreshSwitchButton();
    if (!GachaUtility::IsRedrawGacha(&gacha)) {
        showCost(*_btnGachaOneTime, 1);
        showCost(*_btnGacha10Time, 10);
        return;
    }
    // While a drawn result waits for the player's decision, the button leads to it.
    const bool isPending = GachaUtility::HasPendingRedraw();
    _textRedraw->GetObject().SetActive(isPending);
    _redrawCost->SetActive(!isPending);
    _textRedraw->SetText(Localize("RedrawGachaFlow_text_4", GachaUtility::LeftRedrawNum(GachaEventId)));
    // Priced for ten, the number that OnRedraw passes to AskAndDraw.
    if (!isPending) showCost(*_btnRedrawGacha, 10);
}

// The button shows the currency that a tap on it switches to.
void GachaBannerView::RefreshSwitchButton() {
    const bool isGem = gachaCostType == GachaCostType::GEM;
    _gemResource->SetActive(!isGem);
    _imgResource->GetObject().SetActive(isGem);
    // The coin's icon is needed only while gems are chosen, because it is then the currency to
    // switch to.
    if (AssetManager* assets = AssetManager::Instance(); assets && isGem && Gacha()->GachaCoinId > 0)
        _imgResource->SetSprite(assets->LoadGeneralItemIcon(Gacha()->GachaCoinId));
}

// --- Drawing ---------------------------------------------------------------------------------------------

void GachaBannerView::OnGacha(int32_t count) {
    // A drawn result that still waits for a decision blocks the draw, the free one included. The
    // player gets a dialog instead, whose OK jumps to the banner of that result.
    if (!GachaUtility::HasPendingRedraw()) return AskAndDraw(count);
    DialogManager::Instance()->OpenDialog<DialogOkClose>(DialogType::OkClose, [&](auto& dialog) {
        // Keeps its own copy of the list's reference and not the banner, and checks it when the
        // player answers.
        const auto jump = [list = gachaListView] {
            if (list) list->JumpToLastRedrawGachaBanner();
        };
        dialog.Set("GachaScreensFlow_text_20", GachaUtility::PendingRedrawText(), jump, {});
    });
}

void GachaBannerView::AskAndDraw(int32_t count) {
    const GachaMstData* gacha = Gacha();
    if (!gachaListView || !gacha) return;
    // A free draw has no price, so it goes straight to the list without a question.
    if (count == GachaListView::FreeDraw)
        return gachaListView->ExecuteGacha(GachaEventId, Msg::ByDailyFreeGacha, count);

    // Worked out once for the question and the draw, so that the currency and the price the player
    // agrees to are the ones used, even if gachaCostType changes while the question is open.
    const GachaCostType cost = CostTypeOf(count);
    const auto draw = Guard([this, count, by = GachaUtility::TransToPlayerGacha(cost)] {
        // The answer comes later, so the list is checked again.
        if (!gachaListView) return;
        if (GachaUtility::IsRedrawGacha(Gacha())) {
            gachaListView->RedrawGacha(GachaEventId, by, count);
        } else {
            gachaListView->ExecuteGacha(GachaEventId, by, count);
        }
    });
    const std::string question =
        Localize("GachaScreensFlow_text_15", GachaUtility::GetGachaResourceName(*gacha, cost),
                 GachaUtility::GetGachaCost(*gacha, cost, count), Localize("GachaScreensFlow_text_01"));
    AskYesNo("GachaScreensFlow_text_01", question, draw);
}

void GachaBannerView::OnRedraw() {
    // Calls AskAndDraw directly, because OnGacha would stop at a pending result. When
    // DrawOrReDrawGacha says no, the last result is shown again and nothing is drawn.
    if (GachaUtility::DrawOrReDrawGacha(GachaEventId)) return AskAndDraw(10);
    if (gachaListView) gachaListView->ShowLastRedrawGachaResult(false);
}

void GachaBannerView::OnGachaProb() {
    const GachaMstData* gacha = Gacha();
    if (!gacha) return;
    DialogManager::Instance()->OpenDialog<DialogWebview>(DialogType::Webview, [&](auto& dialog) {
        // The page's name ends in the player's language: an InfoLink of "info" with a RendlLang of
        // "en" gives "info_en.html".
        dialog.SetUrl(gacha->InfoLink + "_" + PlayerLanguage().RendlLang + ".html");
        dialog.SetTitle("GachaScreensFlow_text_06");
    });
}

}  // namespace game
