#pragma once

#include "engine/objects/Component.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/util/GameEvent.h"

namespace game {

// What a tab of the scene "Social" shows. Its layout becomes the tab's page as soon as it exists
// (SocialTopView::Pages). A page loads its data in Refresh when it is forced to or IsNeedRefresh says so, and
// sets _lastUpdatedTime when it begins to.
class PageContent : public engine::Component {
public:
    static constexpr int64_t RefreshIntervalTime = 300'000;  // milliseconds

    bool IsFirstPage = false;  // the first that is seen: its rows slide in once
    bool IsReady = false;      // it has loaded; some pages don't set it
    bool IsRefreshRequest = false;

    // Called when the page's tab is chosen, and when the shown data may have changed.
    virtual void Refresh(bool /*isForceUpdate*/) {}
    virtual void OnGameEvent(GameEventType, int64_t /*param*/, const GameEventObject&) {
    }  // called while the page is shown

    // Also resets IsRefreshRequest.
    bool IsNeedRefresh() {
        return std::exchange(IsRefreshRequest, false) ||
               DateTimeUtil::GetNowTimestamp() - _lastUpdatedTime > RefreshIntervalTime;
    }

protected:
    int64_t _lastUpdatedTime = 0;
};

}  // namespace game
