#pragma once

#include <vector>

#include "data/playerdata/AnswerExtensions.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/widget/CustomButton.h"

namespace game {

// The card of the guild's titan: its HP, the members who have done the most damage, and a button that leads
// to the fight.
class GuildGigantListView : public engine::Component {
public:
    int32_t GigantMstId() const { return gigantMstId_; }
    void SetGigantMstId(int32_t id, const std::vector<Msg::GuildMemberInfo>& members);

    void Awake() override;

private:
    using Text = engine::Field<engine::Text>;
    using Object = engine::Field<engine::Object>;

    void ShowRanking();
    void UpdateUI();

    Text _name{this, "_name"}, _hp{this, "_hp"}, _hpMax{this, "_hpMax"}, _remainTime{this, "_remainTime"},
        _myBattleLogPoint{this, "_myBattleLogPoint"};
    engine::Field<engine::Image> _icon{this, "_icon"}, _iconAttribute{this, "_iconAttribute"};
    engine::Field<engine::Button> _btnGo{this, "_btnGo"}, _btnAgregating{this, "_btnAgregating"};
    engine::Field<CustomButton> _btnDamageRank{this, "_btnDamageRank"};
    Object _hpGauge{this, "_hpGauge"}, _rarityNode{this, "_rarityNode"}, _timeHud{this, "_timeHud"},
        _attackerMessage{this, "_attackerMessage"};
    // The names of the best three members.
    engine::Fields<engine::Text> _battleLogList{this, "_battleLogList"};

    int32_t gigantMstId_ = 0, maxHp_ = 0;
    std::vector<TitanDamageList> _damageList;
};

}  // namespace game
