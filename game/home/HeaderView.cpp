/*
 * Shows the player's name, level, gems, stores and stamina, and explains them in balloons when
 * tapped. Refresh rewrites everything, but only once there are a player and master data. The
 * stamina texts are also rewritten every half second, since their countdowns go on between
 * refreshes. The tap handlers read the player's data at the moment of the tap, so a balloon tells
 * the current limits and any boost that still runs.
 */
#include "game/home/HeaderView.h"

#include <array>

#include "data/masterdata/MstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/scene/OpenShop.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/HomeOverlay.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"

namespace game {

namespace {

using engine::Format;

// The player's boost of that type, if it still works: ended boosts stay in the list.
const PlayerBuffShadow* FindBoost(const Player& player, int32_t type) {
    // A boost whose end time equals the present second already counts as ended.
    const auto boost = player.BaseAttr->BuffList.GetData(type);
    return boost && boost->EndTime > DateTimeUtil::GetNowTimestamp() ? boost.get() : nullptr;
}

// The time that is left, such as "5h3m20s". Only the largest unit that is 0 is left out.
std::string BoostTime(int64_t endTime) {
    const TimeSpan left = DateTimeUtil::GetLeftTimeSpan(endTime);
    const int parts[] = {left.Days(), left.Hours(), left.Minutes(), left.Seconds()};
    const char* const tokens[] = {"{0}d", "{1}h", "{2}m"};
    std::string format = Localize("SimpleInformation_text_35");
    // Stops at the first 0, from days down to minutes. For 0 days, 5 hours, 0 minutes and 20
    // seconds only the days go, which gives "5h0m20s"; for 2 days and 0 hours the hours go.
    // Seconds always stay.
    for (int i = 0; i < 3; ++i) {
        if (parts[i] != 0) continue;
        // Each token is 4 bytes long. A translation that writes the unit differently doesn't
        // contain the token and keeps its full format.
        if (const size_t at = format.find(tokens[i]); at != std::string::npos) format.erase(at, 4);
        break;
    }
    // The placeholders are numbered, so all four values can be passed even though one placeholder
    // may be gone.
    return Format(format, parts[0], parts[1], parts[2], parts[3]);
}

// Gives an empty string when there is no player or no running boost, which ShowStoreBalloon takes
// as a sign to add nothing.
std::string getBuffString(int32_t type) {
    const Player* player = PlayerManager::Player();
    const PlayerBuffShadow* boost = player ? FindBoost(*player, type) : nullptr;
    if (!boost) return {};
    // One green block of two lines: the boost's value, and below it the time left.
    return "<color=#00B050>" + Localize("SimpleInformation_text_34", boost->Value) + "\n" +
           BoostTime(boost->EndTime) + "</color>";
}

}  // namespace

void HeaderView::Awake() {
    BindButtons();
    Every(0.5f, [this] { UpdateStaminaTime(); });
}

// --- What it shows ---------------------------------------------------------------------------------------

void HeaderView::Refresh() {
    const Player* player = PlayerManager::Player();
    if (!player || !MstDataManager::IsLoaded()) return;
    const BaseAttrComponent& base = *player->BaseAttr;
    _name->SetText(base.PersonalData.Name_Str);
    _level->SetText(std::to_string(base.BaseData.Level));
    _expGauge->SetFill(
        PlayerMstDataManager::Instance()->LevelProgress(base.BaseData.Level, base.BaseData.Exp));
    _gem->SetText(std::to_string(base.Gem()));

    const auto& stores = base.Resource;
    ShowStore(*_foodText, *_foodBar, stores.Rice, stores.RiceMax);
    ShowStore(*_ironText, *_ironBar, stores.Iron, stores.IronMax);
    ShowStore(*_recruitText, *_recruitBar, stores.Recruit, stores.RecruitMax);
    ShowStore(*_elixirText, *_elixirBar, stores.Elixir, stores.ElixirMax);
    _trophyText->SetText(CommonFunc::GetResourceNumFormat(player->SocialAttr->SocialProperties.Trophy));
    // Brings the stamina up to date right away instead of at the next tick of the timer.
    UpdateStaminaTime();

    // FindBoost gives nullptr for an ended boost too, so its icon goes off although the boost is
    // still in the list.
    _expBuff->SetActive(FindBoost(*player, Msg::BoostItemType_Xp));
    _foodBuff->SetActive(FindBoost(*player, Msg::BoostItemType_RiceProduction));
    _ironBuff->SetActive(FindBoost(*player, Msg::BoostItemType_IronProduction));
    _elixirBuff->SetActive(FindBoost(*player, Msg::BoostItemType_ElixirProduction));
}

void HeaderView::ShowStore(engine::Text& text, engine::Image& bar, int32_t amount, int32_t max) {
    text.SetText(CommonFunc::GetResourceNumFormat(amount));
    // A max of 0 gives an empty bar instead of a division by zero. 750 of 1000 fills 0.75; 1200 of
    // 1000 gives 1.2, which is clamped to a full bar while the text still tells 1200.
    const float part = max > 0 ? static_cast<float>(amount) / static_cast<float>(max) : 0;
    // A refresh can come while the bar is still filling from the last one; the old tween has to
    // end, or both would set the fill.
    engine::Tweens::KillOf(bar);
    engine::Tweens::Fill(bar, engine::Clamp01(part), 0.5f);
}

void HeaderView::UpdateStaminaTime() {
    const Player* player = PlayerManager::Player();
    // The timer runs regardless of the login, so this asks for a completed login as well as for
    // the player and the master data.
    if (!player || player->GetLoginState() != LoginState::Logined || !MstDataManager::IsLoaded()) return;
    const BaseAttrComponent& base = *player->BaseAttr;
    const PlayerMstDataManager& rules = *PlayerMstDataManager::Instance();
    // Only this maximum depends on the player's level. Those for raids and duels are constants of
    // the system.
    ShowStamina(*_stamina, *_staminaTime, base.GetStamina(),
                rules.GetLevelMst(base.BaseData.Level).MaxStaminaNum);
    ShowStamina(*_staminaRaid, *_staminaRaidTime, base.GetGigantStamina(),
                rules.SystemConst.GigantStaminaMax);
    ShowStamina(*_staminaPvp, *_staminaPvpTime, base.GetDuelStamina(), rules.SystemConst.DuelStaminaMax);
}

void HeaderView::ShowStamina(engine::Text& text, engine::Text& time, const StaminaData& stamina,
                             int32_t max) {
    text.SetText(CommonFunc::FormatStamina(stamina.CurrentStamina, max));
    // The countdown is hidden when no seconds remain.
    time.GetObject().SetActive(stamina.RemainSecTime > 0);
    time.SetText(CommonFunc::FormatStaminaTimeStr(stamina.RemainSecTime));
}

// --- What a tap tells ------------------------------------------------------------------------------------

void HeaderView::BindButtons() {
    // Called within the tap handlers, so the limits are those at the time of the tap. The handlers
    // capture it by copy, because this local is gone once BindButtons returns.
    const auto resource = []() -> const PlayerResourceDataShadow& {
        return PlayerManager::Player()->BaseAttr->Resource;
    };
    BindDelayedTap(*_btnStaminaQuest,
                   [this] { ShowBalloon(*_pveDescPos, Localize("SYS_info_stamina"), true); });
    BindDelayedTap(*_btnStaminaGigant,
                   [this] { ShowBalloon(*_titanDescPos, Localize("SYS_info_raid_stamina"), true); });
    BindDelayedTap(*_btnStaminaDuel,
                   [this] { ShowBalloon(*_pvpDescPos, Localize("SYS_info_pvp_stamina"), true); });
    BindDelayedTap(*_btnFood, [=, this] {
        ShowStoreBalloon(*_riceDescPos, 5, resource().RiceMax, Msg::BoostItemType_RiceProduction, true);
    });
    BindDelayedTap(*_btnIron, [=, this] {
        ShowStoreBalloon(*_ironDescPos, 6, resource().IronMax, Msg::BoostItemType_IronProduction, true);
    });
    BindDelayedTap(*_btnRecruit,
                   [=, this] { ShowStoreBalloon(*_recruitDescPos, 7, resource().RecruitMax, 0, false); });
    BindDelayedTap(*_btnElixir, [=, this] {
        ShowStoreBalloon(*_elixirDescPos, 8, resource().ElixirMax, Msg::BoostItemType_ElixirProduction,
                         false);
    });
    BindDelayedTap(*_btnShopCrystalDesc, [this] {
        // Title and text are joined before they are formatted, so the two gem numbers reach
        // placeholders in either of them.
        const auto& base = PlayerManager::Player()->BaseAttr->BaseData;
        ShowBalloon(
            *_gemDescPos,
            Format(Localize("SimpleInformation_title_04") + "\n" + Localize("SimpleInformation_text_04"),
                   base.PaidGem, base.FreeGem),
            true);
    });
    BindDelayedTap(*_btnShopCrystal, [this] {
        // The footer is optional here. Where there is one, its menu closes before the shop opens.
        if (_footerView) _footerView->HideMenu();
        OpenShop(ShopSceneParamer::Display::Gem);
    });
    BindDelayedTap(*_btnChara, [this] {
        if (_footerView) _footerView->HideMenu();
        HomeOverlay::Get().OpenProfile();
    });
}

void HeaderView::ShowBalloon(const engine::Object& anchor, const std::string& text, bool isLeftAnchor) {
    DialogHeaderPopup::TellAt(anchor, text, isLeftAnchor);
}

// The ids of a store's texts contain its number.
void HeaderView::ShowStoreBalloon(const engine::Object& anchor, int number, int32_t max, int32_t boostType,
                                  bool isLeftAnchor) {
    // The number is padded to two digits: 5 leads to "SimpleInformation_title_05" and
    // "SimpleInformation_text_05". The store's limit is filled into the second.
    std::string text = Localize(Format("SimpleInformation_title_{0:00}", number)) + "\n" +
                       Localize(Format("SimpleInformation_text_{0:00}", number), max);
    // The line break is added only together with a boost, so a balloon without one doesn't end in
    // an empty line.
    if (const std::string boost = getBuffString(boostType); !boost.empty()) text += "\n" + boost;
    ShowBalloon(anchor, text, isLeftAnchor);
}

}  // namespace game
