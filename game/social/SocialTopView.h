#pragma once

#include <array>

#include "engine/controls/Toggle.h"
#include "framework/widget/ButtonExtension.h"
#include "framework/widget/CustomToggleGroup.h"
#include "game/social/PageContent.h"
#include "game/social/SocialView.h"

namespace game {

// The half with the tabs: guilds, their titans, and who follows whom.
class SocialTopView : public SocialView {
public:
    // By category.
    static constexpr std::array<const char*, 5> Pages{"Social/PageGuild", "Social/PageGuildSearch",
                                                      "Social/PageGuildCreate", "Social/PageTitanLog",
                                                      "Social/PageFollower"};

    SocialTopView() : SocialView("_btnChat", UiSound::Play_ui_select_a, UiSound::Play_ui_select_a) {}

    Category PageCategory = Category::Follow;
    // Whether the row of tabs has that page now. Some pages are only for members of a guild, others only for
    // players without a guild.
    static bool HasTab(Category category);

    void ChangePage(Category category, bool isForceUpdate);
    void Refresh(bool isForceUpdate) override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

protected:
    void OnSetup(std::optional<Category> category) override;

private:
    struct PageTab {
        engine::Ref<engine::Toggle> Toggle;
        engine::Ref<PageContent> Page;
    };
    PageTab& Tab(Category category) { return _pageTabList[static_cast<size_t>(category)]; }
    void MakePages();
    void BindLocks();
    void OnToggle(const engine::Toggle& toggle, Category category);
    void OnTapped(Category category);

    engine::Field<CustomToggleGroup> _pageTabGroup{this, "_pageTabGroup"};
    engine::Fields<engine::Toggle> _tabs{this, "_pageTab"};
    engine::Field<engine::Toggle> _btnSearch{this, "_btnSearch"};
    engine::Field<engine::Object> _pages{this, "_pages"}, _followBadge{this, "_followBadge"},
        _guildSearchLock{this, "_guildSearchLock"}, _guildCreationLock{this, "_guildCreationLock"};
    engine::Field<engine::Button> _btnLockGuildSearch{this, "_btnLockGuildSearch"},
        _btnLockGuildCreate{this, "_btnLockGuildCreate"};

    std::array<PageTab, Pages.size()> _pageTabList;
    engine::Vec2 _tabMenuPos, _tabSize;
    bool _isReady = false;
};

}  // namespace game
