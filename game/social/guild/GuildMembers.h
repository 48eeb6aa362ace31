#pragma once

#include <map>
#include <optional>
#include <vector>

#include "data/protocol/schema/GameData.pb.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/widget/SortMenu.h"
#include "game/social/guild/GuildMemberListView.h"

namespace game {

// The list of a guild's members, which the player can sort. In his own guild he can remove members here, or
// change their ranks.
class GuildMembers : public engine::Component, public engine::Rows<GuildMemberListView> {
public:
    void SetGuild(const Msg::GuildInfo& guild, std::vector<Msg::GuildMemberInfo> members);
    void ShowMemberNum(const Msg::GuildInfo& guild);

    // The rank of each member, by account. The member with the most trophies has rank 1; members without
    // trophies have no rank.
    static std::map<int64_t, int32_t> RankByTrophy(const std::vector<Msg::GuildMemberInfo>& members);

    void Awake() override;
    int GetNumberOfCells(engine::RecyclingList&) override {
        return static_cast<int>(_sortedMemberList.size());
    }

private:
    void UpdateMemberList();
    void AskToDismiss(const Msg::GuildMemberInfo& member);

    engine::Field<engine::RecyclingList> _scroller{this, "_scroller"};
    engine::Field<GuildMemberListView> _baseCellView{this, "_baseCellView"};
    engine::Field<SortMenu> _sortMenu{this, "_sortMenu"};
    engine::Field<engine::Text> _textMemberNum{this, "_textMemberNum"};

    int64_t guildId_ = 0;
    std::vector<Msg::GuildMemberInfo> _guildMemberList, _sortedMemberList;
    std::map<int64_t, int32_t> _rankList;
    std::optional<Msg::GuildMemberInfo> _appointerMemberInfo;  // the player himself; empty for other guilds
};

}  // namespace game
