#pragma once

#include "engine/controls/ScrollView.h"
#include "engine/motion/Animator.h"
#include "game/social/PageContent.h"
#include "game/social/guild/GuildGigantListView.h"
#include "game/social/guild/GuildInfoView.h"

namespace game {

// The page about the fight of the player's guild against its titan.
class PageGuildGigant : public PageContent {
public:
    void Refresh(bool isForceUpdate) override;

    void Awake() override;

private:
    engine::Routine RefreshProcess();
    void Init();
    void UpdateUI();
    void ShowState();
    void ShowTitan();

    engine::Field<GuildInfoView> _guildInfoView{this, "_guildInfoView"};
    engine::Field<engine::ScrollView> _gigantScroller{this, "_gigantScroller"};
    engine::Field<engine::Object> _gigantRootNode{this, "_gigantRootNode"};
    engine::Field<engine::Text> _message{this, "_message"}, _NameAlti{this, "_NameAlti"};
    engine::Field<engine::Animator> _animator{this, "_animator"};

    engine::Ref<GuildGigantListView> _gigantListView;
    int64_t rankedGuildId_ = 0;  // the guild whose fights the card shows
};

}  // namespace game
