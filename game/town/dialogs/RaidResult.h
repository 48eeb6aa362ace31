#pragma once

#include "engine/controls/Button.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Text.h"
#include "game/avatar/SocialAvatarIcon.h"

namespace game {

// A fight of the arena's log. A lost defence can be avenged a few times.
class RaidResult : public engine::ListCell {
public:
    int32_t Id = 0;  // of the log's entry

    static RaidResult* Create(engine::Object* parent);  // hidden, as the template of a list
    void Set() { GetObject().SetActive(true); }
    void Refresh(int32_t logId);

    void Awake() override;

private:
    void Revenge() const;
    void ShowTarget() const;

    engine::Field<engine::Object> _backImage{this, "_backImage"}, _winPanel{this, "_winPanel"},
        _lostPanel{this, "_lostPanel"};
    engine::Field<SocialAvatarIcon> _playerIcon{this, "_playerIcon"};
    engine::Field<engine::Text> _dateText{this, "_dateText"}, _nameText{this, "_nameText"},
        _raidText{this, "_raidText"}, _trophyNum{this, "_trophyNum"}, _elixirNum{this, "_elixirNum"};
    engine::Field<engine::Button> _revengeButton{this, "_revengeButton"},
        _playerInfoButton{this, "_playerInfoButton"};
};

}  // namespace game
