/*
 * Puts the opponent's data on the screen and later copies the same data into the battle's
 * parameters. Show keeps its own copy of the message, so WriteTo doesn't depend on how long the
 * server's answer lives. Both go through Team, which gives the cards and the battle's slots the
 * same order.
 */
#include "game/arena/PeerView.h"

#include <array>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/playerdata/AnswerExtensions.h"
#include "game/avatar/SocialUtility.h"

namespace game {
namespace {

// The pointers lead into `peer`, so they hold only as long as that message lives unchanged. A hero
// that the message lacks comes as protobuf's default instance, not as a null pointer.
std::array<const Msg::PvpCharaData*, 5> Team(const Msg::PvpPlayerData& peer) {
    const Msg::PvpDeckData& deck = peer.pvp_deck();
    return {&deck.chara1(), &deck.chara2(), &deck.chara3(), &deck.chara4(), &deck.chara5()};
}

// A guild id below 1 means no guild, and then a name in the message is ignored.
std::string GuildName(const Msg::PvpPlayerData& peer) {
    return peer.guild_id() < 1 ? std::string() : peer.guild_name();
}

}  // namespace

void PeerView::Show(const Msg::PvpPlayerData& peer) {
    peer_ = peer;
    const auto team = Team(peer);
    // The layout may have fewer than five cards but not more, since `slot` also indexes the team's
    // array of five.
    for (int slot = 0; slot < _peerCharaIcon.Count(); ++slot) {
        // Switching a card off and on restarts its animation, if its layout has one.
        engine::Object& card = _peerCharaIcon[slot]->GetObject();
        card.SetActive(false);
        card.SetActive(true);
        _peerCharaIcon[slot]->SetupPeerChara(*team[static_cast<size_t>(slot)], slot);
    }
    _peerProfile->SetData(AvatarIconData(peer.icon_data()));
    _peerName->SetText(peer.name());
    _peerGuildName->SetText(GuildName(peer));
    _peerLevel->SetText(std::to_string(peer.level()));
    _peerPower->SetText(std::to_string(PvpCharaDataExtensions::TotalPower(peer.pvp_deck())));
    _peerTrophy->SetText(std::to_string(peer.trophy()));
    _peerRank->SetText(ArenaRankText(peer.global_pvp_rank()));
}

void PeerView::WriteTo(PuzzleParameter& battle) const {
    if (!peer_) return;
    battle.PeerId = peer_->vobid();
    battle.PeerName = peer_->name();
    battle.PeerGuildName = GuildName(*peer_);
    battle.PeerIconData = peer_->icon_data();
    battle.PeerLevel = peer_->level();
    battle.PeerTrophy = peer_->trophy();
    battle.PeerPower = static_cast<float>(PvpCharaDataExtensions::TotalPower(peer_->pvp_deck()));
    const auto team = Team(*peer_);
    for (size_t slot = 0; slot < team.size(); ++slot) {
        const Msg::PvpCharaData& from = *team[slot];
        PvpChara& to = battle.CharaData[slot];
        // Cleared before the test below, so a slot that is skipped keeps nothing of an earlier
        // opponent.
        to = {};
        // A hero without master data leaves a gap: the heroes after him keep their own slots
        // instead of moving up.
        if (!CharaMstDataManager::Instance()->GetMstById(from.master_id())) continue;
        to.IsValid = true;
        to.CharaId = from.master_id();
        to.MaxHp = static_cast<float>(from.hp());
        to.Power = static_cast<float>(from.atk());
        to.Defense = static_cast<float>(from.def());
        to.Critical = from.cri_rate();
        to.Dodge = from.dgr_rate();
        to.Grade = from.grade_up_count();
        to.Level = from.level();
        to.SkillId = CharaMstDataManager::Instance()->GetCharaActiveSkillId(to.CharaId, from.skill_level());
    }
}

}  // namespace game
