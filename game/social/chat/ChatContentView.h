#pragma once

#include <optional>

#include "engine/controls/RecyclingList.h"
#include "engine/objects/Fields.h"

namespace game {

// One of the two chats: a list with the newest line at its end.
class ChatContentView : public engine::Component, public engine::ListSource {
public:
    bool IsReady = false;

    // Reloads the lines. `scrollRate` is the place to scroll to, from 0 for the newest line to 1. Without it
    // the list stays where it is.
    virtual void RefreshChat(std::optional<float> scrollRate = {}) = 0;

    // Lifts the newest line above a touch keyboard, and puts the list back.
    void PlayScrollHeightAnim(bool isUp);
    // How far below the upper edge of the view the last visible line begins.
    float GetLastActiveCellPosition() const;

    void Awake() override { _scroller->SetKeepsDrag(true); }  // new lines don't stop the player's scrolling
    void LateUpdate() override;

protected:
    void ReloadList(std::optional<float> scrollRate);

    engine::Field<engine::RecyclingList> _scroller{this, "_scroller"};

private:
    float viewSize_ = 0;
};

}  // namespace game
