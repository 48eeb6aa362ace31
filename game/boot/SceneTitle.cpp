/*
 * Leads from the title screen into the game. OnStart prepares the widgets while they are hidden
 * and hands over to GameStart, a coroutine that plays the opening for new players, reveals the
 * title, downloads assets, sounds and master data, speaks a voice line and enters the next scene.
 * The download steps report through OnDownloadProgress to the loading page, which may be absent.
 * confirmedSize_ carries the player's consent from one download attempt to the next.
 */
#include "game/boot/SceneTitle.h"

#include "data/masterdata/MstDataManager.h"
#include "data/masterdata/TextMstDataManager.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/base/Log.h"
#include "engine/system/System.h"
#include "framework/ApplicationManager.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/SdkInfo.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/boot/PageLoading.h"
#include "game/sound/EventDuration.h"
#include "game/sound/SonqSoundManager.h"
#include "game/sound/SoundManager.h"
#include "game/sound/TitleVoice.h"

namespace game {

using engine::Log;
using engine::Routine;

void SceneTitle::OnStart() {
    Log::Info("Enter title scene");
    CommonFunc::ApplySafeArea(_titleTr->place);
    const Player& player = *PlayerManager::Player();
    // Area 1 still shows the first character picture; from area 2 on the full one replaces it.
    const bool hasComeFar = player.QuestAttr->CurrentQuestArea() > 1;
    _screenTitleCharacterFull->SetActive(hasComeFar);
    _screenTitleCharacter->SetActive(!hasComeFar);
    // These stay hidden until GameStart shows them, so that the title doesn't appear before or
    // behind the opening film.
    _titleTr->SetActive(false);
    _titleBgTr->SetActive(false);
    _versionNo->GetObject().SetActive(false);
    _openingVideo->GetObject().SetActive(false);
    _versionNo->SetText(ApplicationDefine::GetAppVersion());
    _playerId->SetText(engine::Format("ID: {0}", player.VobId));
    ApplyVolumes();
    // Every language whose logo isn't "jp" gets the English one.
    const bool isJapanese = PlayerLanguage().Logo == "jp";
    _logoJP->SetActive(isJapanese);
    _logoEN->SetActive(!isJapanese);
    StartRoutine(GameStart());
}

// Two sound systems are in use, and each keeps its own volumes, so the same three settings go to
// both. The last argument is the mute flag, hence the negated EnableSound; the volume itself is
// passed on unchanged even when muted.
void SceneTitle::ApplyVolumes() {
    const ParameterOption& options = ParameterManager::Instance()->GameOptions;
    auto* clips = SoundManager::Instance();
    clips->ApplyBgmVolume(options.BgmVolume, !options.EnableSound);
    clips->ApplySeVolume(options.SeVolume, !options.EnableSound);
    clips->ApplyVoiceVolume(options.VoiceVolume, !options.EnableSound);
    auto* sounds = SonqSoundManager::Instance();
    sounds->SetVolume(SoundType::BGM, options.BgmVolume, !options.EnableSound);
    sounds->SetVolume(SoundType::SE, options.SeVolume, !options.EnableSound);
    sounds->SetVolume(SoundType::VOICE, options.VoiceVolume, !options.EnableSound);
}

Routine SceneTitle::GameStart() {
    _titleEffect->SetActive(false);
    BindTap(*_btnTicketServices, [this] { onTicketServiceBtnClicked(); });
    auto* sounds = SonqSoundManager::Instance();
    sounds->LoadBank(SoundBankType::Bgm);
    // Only step 1 of the tutorial plays the film. Players further on, and those who have finished
    // with 0, go straight to the title.
    if (PlayerManager::Player()->QuestAttr->QuestData.TutorialId == 1) co_await PlayOpening();

    _titleEffect->place.SetWorldPosition(_titleEffectPos->place.WorldPosition());
    _titleEffect->SetActive(true);
    sounds->PostEvent(SoundEventType::Play_Bgm_Login, SoundType::BGM, /*stopOthers=*/true);
    co_await engine::NextFrame();
    _versionNo->GetObject().SetActive(true);
    _titleTr->SetActive(true);
    _titleBgTr->SetActive(true);
    _pageLoading = PageLoadingTitle::Open();
    // Open returns nullptr when the layout can't be loaded; the first condition keeps that from
    // blocking the title forever.
    co_await engine::Until(
        [this] { return !_pageLoading || _pageLoading->PageState() == PageUIView::State::Open; });

    Log::Info("Download all asset begin");
    co_await DownloadProcess();
    Log::Info("Download all asset end");

    const TitleVoice voice = TitleVoice::Any("TC1");
    sounds->LoadBank(voice.bank);
    sounds->PostEvent(voice.event, SoundType::VOICE);
    // The bank has to stay loaded while the line is spoken, so a known length is waited out before
    // unloading.
    if (const auto seconds = EventDuration::Of(voice.event)) co_await engine::Seconds(*seconds);
    sounds->UnLoadBank(voice.bank);
    co_await engine::Seconds(1);
    _titleEffect->SetActive(false);
    EnterNextScene();
}

// When Play returns false, the music and the waiting are skipped and the title follows at once.
// Otherwise the music waits until the film is prepared, so that sound and picture begin together.
// The object is hidden again in both cases.
Routine SceneTitle::PlayOpening() {
    Log::Info("Play opening video");
    auto* sounds = SonqSoundManager::Instance();
    sounds->StopAll();
    co_await engine::Seconds(0.5f);
    _openingVideo->GetObject().SetActive(true);
    if (_openingVideo->Play()) {
        co_await engine::Until([this] { return _openingVideo->IsPrepared(); });
        sounds->PostEvent(SoundEventType::Play_Bgm_Opening, SoundType::BGM);
        co_await engine::Until([this] { return !_openingVideo->IsPlaying(); });
    }
    _openingVideo->GetObject().SetActive(false);
    Log::Info("Play opening video end");
}

Routine SceneTitle::DownloadProcess() {
    constexpr int32_t SilentRetries = 6;
    auto* assets = AssetManager::Instance();
    const auto showState = [this](PageLoadingTitle::DispState state) {
        if (_pageLoading) _pageLoading->SetStateForDebug(state);
    };
    const auto onProgress = [this](float progress) { OnDownloadProgress(progress); };

    // Six failures are retried silently and the seventh opens the dialog: retries is then 6, which
    // is no longer below SilentRetries. Setting it back to 0 grants another six silent retries
    // after the player's answer. The loop ends only with a complete download, so the steps below
    // can count on the assets.
    for (int32_t retries = 0;;) {
        assets->Reset();
        showState(PageLoadingTitle::DispState::DownloadingAsset);
        co_await assets->DownloadAssetBundles(
            [this](int32_t size, std::function<void()> onConfirm) { OnConfirmAssetSize(size, onConfirm); },
            onProgress, std::string(AssetManager::ASSET_DEFAULT), /*skipMasterSize=*/false);
        if (!assets->IsError()) break;
        if (retries++ < SilentRetries) continue;
        retries = 0;
        co_await OverlayDialogConfirm::Tell(assets->Error(), Localize("Common_btn_retry"));
    }

    showState(PageLoadingTitle::DispState::DownloadingSoundData);
    co_await SonqSoundManager::Instance()->DownloadSoundBank(onProgress);

    // After a small download the bar stays full, since filling it a second time would only make it flicker.
    const bool isSmall = assets->TotalDownloadSize() < AssetManager::AskAboveBytes;
    showState(PageLoadingTitle::DispState::DownloadingMasterData);
    co_await MstDataManager::Instance()->UpdateMasterData(
        /*isReloadAll=*/true, [=, this](float progress) { OnDownloadProgress(isSmall ? 1 : progress); });
    // Leaves the bar full whatever the last reported progress was.
    OnDownloadProgress(1);
}

// If 300 was confirmed and the download broke off with 100 left, the retry continues without a
// dialog. A size above 300 asks again.
void SceneTitle::OnConfirmAssetSize(int32_t size, std::function<void()> onConfirm) {
    // After an interrupted download, the rest is smaller than the size that the player has confirmed already.
    if (size <= confirmedSize_) return onConfirm();
    StartRoutine(ConfirmSize(size, std::move(onConfirm)));
}

// The callback is taken by value so that it lives in the coroutine while the dialog is open; a
// reference could outlast its caller's object. The size is noted before the callback resumes the
// download, so a later retry already finds it.
Routine SceneTitle::ConfirmSize(int32_t size, std::function<void()> onConfirm) {
    co_await OverlayDialogConfirm::Tell(
        Localize("Common_confirm_size", CommonFunc::FormatSize(static_cast<float>(size))));
    confirmedSize_ = size;
    if (onConfirm) onConfirm();
}

void SceneTitle::OnDownloadProgress(float progress) {
    if (_pageLoading) _pageLoading->SetLoadingGauge(progress);
}

// A tutorial that has been hooked in decides for itself where the player goes. Only without one
// does the title lead to the town.
void SceneTitle::EnterNextScene() {
    if (const auto& execute = GameHooks::Get().ExecuteTutorial) {
        execute(/*isReload=*/false, /*isFromTitle=*/true);
    } else {
        StartRoutine(EnterTown());
    }
    SonqSoundManager::Instance()->LoadBank(SoundBankType::UI);
    SonqSoundManager::Instance()->PostEvent(SoundEventType::Play_ui_select_a, SoundType::SE);
    Log::Info("Enter main game");
}

// In a game without a tutorial, a new player counts as having finished it.
Routine SceneTitle::EnterTown() {
    // The answer is awaited before the scene changes, so the town isn't entered while the request
    // is still under way. A player already at 0 sends nothing.
    if (PlayerManager::Player()->QuestAttr->QuestData.TutorialId != 0) {
        Msg::UpdateTutorialIdReq message;
        message.set_tutorial_id(0);
        co_await *WebApiRequest<Msg::UpdateTutorialIdAns>::Request(message);
    }
    // A transition still running has to end before the next scene change is asked for. The start
    // popups go along as a callback instead of being opened over the title.
    co_await engine::Until([] { return !TransitionManager::Instance()->IsBusy(); });
    TransitionManager::Instance()->ChangeScene(
        TransitionManager::BUILDING_SCENE, {}, [] { GameHooks::Get().RunStartPopups(/*isLogin=*/true); },
        0.3f, false, 0);
}

void SceneTitle::onTicketServiceBtnClicked() { engine::System::OpenBrowser(SdkInfo::Get().ServiceUrl()); }

}  // namespace game
