/*
 * Applies the server's messages about other players to the client's records: full data replaces or
 * removes a record, while a follow list only turns one flag on or off. Both ways create the record
 * of a player who isn't known yet, so a flag can be set before his full data has come.
 */
#include "data/playerdata/SocialPlayerList.h"

#include "data/protocol/schema/PlayerData.pb.h"

namespace game {

void SocialPlayerDataShadowListEx::UpdateDirtyData(const Msg::SocialPlayerData& data) {
    const auto player = GetData(data.vobid(), true);
    player->CopyFrom(data);
    player->LastUpdateTime = MsgShadowHelper::GetLocalDateTimeNow();
}

void SocialPlayerDataShadowListEx::UpdateSocialPlayerDirtyData(
    const MessageList<Msg::SocialPlayerData>& dataList) {
    for (const auto& data : dataList) {
        if (data.deleted()) {
            RemoveData(data.vobid());
        } else {
            UpdateDirtyData(data);
        }
    }
}

bool SocialPlayerDataShadowListEx::UpdateFollowingPeopleList(
    const MessageList<Msg::SimpleSocialPlayerData>& dataList) {
    return Mark(dataList, &SocialPlayerDataShadowEx::IsFollowingPerson);
}

bool SocialPlayerDataShadowListEx::UpdateFollowerList(
    const MessageList<Msg::SimpleSocialPlayerData>& dataList) {
    return Mark(dataList, &SocialPlayerDataShadowEx::IsFollower);
}

void SocialPlayerDataShadowListEx::ForgetFollows() {
    for (const auto& player : AllData()) player->IsFollowingPerson = player->IsFollower = false;
}

bool SocialPlayerDataShadowListEx::Mark(const MessageList<Msg::SimpleSocialPlayerData>& dataList,
                                        bool SocialPlayerDataShadowEx::*isMarked) {
    // The member pointer picks the flag, so both follow lists share this loop. An entry with
    // deleted set clears the flag, and it too creates a record when there was none.
    for (const auto& data : dataList) GetData(data.vobid(), true).get()->*isMarked = !data.deleted();
    return !dataList.empty();
}

}  // namespace game
