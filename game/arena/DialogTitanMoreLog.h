#pragma once

#include <vector>

#include "data/playerdata/AnswerExtensions.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/ClosableDialog.h"
#include "game/avatar/SocialAvatarIcon.h"

namespace game {

// A row of the ranking: a member of the guild, and the damage that he has done to the titan.
class TitanMoreLog : public engine::Component {
public:
    void Setup(const TitanDamageList& entry);

private:
    engine::Field<SocialAvatarIcon> Icon{this, "Icon"};
    engine::Field<engine::Text> PlayerName{this, "PlayerName"}, Damage{this, "Damage"}, Rank{this, "Rank"};
    engine::Field<engine::Image> RankBG{this, "RankBG"};
};

// The ranking of all members who have done damage to the titan.
class DialogTitanMoreLog : public ClosableDialog {
public:
    DialogTitanMoreLog() : ClosableDialog("_okButton", UiSound::Play_ui_select_a, BindTap) {}
    void Request(const std::vector<TitanDamageList>& damageList);

private:
    engine::Field<engine::Object> _prefabLog{this, "_prefabLog"}, _contentRect{this, "_contentRect"},
        _nobody{this, "_nobody"};
};

}  // namespace game
