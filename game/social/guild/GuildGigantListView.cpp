/*
 * Fills the card of the guild's titan and keeps its time, HP and buttons up to date.
 * SetGigantMstId() loads the fixed data of the titan and ranks the damage from the cached battle
 * logs. UpdateUI() adds the changing part from the player's guild boss data, both at once and
 * every half second. The ranking isn't part of that timer, so it changes only with the next
 * SetGigantMstId().
 */
#include "game/social/guild/GuildGigantListView.h"

#include <algorithm>

#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"
#include "game/arena/DialogTitanMoreLog.h"
#include "game/assets/AssetManager.h"
#include "game/avatar/SocialUtility.h"
#include "game/chara/CharaUtility.h"
#include "game/social/guild/TitanRanking.h"

namespace game {

void GuildGigantListView::Awake() {
    BindDelayedTap(*_btnGo,
                   [] { TransitionManager::Instance()->ChangeScene(TransitionManager::TITAN_SCENE); });
    BindDelayedTap(*_btnDamageRank, [this] {
        DialogManager::Instance()->OpenDialog<DialogTitanMoreLog>(
            DialogType::TitanMoreLog, [this](auto& dialog) { dialog.Request(_damageList); });
    });
    Every(0.5f, [this] { UpdateUI(); });
}

void GuildGigantListView::SetGigantMstId(int32_t id, const std::vector<Msg::GuildMemberInfo>& members) {
    gigantMstId_ = id;
    const TitanQuestData* titan = QuestMstDataManager::Instance()->GetTitanData(id);
    // For an unknown id the rest of the card is left alone. On a fresh card maxHp_ is then still
    // 0, which keeps UpdateUI() from doing anything.
    if (!titan) return;
    maxHp_ = titan->MaxHp;
    _name->SetText(Localize(titan->NameId));
    _hpMax->SetText(std::to_string(maxHp_));
    _iconAttribute->SetSprite(CharaUtility::GetAttributeIcon(titan->Attribute, false));
    _icon->SetSprite(AssetManager::Instance()->LoadTitanIcon(id));
    // The first Level children are shown: at level 3 of 5 children, 0 to 2 are on and 3 and 4 are
    // off.
    for (int i = 0; i < _rarityNode->ChildCount(); ++i) _rarityNode->Child(i).SetActive(i < titan->Level);

    std::vector<const Msg::GuildBossBattleLog*> logs;
    for (const auto& [logId, log] : Social().GuildBossBattLogCacheList) logs.push_back(log.get());
    _damageList = RankTitanDamage(logs, members);
    ShowRanking();
    UpdateUI();
}

void GuildGigantListView::ShowRanking() {
    // Labels without a member are emptied, so that no name from an earlier titan stays.
    for (int i = 0; i < _battleLogList.Count(); ++i)
        _battleLogList[i]->SetText(i < static_cast<int>(_damageList.size()) ? _damageList[i].Name : "");
    _attackerMessage->SetActive(_damageList.empty());
    _myBattleLogPoint->GetObject().SetActive(!_damageList.empty());
    // Searches the whole ranking and not just the names on the card, so a player further down
    // still sees his rank. Without an entry he gets a dash.
    const auto own = std::ranges::find(_damageList, PlayerManager::Player()->VobId, &TitanDamageList::VobId);
    _myBattleLogPoint->SetText(Localize("Social_chat_text_16") + " : " +
                               (own == _damageList.end() ? "-" : std::to_string(own->Rank)));
}

void GuildGigantListView::UpdateUI() {
    const Player* player = PlayerManager::Player();
    // The timer may fire before a titan is set. The test of maxHp_ also keeps the division for the
    // gauge from dividing by zero.
    if (gigantMstId_ < 1 || maxHp_ < 1 || !player) return;
    const PlayerGuildBossInfoShadow& titan = player->SocialAttr->GuildBossInfo;
    const bool isActive = titan.KillTime <= 0 && titan.EndTime >= DateTimeUtil::GetNowTimestamp();
    _timeHud->SetActive(isActive);
    _btnGo->GetObject().SetActive(isActive);
    _btnAgregating->GetObject().SetActive(!isActive);

    // Damage beyond the maximum counts as 0 HP left. With 1000 HP and 250 damage, 750 are left and
    // the gauge is scaled to 0.25.
    const int32_t left = std::max(maxHp_ - titan.Damage, 0);
    _hp->SetText(std::to_string(left));
    // The gauge shows the damage, not the HP that are left.
    _hpGauge->place.SetScale({1 - static_cast<float>(left) / static_cast<float>(maxHp_), 1});
    _remainTime->SetText(SocialUtility::GetNextTimeFormat(titan.EndTime));
}

}  // namespace game
