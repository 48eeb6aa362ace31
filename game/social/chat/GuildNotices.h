#pragma once

#include <vector>

#include "data/playerdata/ExtendedRecords.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/widget/CustomButton.h"
#include "game/avatar/SocialAvatarIcon.h"

// The notices in the guild's chat, which come from the game, not from members.
namespace game {

// A row with the damage that a member has done to the titan.
class ChatGigantRankingElement : public engine::ListCell {
public:
    void SetData(int32_t rank, const std::string& name, int32_t damage);

private:
    engine::Field<engine::Text> _rankNoText{this, "_rankNoText"}, _name{this, "_name"},
        _point{this, "_point"};
};

// A notice of what happened in the guild. At the end of a titan it lists each member's damage.
class ChatSystemMsg1ListView : public engine::ListCell, public engine::Rows<ChatGigantRankingElement> {
public:
    void SetPostId(int32_t postId);
    float GetHeight(int32_t postType) const;

    void Awake() override;
    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(_rankDataList.size()); }

private:
    struct RankData {
        std::string Name;
        int32_t Point, Rank;
    };
    void ShowFight(const GuildPostShadowEx& post);

    engine::Field<engine::Text> _message{this, "_message"}, _time{this, "_time"},
        _pointText{this, "_pointText"};
    engine::Field<engine::Object> _gigantInfoTr{this, "_gigantInfoTr"};
    engine::Field<engine::RecyclingList> _gigantResultScroller{this, "_gigantResultScroller"};
    engine::Field<ChatGigantRankingElement> _rankListElementBase{this, "_rankListElementBase"};
    std::vector<RankData> _rankDataList;  // the best first
};

// A player's request to join the guild, which the leader can answer.
class ChatSystemMsg2ListView : public engine::ListCell {
public:
    engine::Event<int32_t, bool> OnReply;  // the post, and whether the player may join

    void SetPostId(int32_t postId, bool isLeader);
    void Awake() override;

private:
    using Text = engine::Field<engine::Text>;
    using Button = engine::Field<engine::Button>;

    Text _message{this, "_message"}, _name{this, "_name"}, _guildName{this, "_guildName"},
        _playerVobId{this, "_playerVobId"}, _playTime{this, "_playTime"}, _trophy{this, "_trophy"},
        _level{this, "Level/Text"};
    Button _btnOk{this, "_btnOk"}, _btnNo{this, "_btnNo"}, _btnInfo{this, "_btnInfo"};
    engine::Field<SocialAvatarIcon> _avatarIcon{this, "_avatarIcon"};
    int32_t _postId = 0;
    int64_t _vobId = 0;
};

}  // namespace game
