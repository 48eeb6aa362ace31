/*
 * Runs four small scenes, each trying one thing: the accelerometer, a login session, the safe
 * area, and the home menu's header and footer. TestAccel works from its Update alone, without the
 * game below it. The other three start a routine that waits for BeginTheGame and only then touches
 * the parts of the running game. TestPlayer also updates its separate Player every frame while its
 * routine goes through login, closing and reconnecting; the session's events are only logged and
 * do not steer that routine.
 */
#include "game/devtools/TestScenes.h"

#include <algorithm>

#include "data/protocol/Player.h"
#include "data/protocol/ResultCode.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Format.h"
#include "engine/system/System.h"
#include "framework/ServerConfig.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/util/AppLog.h"
#include "framework/util/GameEvent.h"
#include "framework/widget/ButtonExtension.h"
#include "game/chara/TiltParallax.h"
#include "game/devtools/RunningGame.h"
#include "game/home/HomeMenu.h"

using engine::Format;

namespace game {

// --- The accelerometer -----------------------------------------------------------------------------------

void TestAccel::Update() {
    const engine::Vec3 now = TiltParallax::Accelerometer()();
    // Each reading is added to the angle of the frame before, and the sum is limited, not the
    // reading. With a limit of 15, an angle of 14.5 and a reading of 0.8 give 15, and a following
    // -0.8 gives 14.2 at once, because no excess is stored.
    const auto turn = [this](float& angle, float by) { angle = std::clamp(angle + by, -limit_R, +limit_R); };
    turn(_rotation.x, now.x);
    turn(_rotation.y, now.y);
    turn(_rotation.z, now.z);
    engine::Place& view = _camera->GetObject().place;
    view.SetLocalPosition(pos);
    view.SetRotation(_rotation.z);  // the engine is 2D, so only z can turn
    const std::pair<const char*, float> parts[] = {{"x:{0}", now.x}, {"y:{0}", now.y}, {"z:{0}", now.z}};
    // Labels and parts are matched by index, so the scene must list its labels as x, y, z and have
    // no more than these three.
    for (int i = 0; i < _labels.Count(); ++i) _labels[i]->SetText(Format(parts[i].first, parts[i].second));
}

// --- A session -------------------------------------------------------------------------------------------

TestPlayer::TestPlayer() : player(std::make_unique<Player>()) {}
// Defined here because the header only declares Player, and unique_ptr needs the complete type to
// delete it.
TestPlayer::~TestPlayer() = default;

void TestPlayer::Start() {
    // Subscribed before the routine starts, so that no event of the login is missed. The meaning
    // of param depends on the type: a flag for the connection, a result code after reconnecting,
    // and unused in the other cases.
    GameEvent::OnEvent(*this, [](GameEventType type, int64_t param, const GameEventObject&) {
        const auto log = [](const std::string& line) { AppLog::AddLog(0, AppLogType::Debug, "{0}", line); };
        switch (type) {
            case GameEventType::IsConnectedChanged:
                return log(Format("IsConnectedChanged, isConnected={0}", param > 0));
            case GameEventType::LoginEnded:
                return log("Login Process is finished.");
            case GameEventType::LostConnectionWithGameServer:
                return log("LostConnectionWithGameServer");
            case GameEventType::ReconnectingStarted:
                return log("ReconnectingStarted");
            case GameEventType::ReconnectingEnded:
                return log(
                    Format("ReconnectingEnded, {0}", ResultCodeName(static_cast<Msg::ResultCode>(param))));
            default:
                return;
        }
    });
    // These values are set before Test calls Init on the same player. The offset of 3600 seconds
    // is one hour.
    player->TestingMode = true;
    player->VobId = player->DeviceId = 1234567;
    player->ClientUtcOffsetSeconds = 3600;
    player->LoginServerPort = 6400;
    for (const AppLogType type : {AppLogType::Trace, AppLogType::Trace2, AppLogType::Trace3,
                                  AppLogType::Debug, AppLogType::DebugWarning, AppLogType::Info,
                                  AppLogType::InfoHighlight, AppLogType::Warning, AppLogType::Error})
        AppLog::AddLog(0, type, "Hello World");
    StartRoutine(Test());
}

// Runs from the start, so also in the frames before Init, while Test still waits for the game.
void TestPlayer::Update() { player->Update(); }

engine::Routine TestPlayer::Test() {
    co_await BeginTheGame();  // also signs the account in
    player->LoginServerIp = ServerConfig::LoginUrl;
    player->Init();
    co_await engine::NextFrame();
    player->Login();
    // The wait also ends when the login fails. The next line then stops the test, so closing and
    // reconnecting are tried only on a session that was logged in.
    co_await engine::Until([this] { return player->GetLoginState() != LoginState::Processing; });
    if (player->GetLoginState() != LoginState::Logined) co_return;
    player->CloseConnection();
    // Puts closing and reconnecting into different frames, with an update of the scene between
    // them.
    co_await engine::NextFrame();
    player->Reconnect();
}

// --- The screen ------------------------------------------------------------------------------------------

void TestSafeArea::Start() {
    CommonFunc::ApplySafeArea(_testBg->place);
    const engine::Vec2 screen = engine::System::ScreenSize();
    // Read once at the start, so the numbers do not follow a later change of the screen.
    const engine::Rect safe = engine::System::SafeArea();
    _textRect->SetText(Format("Screen.rect = {0} x {1}\nSafeArea.rect = {2}, {3}, {4} x {5}", screen.x,
                              screen.y, safe.x, safe.y, safe.width, safe.height));
    StartRoutine([this]() -> engine::Routine {
        co_await BeginTheGame();
        // Bound only after the boot, because the action needs the TransitionManager and a game
        // that can show the building scene.
        BindTap(*_btnBack, UiSound::None,
                [] { TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE); });
    });
}

void TestScene::Start() {
    StartRoutine([]() -> engine::Routine {
        co_await BeginTheGame();
        if (HomeMenu* menu = HomeMenu::Instance())
            menu->SetVisible(HomeMenu::Display::Header | HomeMenu::Display::Footer, true);
    });
}

}  // namespace game
