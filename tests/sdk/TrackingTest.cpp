#include "framework/shared/DateTimeUtil.h"
#include "sdk/FacebookSDK.h"
#include "sdk/VobAdvertisementSDK.h"
#include "tests/sdk/SdkTest.h"

using game::TrackingSDK;
using game::VobAdvertisementSDK;

namespace {

struct RecordingSdk : TrackingSDK {
    explicit RecordingSdk(std::vector<std::string>& events) : events(events) {}
    void Init(std::function<void(bool)> onComplete) override {
        if (answers) onComplete(true);
    }
    void Send(const std::string& event, const std::map<std::string, std::string>& parameters) override {
        events.push_back(event + ":" + (parameters.contains("value") ? parameters.at("value") : ""));
    }
    std::vector<std::string>& events;
    bool answers = true;
};

class TrackingTest : public SdkTest {
protected:
    TrackingTest() {
        auto own = std::make_unique<RecordingSdk>(events);
        analytics = own.get();
        TrackingSDK::Provide(nullptr, std::move(own));
    }
    ~TrackingTest() override { TrackingSDK::Provide(nullptr, nullptr); }

    std::vector<std::string> events;
    RecordingSdk* analytics;
};

TEST_F(TrackingTest, AServiceThatNeverAnswersDelaysTheStartOnly) {
    analytics->answers = false;
    StartGame();
    login()->Initialize();
    driver.Run(5);
    EXPECT_FALSE(login()->IsInit());
    EXPECT_TRUE(driver.RunUntil([&] { return login()->IsInit(); }, 10));
}

TEST_F(TrackingTest, EventsOfTheDayComeOnceADay) {
    constexpr int64_t Day = 86'400'000;
    const int64_t start = 1777914000000;
    StartSdk();
    VobAdvertisementSDK& tracking = VobAdvertisementSDK::shareInstance();
    tracking.SendEvent("too early", "1", false, VobAdvertisementSDK::Channel::All);
    EXPECT_TRUE(events.empty());  // nobody is signed in
    const auto login = [&](int day) {
        events.clear();
        driver.SetUtc(start + day * Day);
        tracking.OnFetchVobID("1");
        return events;
    };
    using Events = std::vector<std::string>;
    const Events first = login(0);
    EXPECT_EQ(first[0], "SIGN_UP:");
    EXPECT_EQ(first[1], "VOB_LAUNCH:");
    EXPECT_EQ(login(0), Events());
    EXPECT_EQ(login(1), (Events{"VOB_LAUNCH:", "DAY2_RETENTION:"}));
    EXPECT_EQ(login(3), (Events{"VOB_LAUNCH:"}));  // the third day has been missed
    EXPECT_EQ(login(6), (Events{"VOB_LAUNCH:", "DAY7_RETENTION:"}));

    events.clear();
    for (int i = 0; i < 2; ++i)
        tracking.SendEvent("EarnVirtualCurrency", "5", true, VobAdvertisementSDK::Channel::All);
    EXPECT_EQ(events, (Events{"earn_virtual_currency:5"}));
}

}  // namespace
