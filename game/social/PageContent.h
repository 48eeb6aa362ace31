#pragma once

#include "engine/objects/Component.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/util/GameEvent.h"

namespace game {

// Base of the pages that the tabs of the scene "Social" show. SocialTopView::Pages lists their layouts.
// Refresh requests the page's data if isForceUpdate or IsNeedRefresh() is true, and then sets
// _lastUpdatedTime.
class PageContent : public engine::Component {
public:
    static constexpr int64_t RefreshIntervalTime = 300'000;  // milliseconds

    bool IsFirstPage = false;  // the first page that is shown: its rows slide in once
    bool IsReady = false;      // the page has loaded its data; some pages don't set this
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
