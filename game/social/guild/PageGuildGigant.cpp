#include "game/social/guild/PageGuildGigant.h"

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/base/Format.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "game/avatar/SocialUtility.h"
#include "game/social/SceneSocial.h"
#include "game/social/guild/GuildRequest.h"

namespace game {

void PageGuildGigant::Awake() {
    _gigantRootNode->SetActive(false);
    _message->SetText("");
    _NameAlti->SetText("");
    _animator->finished.Add(*this, [this](const std::string&) { Init(); });
}

// After the entry animation, the page is updated twice a second.
void PageGuildGigant::Init() {
    if (std::exchange(IsReady, true)) return;
    Every(0.5f, [this] { UpdateUI(); });
    UpdateUI();
}

void PageGuildGigant::Refresh(bool isForceUpdate) {
    if (!IsNeedRefresh() && !isForceUpdate && IsReady) return;
    _lastUpdatedTime = DateTimeUtil::GetNowTimestamp();
    StartRoutine(RefreshProcess());
}

engine::Routine PageGuildGigant::RefreshProcess() {
    _gigantRootNode->SetActive(false);
    const SceneSocial* scene = SceneSocial::Current();
    const bool isKnown = scene && scene->GuildInfo;
    _guildInfoView->GetObject().SetActive(isKnown);
    if (isKnown) _guildInfoView->SetGuildInfo(*scene->GuildInfo);
    // The answer isn't read here: its log is stored in the player's data.
    if (!co_await AskServer<Msg::GetGuildBossBattleLogAns>(Msg::GetGuildBossBattleLogReq())) co_return;
    _gigantRootNode->SetActive(true);
    ShowState();
    _animator->Play("In");
}

void PageGuildGigant::UpdateUI() {
    if (!PlayerManager::Player()) return;
    ShowState();
    ShowTitan();
}

void PageGuildGigant::ShowState() {
    constexpr int32_t Speaker = 24011;  // a character
    const CharaMstData* speaker = CharaMstDataManager::Instance()->GetMstById(Speaker);
    if (speaker) _NameAlti->SetText(Localize(speaker->NameId));

    const PlayerGuildBossInfoShadow& titan = Social().GuildBossInfo;
    const int64_t now = DateTimeUtil::GetNowTimestamp();
    const bool isOut = titan.KillTime <= 0 && titan.StartTime <= now && now <= titan.EndTime;
    const bool isComing = titan.BossId > 0 && !isOut && now < titan.StartTime;
    const std::string text = Localize(titan.BossId < 1 ? "Social_text_05"
                                      : isOut          ? "Social_gigant_01"
                                      : isComing       ? "Social_gigant_02"
                                                       : "Social_text_15");
    _message->SetText(engine::Format(text, SocialUtility::GetNextTimeFormat(titan.StartTime)));
    _message->SetColor(isComing ? SocialDefine::Bad : engine::Color::Black());
}

void PageGuildGigant::ShowTitan() {
    const PlayerGuildBossInfoShadow& titan = Social().GuildBossInfo;
    const int64_t now = DateTimeUtil::GetNowTimestamp();
    const bool hasCome = titan.BossId > 0 && now >= titan.StartTime &&
                         QuestMstDataManager::Instance()->GetTitanData(titan.BossId);
    const SceneSocial* scene = SceneSocial::Current();
    const int64_t guildId = scene && scene->GuildInfo ? scene->GuildInfo->guild_id() : 0;
    // Removes the card when no titan has come, or when the card shows another guild's fights.
    if (!hasCome || std::exchange(rankedGuildId_, guildId) != guildId) {
        if (_gigantListView) _gigantListView->GetObject().Destroy();
        _gigantListView = nullptr;
    }
    // The card shows the fights, so it isn't made before their log has come.
    if (!hasCome || now > titan.EndTime || !scene || !_gigantRootNode->IsActive()) return;
    if (!_gigantListView)
        _gigantListView = GameObjectUtil::CreatePrefab<GuildGigantListView>("Social/PageGuild/ListGigant",
                                                                            _gigantScroller->Content());
    if (_gigantListView && _gigantListView->GigantMstId() != titan.BossId)
        _gigantListView->SetGigantMstId(titan.BossId, scene->GuildMemberList);
}

}  // namespace game
