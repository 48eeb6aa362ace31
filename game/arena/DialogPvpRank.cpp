/*
 * Fills a ranking with sample rows and a reward panel with random icons. Init connects the list to
 * its row prefab and to the dialog as its source, but the source is empty at first. When the
 * fade-in is over, Load waits behind a loading dialog, makes the ids and reloads the list. Only
 * then does Close start to work.
 */
#include "game/arena/DialogPvpRank.h"

#include <numeric>

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Format.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"

namespace game {

void DialogPvpRankNode::SetData(int32_t rank) {
    constexpr std::array<int32_t, 8> Heroes{10001, 10002, 10003, 10004, 10005, 12001, 33004, 34005};
    _rankNum->SetText(std::to_string(rank));
    // Valid positions are 0 to 7, so this relies on RandomInt leaving out its upper bound, 8.
    const auto any = static_cast<size_t>(CommonFunc::RandomInt(0, static_cast<int32_t>(Heroes.size())));
    _playerIcon->SetSprite(AssetManager::Instance()->LoadCharacterIcon(Heroes[any]));
}

void DialogPvpRank::Init() {
    DialogBehaviour::Init();
    BindTap(*_okButton, UiSound::None, [this] { DialogManager::Instance()->CloseDialog(Id); });
    SetRows(*_rankNodePrefab, [](DialogPvpRankNode& row, int index) { row.SetData(index); });
    _rankScroller->SetSource(this);
    engine::Place& list = _scrollRect->place;
    // Fits the list between its top offset and the bottom bar: with a parent 1000 high, a y of
    // -100 and a bar of 150, it becomes 750 high.
    list.SetHeight(_scrollRect->Parent()->place.Size().y + list.Position().y - _bottomRect->place.Size().y);
}

void DialogPvpRank::FadeIn(Action onComplete) {
    DialogBehaviour::FadeIn([this, onComplete = std::move(onComplete)] {
        if (onComplete) onComplete();
        StartRoutine(Load());
    });
}

engine::Routine DialogPvpRank::Load() {
    DialogManager* dialogs = DialogManager::Instance();
    const DialogBehaviour* loading = dialogs->CreateDialog(DialogType::Loading);
    // Keeps the id instead of the pointer, since the dialog need not outlive the wait below; -1 is
    // used if none was created.
    const int32_t id = loading ? loading->Id : -1;
    co_await engine::Seconds(1);
    dialogs->CloseDialog(id);
    _rankPlayerIds.resize(10);
    std::iota(_rankPlayerIds.begin(), _rankPlayerIds.end(), 0);
    // The list asks for its number of rows again, which is now 10 instead of 0.
    _rankScroller->ReloadData();
    // Set last, because Close refuses as long as this is false.
    _isInitialized = true;
}

bool DialogPvpRank::Close() { return _isInitialized && DialogBehaviour::Close(); }

void DialogPvpRankReward::Init() {
    DialogBehaviour::Init();
    for (engine::Button* button : {_okButton.Get(), _backButton.Get()})
        BindTap(*button, UiSound::None, [this] { DialogManager::Instance()->CloseDialog(Id); });
    for (int i = 0; i < 5; ++i) {
        engine::Object& icon = engine::Object::Make(engine::Format("Icon{0}", i), _rewardPanel.Get());
        icon.place.SetSize({80, 80});
        icon.Add<engine::Image>().SetSprite(
            AssetManager::Instance()->LoadItemIcon(CommonFunc::RandomInt(21, 48), Msg::Material));
    }
}

}  // namespace game
