/*
 * Shows how a guild boss fight ended, all from one answer of the server. Setup stores a copy of
 * it, colours the state and then lets four steps fill in the figure, the boss, the score and the
 * rewards. The boss's name and full HP come from the quest master data, found by the boss id. The
 * ranking button reads the stored copy later, so Setup has to come before any tap.
 */
#include "game/arena/DialogTitan.h"

#include "data/masterdata/QuestMstDataManager.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/motion/Figure.h"
#include "engine/render/Material.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/arena/DialogTitanMoreLog.h"
#include "game/arena/TitanView.h"
#include "game/reward/BaseRewardIconView.h"

namespace game {

void DialogTitan::Init() {
    DialogBehaviour::Init();
    BindTap(*_okButton, [this] { Close(); });
    BindTap(*_rankingButton, [this] { OnClickRanking(); });
}

void DialogTitan::Setup(const Msg::GetGuildBossRewardAns& answer) {
    // Copied, because the caller's answer need not live until the ranking button is tapped.
    response = std::make_shared<Msg::GetGuildBossRewardAns>(answer);
    const engine::Color color = GetGuildBossRewardAnsExtensions::GetStateColor(answer);
    _stateBG->SetColor(color);
    _state->SetColor(color);
    _state->SetText(Localize(answer.is_killed() ? "GuildTitans_text_16" : "GuildTitans_text_17"));
    SetupBossOsvek();
    SetupBossInfo();
    SetupScore();
    SetupRewards();
}

// Shows the titan as a still figure, which is grey when the titan has been killed.
void DialogTitan::SetupBossOsvek() {
    engine::Object* titan = TitanView::MakeFigure(response->boss_id(), *_titanOsvek);
    auto* figure = titan ? titan->GetBelow<engine::Figure>() : nullptr;
    // Covers both a titan without a figure object and an object with no Figure below it; the rest
    // of the dialog is still filled.
    if (!figure) return;
    figure->SetSpeed(0);
    if (response->is_killed()) figure->SetMaterial({.look = engine::Material::Look::Grey});
}

void DialogTitan::SetupBossInfo() {
    const TitanQuestData* titan = QuestMstDataManager::Instance()->GetTitanData(response->boss_id());
    // For an unknown boss id the HP, name and rarity stay as the layout has them.
    if (!titan) return;
    // The bar's width is read before ShowHp can change the bar, and is passed along with the HP
    // left and the maximum.
    TitanView::ShowHp(*_titanHpNum, *_titanHpBar, _titanHpBar->place.Size().x, response->boss_left_hp(),
                      titan->MaxHp);
    TitanView::ShowKind(*titan, *_titanName, *_titanAttribute, *_rarityPanel, *_rarityRect);
}

void DialogTitan::SetupScore() {
    _gigantPoint->SetText(std::to_string(response->current_battle_point()));
    _maxDamage->SetText(std::to_string(response->max_damage()));
    _totalDamage->SetText(std::to_string(response->total_damage()));
    _rank->SetText(std::to_string(response->rank()));
}

void DialogTitan::SetupRewards() {
    // The player's characters are passed in as well, since the list of rewards is worked out from
    // them and the answer together.
    for (const Msg::PackObjData& reward :
         GetGuildBossRewardAnsExtensions::GetRewards(*response, *PlayerManager::Player()->CharaAttr))
        AchievementReward::Create(reward, rewardContent.Get(), PackObjHelper::IconType::Small);
}

void DialogTitan::OnClickRanking() {
    DialogManager::Instance()->OpenDialog<DialogTitanMoreLog>(DialogType::TitanMoreLog, [this](auto& dialog) {
        // Works the list out from the stored answer at the time of the tap. It reads this dialog's
        // response, so the dialog must still exist when the function runs.
        dialog.Request(GetGuildBossRewardAnsExtensions::GetDamageList(*response));
    });
}

}  // namespace game
