/*
 * Shows a row of tabs with one page behind each, and picks the tabs that suit a player with or
 * without a guild. OnSetup creates the pages, stores the layout of the row and chooses the first
 * page. After that, taps go through OnTapped, and data changes through Refresh, to ChangePage,
 * which makes one page active and refreshes it. _isReady holds back toggles and events until the
 * first page has been chosen.
 */
#include "game/social/SocialTopView.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/graphics/Image.h"
#include "engine/objects/Need.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/avatar/SocialUtility.h"
#include "game/social/SceneSocial.h"
#include "game/sound/SoundIds.h"

namespace game {
namespace {

// Asks the player's own data and not the guild details in SceneSocial, so the tabs are right even
// before the server has answered.
bool IsInGuild() { return Social().GuildData.GuildId > 0; }
int32_t PlayerLevel() { return PlayerManager::Player()->BaseAttr->BaseData.Level; }

}  // namespace

void SocialTopView::OnSetup(std::optional<Category> category) {
    // Comes first, because the locks, the choice of tab and Refresh all use the list it fills.
    MakePages();
    // The place from the layout is stored before the first Refresh, which may widen and move the
    // row. Read later, it could be the changed one.
    _tabMenuPos = _pageTabGroup->GetObject().place.Position();
    _tabSize = _pageTabGroup->GetObject().place.SizeDelta();
    BindLocks();

    const bool isReleased = PlayerLevel() >= GameRules().GuildReleaseLevel;
    // A category asked for by the caller wins. Otherwise the level decides before the guild does:
    // with a release level of 10, a player of level 7 starts on Follow.
    PageCategory = category      ? *category
                   : !isReleased ? Category::Follow
                   : IsInGuild() ? Category::Guild
                                 : Category::GuildSearch;
    // _isReady is still false, so OnToggle ignores a change caused by this line.
    _pageTabGroup->ChangeActiveButton(Tab(PageCategory).Toggle.Get());
    Refresh(false);
}

void SocialTopView::MakePages() {
    // One index serves Pages, _tabs, _pageTabList and the Category values, so all four must keep
    // the same order.
    for (size_t i = 0; i < Pages.size(); ++i) {
        const auto category = static_cast<Category>(i);
        engine::Toggle* toggle = _tabs[static_cast<int>(i)];
        auto* page = GameObjectUtil::CreatePrefab<PageContent>(Pages[i], _pages.Get());
        page->GetObject().SetActive(false);
        _pageTabList[i] = {toggle, page};
        ButtonExtension::OnValueChangedExt(
            *toggle, [this, category](engine::Toggle& changed) { OnToggle(changed, category); },
            UiSound::Play_ui_select_c);
    }
    // A tap on the tab that is already on changes no toggle, so it is handled here to refresh the
    // page. PageCategory is read at the time of the tap.
    _pageTabGroup->onTapAgain.Add(*this, [this](engine::Toggle&) { OnTapped(PageCategory); });
    // Leads a guild member to GuildSearch, whose own tab is hidden for him.
    ButtonExtension::OnValueChangedExt(
        *_btnSearch, [this](engine::Toggle& changed) { OnToggle(changed, Category::GuildSearch); },
        UiSound::Play_ui_select_c);
}

void SocialTopView::BindLocks() {
    const auto& rules = GameRules();
    const bool isReleased = rules.IsReleaseGuild && PlayerLevel() >= rules.GuildReleaseLevel;
    for (engine::Object* lock : {_guildSearchLock.Get(), _guildCreationLock.Get()})
        lock->SetActive(!isReleased);
    for (const Category category : {Category::GuildSearch, Category::GuildCreate})
        Tab(category).Toggle->SetInteractable(isReleased);
    const auto tell = [&rules](engine::Button& button) {
        // If guilds are not released at all, the level does not matter and the text says so.
        // Otherwise it names the level the player has to reach.
        const bool isSoon = !rules.IsReleaseGuild;
        DialogHeaderPopup::TellAt(
            button.GetObject(),
            isSoon ? Localize("Coming_Soon") : Localize("Social_common_text_14", rules.GuildReleaseLevel),
            true, isSoon);
    };
    BindDelayedTap(*_btnLockGuildSearch, SoundEventType::Play_ui_error, tell);
    BindDelayedTap(*_btnLockGuildCreate, SoundEventType::Play_ui_error, tell);
}

// Guild pages and search pages exclude each other, and other pages keep their tab.
// SceneSocial::UpdateGuild uses this to decide whether the open page can stay.
bool SocialTopView::HasTab(Category category) {
    switch (category) {
        case Category::Guild:
        case Category::Gigant:
            return IsInGuild();
        case Category::GuildSearch:
        case Category::GuildCreate:
            return !IsInGuild();
        default:
            return true;
    }
}

void SocialTopView::Refresh(bool isForceUpdate) {
    const bool isInGuild = IsInGuild();
    for (size_t i = 0; i < _pageTabList.size(); ++i)
        _pageTabList[i].Toggle->GetObject().SetActive(HasTab(static_cast<Category>(i)));
    _btnSearch->GetObject().SetActive(isInGuild);

    const auto looks = SocialUtility::GetTabIcon(true, !isInGuild);
    engine::Object* look = Tab(Category::GuildSearch).Toggle->GetObject().FindChild("Background");
    look->Get<engine::Image>()->SetSprite(looks[0]);
    Need<engine::Image>(*look, "Checkmark").SetSprite(looks[1]);

    // When the player is in a guild, the row of tabs leaves room for the search button beside it.
    engine::Place& row = _pageTabGroup->GetObject().place;
    // Without a guild the row moves to x = 0 and becomes 600 wide, but keeps its height: a stored
    // size of 450 by 80 becomes 600 by 80.
    row.SetPosition(isInGuild ? _tabMenuPos : engine::Vec2{0, _tabMenuPos.y});
    row.SetSizeDelta(isInGuild ? _tabSize : engine::Vec2{600, _tabSize.y});

    ShowBadge(*_followBadge, Social().GetAddFollowerCount());

    // Hidden pages are only marked for a later reload. The open page is left out, because
    // ChangePage passes it the flag directly.
    if (isForceUpdate)
        for (size_t i = 0; i < _pageTabList.size(); ++i)
            if (static_cast<Category>(i) != PageCategory) _pageTabList[i].Page->IsRefreshRequest = true;
    ChangePage(PageCategory, isForceUpdate);
}

void SocialTopView::ChangePage(Category category, bool isForceUpdate) {
    PageCategory = category;
    PageTab& chosen = Tab(category);
    // The addresses can be compared because chosen refers to an element of this same list, so one
    // page ends up active.
    for (const PageTab& tab : _pageTabList) tab.Page->GetObject().SetActive(&tab == &chosen);
    _pageTabGroup->ChangeActiveButton(chosen.Toggle.Get());
    _btnSearch->SetOnSilently(false);  // so that it can be tapped again
    // The exchange returns false on the first call only, so the page the view opens with is marked
    // as the first. From then on taps and events are let through.
    if (!std::exchange(_isReady, true)) chosen.Page->IsFirstPage = true;
    chosen.Page->Refresh(isForceUpdate);
}

void SocialTopView::OnToggle(const engine::Toggle& toggle, Category category) {
    // A toggle that goes off also reports a change. Acting on that would open the page being left.
    if (_isReady && toggle.IsOn()) OnTapped(category);
}

void SocialTopView::OnTapped(Category category) {
    // The retry belongs to taps and not to ChangePage. A failed request ends in Refresh, which
    // calls ChangePage, so a retry there could repeat failing requests without end.
    if (category == Category::Guild || category == Category::Gigant)
        SceneSocial::Current()->RetryMissingGuild();
    ChangePage(category, false);
}

void SocialTopView::OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) {
    // Before setup there are no pages to receive the event.
    if (!_isReady) return;
    // Updates the tabs and the badge first; the open page then gets the event as well.
    if (type == GameEventType::SocialPlayerDataChanged) Refresh(false);
    Tab(PageCategory).Page->OnGameEvent(type, param, object);
}

}  // namespace game
