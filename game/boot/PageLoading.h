#pragma once

#include <string_view>

#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/scene/PageUIView.h"
#include "framework/widget/LocalizeText.h"

namespace game {

// The title screen's progress bar for downloads.
class PageLoadingTitle : public PageUIView {
public:
    enum class DispState : int32_t {
        DownloadingAsset = 0,
        DownloadingMasterData = 1,
        DownloadingSoundData = 2,
        Login = 3,
        Start = 4,
    };

    // Returns nullptr when the page's layout can't be loaded.
    static PageLoadingTitle* Open();

    void SetStateForDebug(DispState state);  // on a label that players never see
    void SetLoadingGauge(float gauge);       // 0 … 1

    void OnAwake() override;

protected:
    engine::Field<engine::Object> _loadingNode{this, "_loadingNode"};
    engine::Field<engine::Text> _loadingText{this, "_loadingText"};
    engine::Field<engine::Image> _loadingBar{this, "_loadingBar", engine::Optional};
    engine::Field<engine::Text> _debugText{this, "_debugText"};

private:
    DispState _state = DispState::DownloadingAsset;
};

// The loading page of the boot scene, with room for a tip.
class PageLoading : public PageLoadingTitle {
public:
    static PageLoading* Open();

    void UpdateTips();  // shows a random tip about the story

    void OnAwake() override;
    engine::Routine PostLoadingProcess() override;

private:
    engine::Field<engine::Object> _tips{this, "_tips"};
    engine::Field<LocalizeText> _tipsText{this, "_tipsText"};
};

}  // namespace game
