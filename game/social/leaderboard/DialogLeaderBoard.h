#pragma once

#include <array>

#include "engine/controls/Toggle.h"
#include "engine/graphics/Canvas.h"
#include "framework/dialog/ClosableDialog.h"
#include "game/social/leaderboard/LeaderBoardRows.h"
#include "game/social/leaderboard/OwnRanks.h"

namespace game {

// The rankings of the arena's players and of the guilds. Below each list stands the rank of the player or of
// his guild.
class DialogLeaderBoard : public ClosableDialog, public engine::ListSource {
public:
    enum class ListType { Player = 0, Guild = 1 };

    void SetData(ListType type);  // which list is shown first; without this call the players'

    void Init() override;
    void FadeIn(Action onComplete) override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

    int GetNumberOfCells(engine::RecyclingList& list) override;
    float GetCellViewSize(engine::RecyclingList& list, int dataIndex) override;
    engine::ListCell* GetCellView(engine::RecyclingList& list, int dataIndex, int cellIndex) override;

private:
    using Toggles = engine::Fields<engine::Toggle>;
    using Button = engine::Field<engine::Button>;
    using List = engine::Field<engine::RecyclingList>;

    // `chosen` is called with the number of the tab that was switched on.
    void BindTabs(const Toggles& tabs, void (DialogLeaderBoard::*chosen)(int));
    void ChangeCategoryList(int type);
    void ChangePlayerRanking(int type);
    void ChangeGuildRanking(int type);
    void Refresh(bool isActiveCellOnly);
    engine::Routine UpdateList(ListType type, bool isActiveCellOnly);
    static engine::RoutineOf<PlayerRankListData> Fetch();
    static engine::RoutineOf<GuildRankListData> Fetch(Msg::GuildRankType type);

    List& Scroller(ListType type) { return type == ListType::Guild ? _scrollerGuild : _scrollerPlayer; }
    GuildRankListData& GuildRanks() { return _guildRankListData[static_cast<size_t>(_guildRankingType)]; }

    Toggles _topTabList{this, "_topTabList"}, _playerRankingTypeTabList{this, "_playerRankingTypeTabList"},
        _guildRankingTypeTabList{this, "_guildRankingTypeTabList"};
    engine::Fields<engine::Object> _categoryNodeList{this, "_categoryNodeList"};
    Button _btnPlayerRankType2Lock{this, "_btnPlayerRankType2Lock"},
        _btnPlayerRankType3Lock{this, "_btnPlayerRankType3Lock"};
    List _scrollerPlayer{this, "_scrollerPlayer"}, _scrollerGuild{this, "_scrollerGuild"};
    engine::Field<LeaderBoardPlayerListView> _playerCellView{this, "_playerCellView"};
    engine::Field<LeaderBoardGuildListView> _guildCellView{this, "_guildCellView"};
    engine::Field<PlayerRanking> _playerRankInfo{this, "_playerRankInfo"};
    engine::Field<GuildRanking> _guildRankInfo{this, "_guildRankInfo"};
    engine::Field<engine::CanvasGroup> _footerPlayer{this, "_playerRankInfo"},
        _footerGuild{this, "_guildRankInfo"};

    ListType _listType = ListType::Player, _firstListType = ListType::Player;
    PlayerRankingType _playerRankingType = PlayerRankingType::Trophy;
    Msg::GuildRankType _guildRankingType = Msg::GuildRankType_ByTrophy;
    PlayerRankListData _playerRankListData;
    std::array<GuildRankListData, 3> _guildRankListData;  // by GuildRankType
    bool _isInit = false;  // the first list is shown; before that, taps on tabs do nothing
};

}  // namespace game
