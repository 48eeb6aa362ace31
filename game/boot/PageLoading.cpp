/*
 * Opens the two loading pages and writes progress, state and tips to their widgets. Both pages
 * come from OpenPage, which gives a new page its first state, and PageLoading builds on the title
 * page's OnAwake.
 */
#include "game/boot/PageLoading.h"

#include <cmath>

#include "data/masterdata/TextMstDataManager.h"
#include "engine/base/Format.h"
#include "framework/util/Collections.h"

namespace game {
namespace {

// Indexed by the value of DispState, so the order must follow the enum.
constexpr const char* StateNames[] = {"DownloadingAssetbundle", "DownloadingMasterData", "DownloadingSound",
                                      "Login", "Start"};

template <class Page>
Page* OpenPage(std::string_view layout) {
    Page* page = PageUIView::Create<Page>(layout);
    if (page) page->SetStateForDebug(Page::DispState::DownloadingAsset);
    return page;
}

}  // namespace

PageLoadingTitle* PageLoadingTitle::Open() { return OpenPage<PageLoadingTitle>("Title/PageLoading"); }

void PageLoadingTitle::OnAwake() {
    IsUseTransition = false;
    _loadingText->SetText("");
    if (_loadingBar) _loadingBar->SetFill(0);
    _loadingNode->SetActive(true);
}

void PageLoadingTitle::SetStateForDebug(DispState state) {
    _state = state;
    _debugText->SetText(engine::Format("DEBUG-STATE: {0}", StateNames[static_cast<size_t>(state)]));
    _debugText->GetObject().SetActive(false);
}

void PageLoadingTitle::SetLoadingGauge(float gauge) {
    _loadingText->SetText(engine::Format("{0}%", static_cast<int32_t>(std::nearbyint(gauge * 100))));
    if (_loadingBar) _loadingBar->SetFill(gauge);
}

// --- PageLoading -----------------------------------------------------------------------------------------

PageLoading* PageLoading::Open() { return OpenPage<PageLoading>("Boot/PageLoading"); }

void PageLoading::OnAwake() {
    PageLoadingTitle::OnAwake();
    _tips->SetActive(false);
    _tipsText->Text()->SetText("");
}

// OnAwake has switched transitions off; they come back on only here.
engine::Routine PageLoading::PostLoadingProcess() {
    IsUseTransition = true;
    co_return;
}

// Shuffling a list of its own and taking the front gives a random tip. An empty list leaves the
// text as it is.
void PageLoading::UpdateTips() {
    auto tips = TextMstDataManager::Instance()->GetTipsTextIdList(TipsTable::Scenario);
    ListExtension::Shuffle(tips);
    if (!tips.empty()) _tipsText->SetTextId(tips.front());
}

}  // namespace game
