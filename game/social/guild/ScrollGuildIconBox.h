#pragma once

#include <vector>

#include "data/masterdata/PlayerMstDataManager.h"
#include "engine/controls/Button.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Image.h"
#include "engine/objects/Routine.h"

namespace game {

// A cell with a symbol or a pattern.
class GuildIconCell : public engine::ListCell {
public:
    void SetIcon(const std::string& name);
    void OnDestroy() override { load_.Stop(); }

private:
    engine::RoutineRef load_;
};

// Chooses the symbol or the pattern of a guild's emblem: the icon in the middle of a ring.
class ScrollGuildIconBox : public engine::Component, public engine::Rows<GuildIconCell> {
public:
    engine::Event<> OnChanged;  // by the player

    int32_t SelectedId() const;
    void SetCurrentId(int32_t id);  // the first one when there is none of that id

    void Awake() override;
    void LateUpdate() override;
    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(icons_.size()); }

private:
    void Step(int by);
    void ShowDepth();

    engine::Setting<int32_t> Type{this, "Type", 1};  // 1 symbols, 2 patterns
    engine::Field<engine::RecyclingList> _scroller{this, "_scroller"};
    engine::Field<GuildIconCell> _baseCell{this, "_baseCell"};
    engine::Field<engine::Button> _btnArrowL{this, "_btnArrowL"}, _btnArrowR{this, "_btnArrowR"};

    std::vector<const GuildAvatarMstData*> icons_;
    int Index = 0;
    bool isToMove_ = true;  // the list still has to scroll to Index
};

}  // namespace game
