#pragma once

#include <vector>

#include "engine/controls/Button.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/dialog/DialogBehaviour.h"

namespace game {

// A row of DialogPvpRank.
class DialogPvpRankNode : public engine::ListCell {
public:
    void SetData(int32_t rank);

private:
    engine::Field<engine::Image> _playerIcon{this, "_playerIcon"};
    engine::Field<engine::Text> _rankNum{this, "_rankNum"}, _playerName{this, "_playerName"},
        _guildName{this, "_guildName"}, _trophyNum{this, "_trophyNum"};
};

// How a ranking of the arena will look, with ten made-up players. No screen opens it yet.
class DialogPvpRank : public DialogBehaviour, public engine::Rows<DialogPvpRankNode> {
public:
    static constexpr float CELL_SIZE = 80;

    void Init() override;
    void FadeIn(Action onComplete) override;
    bool Close() override;  // does nothing until the list is filled

    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(_rankPlayerIds.size()); }
    float GetCellViewSize(engine::RecyclingList&, int) override { return CELL_SIZE; }

private:
    engine::Routine Load();

    engine::Field<DialogPvpRankNode> _rankNodePrefab{this, "_rankNodePrefab"};
    engine::Field<engine::RecyclingList> _rankScroller{this, "_rankScroller"};
    engine::Field<engine::Button> _okButton{this, "_okButton"};
    engine::Field<engine::Object> _scrollRect{this, "_scrollRect"}, _bottomRect{this, "_bottomRect"};
    std::vector<int64_t> _rankPlayerIds;
    bool _isInitialized = false;
};

// How the rewards for a place in the ranking will look. No screen opens it yet.
class DialogPvpRankReward : public DialogBehaviour {
public:
    void Init() override;

private:
    engine::Field<engine::Button> _okButton{this, "_okButton"}, _backButton{this, "_backButton"};
    engine::Field<engine::Object> _rewardPanel{this, "_rewardPanel"};
};

}  // namespace game
