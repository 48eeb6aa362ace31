#pragma once

#include "framework/scene/SceneController.h"
#include "game/boot/IntroVideo.h"

namespace game {

class PageLoadingTitle;

// The title: the opening film for a new player, then the title screen, behind which the game's content is
// brought up to date. It hands over to the tutorial, or to the town.
class SceneTitle : public SceneController {
public:
    void OnStart() override;

    // Shows the size of the download, and calls `onConfirm` when the player has tapped OK.
    void OnConfirmAssetSize(int32_t size, std::function<void()> onConfirm);
    void OnDownloadProgress(float progress);
    void EnterNextScene();

private:
    engine::Routine GameStart();
    engine::Routine PlayOpening();
    engine::Routine DownloadProcess();
    engine::Routine EnterTown();
    engine::Routine ConfirmSize(int32_t size, std::function<void()> onConfirm);
    void ApplyVolumes();
    void onTicketServiceBtnClicked();

    engine::Field<engine::Object> _titleTr{this, "_titleTr"}, _titleBgTr{this, "_titleBgTr"};
    engine::Field<IntroVideo> _openingVideo{this, "_openingVideo"};
    engine::Field<engine::Text> _versionNo{this, "_versionNo"}, _playerId{this, "_playerId"};
    // The picture for players who are still in the first area of the quests, and the one for all others.
    engine::Field<engine::Object> _screenTitleCharacter{this, "_screenTitleCharacter"},
        _screenTitleCharacterFull{this, "_screenTitleCharacterFull"};
    engine::Field<engine::Object> _logoJP{this, "_logoJP"}, _logoEN{this, "_logoEN"};
    engine::Field<engine::Button> _btnTicketServices{this, "_btnTicketServices"};
    engine::Field<engine::Object> _titleEffect{this, "_titleEffect"},
        _titleEffectPos{this, "_titleEffectPos"};

    int32_t confirmedSize_ = 0;
    engine::Ref<PageLoadingTitle> _pageLoading;
};

}  // namespace game
