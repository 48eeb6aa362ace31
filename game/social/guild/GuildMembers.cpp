#include "game/social/guild/GuildMembers.h"

#include <algorithm>

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/base/Format.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameEvent.h"
#include "framework/widget/RecycleListView.h"
#include "game/avatar/SocialUtility.h"
#include "game/social/guild/DialogGuildMemberSetting.h"
#include "game/social/guild/GuildRequest.h"

namespace game {

void GuildMembers::Awake() {
    _sortMenu->SetKeys(SocialDefine::GuildMemberSortTypeList);
    _sortMenu->OnSortMenuChangedEvent.Add(*this, [this] { UpdateMemberList(); });
    _scroller->onCellCreated.Add(*this, [this](engine::RecyclingList&, engine::ListCell& cell) {
        auto& row = static_cast<GuildMemberListView&>(cell);
        row.OnDismiss.Add(*this, [this](const Msg::GuildMemberInfo& member) { AskToDismiss(member); });
        row.OnSetting.Add(*this, [this](const Msg::GuildMemberInfo& member) {
            if (_appointerMemberInfo && _appointerMemberInfo->member_type() >= Msg::SubLeader)
                DialogGuildMemberSetting::Open(*_appointerMemberInfo, member);
        });
    });
    SetRows(*_baseCellView, [this](GuildMemberListView& row, int index) {
        const Msg::GuildMemberInfo& member = _sortedMemberList[index];
        row.SetMemberInfo(guildId_, member, _appointerMemberInfo);
        if (const auto rank = _rankList.find(member.vobid()); rank != _rankList.end())
            row.SetRankNo(rank->second);
    });
    _scroller->SetSource(this);
}

std::map<int64_t, int32_t> GuildMembers::RankByTrophy(const std::vector<Msg::GuildMemberInfo>& members) {
    std::map<int64_t, int32_t> ranks;
    for (const auto& member : SocialUtility::SortGuildMemberList(members, GuildMemberSortType::Trophy, true))
        if (member.trophy() > 0) ranks.emplace(member.vobid(), static_cast<int32_t>(ranks.size()) + 1);
    return ranks;
}

void GuildMembers::ShowMemberNum(const Msg::GuildInfo& guild) {
    _textMemberNum->SetText(engine::Format("{0}/{1}", guild.member_num(), GameRules().GuildMemberMax));
}

void GuildMembers::SetGuild(const Msg::GuildInfo& guild, std::vector<Msg::GuildMemberInfo> members) {
    guildId_ = guild.guild_id();
    ShowMemberNum(guild);
    _guildMemberList = std::move(members);
    _rankList = RankByTrophy(_guildMemberList);
    const auto self =
        std::ranges::find(_guildMemberList, PlayerManager::Player()->VobId, &Msg::GuildMemberInfo::vobid);
    _appointerMemberInfo.reset();
    if (self != _guildMemberList.end()) _appointerMemberInfo = *self;
    UpdateMemberList();
}

void GuildMembers::UpdateMemberList() {
    _sortedMemberList = SocialUtility::SortGuildMemberList(
        _guildMemberList, _sortMenu->Key<GuildMemberSortType>(), _sortMenu->IsDescSort);
    RecycleScrollerExtension::RefreshList(*_scroller);
}

void GuildMembers::AskToDismiss(const Msg::GuildMemberInfo& member) {
    AskWithoutMarkup("Social_guild_text_67", Localize("Social_guild_text_68", member.name()),
                     Guard([this, id = member.vobid()] {
                         Msg::KickGuildMemberReq message;
                         message.set_target_vobid(id);
                         StartRoutine(GuildRequest<Msg::KickGuildMemberAns>(message, [](const auto&) {
                             GameEvent::Trigger(GameEventType::GuildStateChanged);
                         }));
                     }));
}

}  // namespace game
