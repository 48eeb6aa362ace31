#pragma once

#include <ranges>

#include "data/playerdata/ExtendedRecords.h"

namespace game {

// The other players that the client knows of: those it fetched, and those whom the player follows or is
// followed by. Unlike the other lists, this one drops a record when the server deletes it.
class SocialPlayerDataShadowListEx : public SocialPlayerDataShadowList {
public:
    template <class Data>
    using MessageList = google::protobuf::RepeatedPtrField<Data>;

    // All of them in the order of adding, without a copy of the list.
    auto AllData() const {
        return SocialPlayerDataShadowList::AllData() |
               std::views::transform(Extended<SocialPlayerDataShadowEx, SocialPlayerDataShadow>);
    }
    std::shared_ptr<SocialPlayerDataShadowEx> GetData(int64_t vobid) const {
        return Extended<SocialPlayerDataShadowEx>(SocialPlayerDataShadowList::GetData(vobid));
    }
    std::shared_ptr<SocialPlayerDataShadowEx> GetData(int64_t vobid, bool createDataIfNotExist) {
        return Extended<SocialPlayerDataShadowEx>(
            SocialPlayerDataShadowList::GetData(vobid, createDataIfNotExist));
    }
    void RemoveData(int64_t vobid) { Remove(vobid); }

    // Players as the server has just sent them, one or many.
    using SocialPlayerDataShadowList::UpdateDirtyData;
    void UpdateDirtyData(const Msg::SocialPlayerData& data);
    void UpdateSocialPlayerDirtyData(const MessageList<Msg::SocialPlayerData>& dataList);

    // Take those whom the player has begun or ceased to follow, or who have begun or ceased to follow him;
    // all others stay as they are. False when the list is empty.
    bool UpdateFollowingPeopleList(const MessageList<Msg::SimpleSocialPlayerData>& dataList);
    bool UpdateFollowerList(const MessageList<Msg::SimpleSocialPlayerData>& dataList);
    void ForgetFollows();  // clears IsFollowingPerson and IsFollower of all players

private:
    bool Mark(const MessageList<Msg::SimpleSocialPlayerData>& dataList,
              bool SocialPlayerDataShadowEx::*isMarked);
};

}  // namespace game
