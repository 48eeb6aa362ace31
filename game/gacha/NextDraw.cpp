/*
 * Drives the buttons beneath the results of a draw. Set stores the list view, the event and the
 * gacha, then picks at most one group of draw buttons as offer_; a redraw gacha gets the redraw
 * group instead. The prices and the owned amount are written into offer_, and again whenever the
 * player's parameters change. Taps are passed on to the stored list view, which checks and
 * executes the draws, so Set has to run before a tap can be handled.
 */
#include "game/gacha/NextDraw.h"

#include "data/masterdata/GachaMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/graphics/Image.h"
#include "engine/objects/Need.h"
#include "engine/render/Sprite.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameEvent.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/gacha/GachaListView.h"

namespace game {

void NextDraw::Awake() {
    // Names are looked up within one group, because "GachaButton" occurs in three of them: in
    // Btn10Go it draws ten, in BtnBothGo only one.
    const auto bind = [](engine::Object& group, std::string_view name, std::function<void()> action) {
        BindTap(Need<engine::Button>(group, name), std::move(action));
    };
    bind(*Btn1Go, "GachaButton", [this] { OnGacha(1); });
    bind(*Btn10Go, "GachaButton", [this] { OnGacha(10); });
    bind(*BtnBothGo, "GachaButton", [this] { OnGacha(1); });
    bind(*BtnBothGo, "Gacha10Button", [this] { OnGacha(10); });
    bind(*BtnRedraw, "Redraw", [this] { OnRedraw(); });
    bind(*BtnRedraw, "Keep", [this] { OnKeep(); });
    // OnReturn is read through this at the time of the tap, so it may be assigned after Awake.
    BindTap(*BtnReturn, UiSound::Play_ui_select_d, [this] { OnReturn(); });
    // The shop opens on top of this screen, so the player may have more gems now.
    GameEvent::OnEvent(*this, [this](GameEventType type, int64_t, const GameEventObject&) {
        // ShowOwned dereferences the player, so the event is ignored while there is none.
        if (type == GameEventType::PlayerParamsChanged && PlayerManager::Player()) ShowCosts();
    });
}

// --- What it shows ---------------------------------------------------------------------------------------

void NextDraw::Set(GachaListView& list, int32_t eventId, const GachaMstData* gacha, int32_t count) {
    gachaListView = list;
    gachaEventID = eventId;
    gachaMst = gacha;
    const bool isRedraw = GachaUtility::IsRedrawGacha(gacha), isOffered = gacha && eventId > 0;
    // A count of 1 offers Btn1Go; a count of 10 offers BtnBothGo if _offersBoth is set, and
    // Btn10Go otherwise. A non-null offer_ implies a non-null gachaMst, on which ShowPrice and
    // ShowOwned rely.
    offer_ = isRedraw || !isOffered ? nullptr
             : count == 1           ? Btn1Go.Get()
             : _offersBoth          ? BtnBothGo.Get()
                                    : Btn10Go.Get();
    // When offer_ is nullptr, no group matches it and all three are hidden.
    for (engine::Object* group : {Btn1Go.Get(), Btn10Go.Get(), BtnBothGo.Get()})
        group->SetActive(group == offer_);
    BtnRedraw->SetActive(isRedraw);
    // A redraw gacha has no plain way back: the player leaves by keeping the result, which is
    // given OnReturn as its callback.
    BtnReturn->GetObject().SetActive(!isRedraw);
    if (isRedraw) {
        // When the offer has ended, the result can only be kept.
        Need(*BtnRedraw, "Redraw").SetActive(isOffered);
        const int32_t left = isOffered ? GachaUtility::LeftRedrawNum(eventId) : 0;
        Need<engine::Text>(*BtnRedraw, "title").SetText(Localize("RedrawGachaFlow_text_4", left));
    }
    ShowCosts();
}

void NextDraw::ShowCosts() const {
    if (!offer_) return;
    // The count that belongs to the button named "GachaButton" in the visible group.
    const int32_t first = offer_ == Btn10Go.Get() ? 10 : 1;
    ShowPrice("GachaButton", first);
    if (offer_ == BtnBothGo.Get()) ShowPrice("Gacha10Button", 10);
    ShowOwned(first);
}

// Gems and friend points carry over from the last draw. Any other type is worked out anew for this
// count, unless there is no gacha to work it out from.
GachaCostType NextDraw::GetGachaCostType(int32_t count) const {
    const GachaCostType last = gachaListView->LastGachaType;
    if (last == GachaCostType::GEM || last == GachaCostType::FRIEND_POINT || !gachaMst) return last;
    return GachaUtility::GetGachaCostType(*gachaMst, count);
}

// Needs offer_ and gachaMst, which the early return in ShowCosts ensures.
void NextDraw::ShowPrice(std::string_view button, int32_t count) const {
    GachaUtility::UpdateCostAtButton(Need(*offer_, button), *gachaMst, GetGachaCostType(count), count);
}

// The count only selects the currency; the amount shown is all that the player owns of it. A group
// has one such display, so in BtnBothGo it follows the single draw.
void NextDraw::ShowOwned(int32_t count) const {
    const Player& player = *PlayerManager::Player();
    const auto show = [this](engine::SpriteRef icon, int32_t owned) {
        Need<engine::Image>(*offer_, "TotalPerlNum/PearlImage").SetSprite(std::move(icon));
        Need<engine::Text>(*offer_, "TotalPerlNum/PearlNumText").SetText(std::to_string(owned));
    };
    switch (GetGachaCostType(count)) {
        case GachaCostType::TOKEN: {
            AssetManager* assets = AssetManager::Instance();
            // Without an asset manager the icon is empty, but the number is still shown.
            return show(assets ? assets->LoadGeneralItemIcon(gachaMst->GachaCoinId) : nullptr,
                        player.ItemAttr->GetItemNum(Msg::GeneralItem, gachaMst->GachaCoinId));
        }
        case GachaCostType::FRIEND_POINT:
            return show(engine::LoadSprite("Gacha/heart"), player.SocialAttr->SocialProperties.FriendPoint);
        default:
            return show(engine::LoadSprite("AtlasUI/common/icon_gem_new"), player.BaseAttr->Gem());
    }
}

// --- Drawing again, or keeping the result ----------------------------------------------------------------

void NextDraw::OnGacha(int32_t count) {
    const Msg::PlayGachaBy by = GachaUtility::TransToPlayerGacha(GetGachaCostType(count));
    // The check comes before OnLeave, so a refused draw reports its error while this screen stays
    // open.
    if (const Msg::ResultCode code = gachaListView->CanGacha(gachaEventID, by, count); code != Msg::Success)
        return gachaListView->GachaErrorProcess(code);
    // OnLeave has to leave this component alive, since its fields are still read for the draw that
    // follows.
    OnLeave();
    gachaListView->ExecuteGacha(gachaEventID, by, count);
}

// Set receives 0 once the offer has ended. The id then comes from the player's own redraw data, so
// that the result can still be kept.
int32_t NextDraw::EventOfResult() const {
    return gachaEventID > 0 ? gachaEventID : PlayerManager::Player()->ItemAttr->RedrawGachaData.RedrawEventId;
}

void NextDraw::OnKeep() {
    DialogManager::Instance()->OpenDialog<DialogOkClose>(DialogType::OkClose, [&](auto& dialog) {
        const auto keep = Guard([this] {
            // OnReturn is handed over as a callback instead of being called here, so the list view
            // determines when the player goes back.
            gachaListView->KeepGachaResult(EventOfResult(),
                                           GachaUtility::TransToPlayerGacha(GetGachaCostType(10)), 10,
                                           Guard([this] { OnReturn(); }));
        });
        dialog.Set("GachaScreensFlow_text_20", "RedrawGachaFlow_text_5", keep, {},
                   "RedrawGachaButton_text_3");
    });
}

void NextDraw::OnRedraw() {
    // With no redraws left, a message is all that happens and the results stay on screen.
    // Otherwise OnLeave goes along as a callback, unlike in OnGacha, which calls it before the
    // draw.
    if (GachaUtility::LeftRedrawNum(gachaEventID) == 0) {
        ShowMessage("GachaScreensFlow_text_20", "GachaScreensFlow_text_38");
        return;
    }
    gachaListView->RedrawGacha(gachaEventID, GachaUtility::TransToPlayerGacha(GetGachaCostType(1)), 10,
                               OnLeave);
}

}  // namespace game
