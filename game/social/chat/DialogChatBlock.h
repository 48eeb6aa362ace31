#pragma once

#include <vector>

#include "engine/controls/Button.h"
#include "engine/controls/RecyclingList.h"
#include "framework/dialog/ClosableDialog.h"
#include "game/social/PlayerListView.h"

namespace game {

// A blocked player, with a button to unblock him.
class ChatBlockListView : public PlayerListView {
public:
    engine::Event<int64_t> OnCancel;
    void Awake() override;

private:
    engine::Field<engine::Button> _btnCancel{this, "_btnCancel"};
};

// The players whom the player has blocked in the chat.
class DialogChatBlock : public ClosableDialog, public engine::Rows<ChatBlockListView> {
public:
    void Init() override;
    void FadeIn(Action onComplete) override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

    int GetNumberOfCells(engine::RecyclingList&) override {
        return static_cast<int>(_blockPlayerIdList.size());
    }

private:
    engine::Routine Load();
    static engine::Routine Unblock(int64_t vobId);

    engine::Field<engine::RecyclingList> _scroller{this, "_scroller"};
    engine::Field<engine::Object> _message{this, "_message"};  // shown when the list is empty
    engine::Field<ChatBlockListView> _baseCellView{this, "_baseCellView"};
    std::vector<int64_t> _blockPlayerIdList;
    bool _isReady = false;
};

}  // namespace game
