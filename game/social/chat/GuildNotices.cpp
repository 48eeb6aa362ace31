/*
 * Fills two kinds of notice rows in the guild's chat from posts looked up by their id. The post's
 * type picks the text and colour, and SParam_Str holds a serialized protobuf message: the battle
 * result at the end of a titan, or the applicant's player data for a request to join. The first
 * kind ranks the members' damage in a nested list; the second passes the leader's yes or no to
 * OnReply and sends nothing itself.
 */
#include "game/social/chat/GuildNotices.h"

#include <algorithm>

#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"
#include "engine/base/Format.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "framework/widget/RecycleListView.h"
#include "game/avatar/PlayerInfo.h"
#include "game/avatar/SocialUtility.h"
#include "game/social/leaderboard/RankLists.h"

namespace game {
namespace {

// Both outcomes, killed and escaped, come with a battle result; the height of a row and its
// visible parts depend on this test.
bool IsTitansEnd(int32_t postType) {
    return postType == Msg::GuildBossIsKilled || postType == Msg::GuildBossIsEscaped;
}

std::shared_ptr<GuildPostShadowEx> Post(int32_t postId) { return Social().GetGuildPostData(postId); }

ChatSystemMessage NoticeOf(const GuildPostShadowEx& post) {
    const int32_t type = post.PostType;
    return SocialDefine::ChatSystemMsgList[static_cast<Msg::PostType>(type)];
}

void Show(engine::Text& text, const GuildPostShadowEx& post) {
    const ChatSystemMessage notice = NoticeOf(post);
    text.SetText(Localize(notice.TextId, post.TargetName_Str));
    text.SetColor(notice.Color);
}

}  // namespace

void ChatGigantRankingElement::SetData(int32_t rank, const std::string& name, int32_t damage) {
    _rankNoText->SetText(engine::Format("[ {0} ]", rank));
    _name->SetText(name);
    _point->SetText(std::to_string(damage));
}

void ChatSystemMsg1ListView::Awake() {
    SetRows(*_rankListElementBase, [this](ChatGigantRankingElement& row, int index) {
        const RankData& member = _rankDataList[index];
        row.SetData(member.Rank, member.Name, member.Point);
    });
    _gigantResultScroller->SetSource(this);
}

// A plain notice is 70 high. At a titan's end the info box and a gap are added: with a box of 300
// that makes 70 + 300 + 6 = 376.
float ChatSystemMsg1ListView::GetHeight(int32_t postType) const {
    constexpr float Line = 70, Spacing = 6;
    return Line + (IsTitansEnd(postType) ? _gigantInfoTr->place.Size().y + Spacing : 0);
}

void ChatSystemMsg1ListView::SetPostId(int32_t postId) {
    const auto post = Post(postId);
    if (!post || post->PostType == Msg::UnknownPostType) return;
    Show(*_message, *post);
    _time->SetText(SocialUtility::GetElapsedTimeFormat(post->PostTime));
    _gigantInfoTr->SetActive(IsTitansEnd(post->PostType));
    if (IsTitansEnd(post->PostType)) ShowFight(*post);
}

void ChatSystemMsg1ListView::ShowFight(const GuildPostShadowEx& post) {
    Msg::GuildBossBattleResult result;
    // A failed parse can leave a half-filled message, so it is cleared and the list is shown
    // empty.
    if (!result.ParseFromString(post.SParam_Str)) result.Clear();
    // Members with equal damage keep their order from the message. Damages, ranks and rows share
    // one index from here on, so the sort has to come before they are built: damages of 50, 90 and
    // 70 give rows of 90, 70 and 50.
    std::ranges::stable_sort(*result.mutable_damage_data_list(), std::greater(),
                             &Msg::GuildBossBattleResult::DamageData::damage);
    std::vector<int32_t> damages;
    for (const auto& member : result.damage_data_list()) damages.push_back(member.damage());
    const std::vector<int32_t> ranks = RanksOf(damages);
    _rankDataList.clear();
    for (int i = 0; i < result.damage_data_list_size(); ++i)
        _rankDataList.push_back({result.damage_data_list(i).name(), damages[static_cast<size_t>(i)],
                                 ranks[static_cast<size_t>(i)]});
    _pointText->SetText(std::to_string(result.current_battle_point()));
    _gigantResultScroller->ReloadData();
}

void ChatSystemMsg2ListView::Awake() {
    BindDelayedTap(*_btnInfo, [this] { ShowPlayer(_vobId); });
    // The handlers read _postId at the tap, so a reused row answers for the post that was set
    // last.
    BindTap(*_btnOk, UiSound::None, [this] { OnReply(_postId, true); });
    BindTap(*_btnNo, UiSound::None, [this] { OnReply(_postId, false); });
}

void ChatSystemMsg2ListView::SetPostId(int32_t postId, bool isLeader) {
    _postId = postId;
    _btnOk->SetInteractable(isLeader);
    _btnNo->SetInteractable(isLeader);
    const auto post = Post(postId);
    if (!post) return;
    _vobId = post->TargetVobid;
    Show(*_message, *post);

    Msg::SocialPlayerData player;
    if (!player.ParseFromString(post->SParam_Str)) player.Clear();
    _name->SetText(player.name());
    _guildName->SetText(player.guild_name());
    _trophy->SetText(std::to_string(player.trophy()));
    _playTime->SetText(SocialUtility::GetElapsedTimeFormat(player.last_login_time()));
    _playerVobId->SetText(engine::Format("ID:{0}", player.vobid()));
    _level->SetText(std::to_string(player.level()));
    _avatarIcon->SetData(AvatarIconData(player.icon_data()));
}

}  // namespace game
