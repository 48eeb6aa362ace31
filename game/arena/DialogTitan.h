/*
 * Joins one answer about a guild boss with the layout objects that display it. Setup stores the
 * answer, and each private step then reads its share from there, so none of them may run earlier.
 */
#pragma once

#include <memory>

#include "data/playerdata/AnswerExtensions.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"

namespace game {

// How the guild's last titan ended, and what the player has earned by it.
class DialogTitan : public DialogBehaviour {
public:
    // Takes its own copy, so the caller may drop the answer afterwards.
    void Setup(const Msg::GetGuildBossRewardAns& answer);
    void Init() override;

private:
    void SetupBossOsvek();  // the titan's figure
    void SetupBossInfo();
    void SetupScore();
    void SetupRewards();
    void OnClickRanking();

    engine::Field<engine::Image> _rarityPanel{this, "_rarityPanel"}, _titanAttribute{this, "_titanAttribute"},
        _stateBG{this, "_stateBG"};
    engine::Field<engine::Text> _titanName{this, "_titanName"}, _titanHpNum{this, "_titanHpNum"},
        _state{this, "_state"}, _gigantPoint{this, "_gigantPoint"}, _maxDamage{this, "_maxDamage"},
        _totalDamage{this, "_totalDamage"}, _rank{this, "_rank"};
    engine::Field<engine::Object> _rarityRect{this, "_rarityRect"}, _titanHpBar{this, "_titanHpBar"},
        _titanOsvek{this, "_titanOsvek"}, rewardContent{this, "rewardContent"};
    engine::Field<engine::Button> _okButton{this, "_okButton"}, _rankingButton{this, "_rankingButton"};

    // Null until Setup has run. The private methods use it without a check, and const keeps them
    // from changing what the others read.
    std::shared_ptr<const Msg::GetGuildBossRewardAns> response;
};

}  // namespace game
