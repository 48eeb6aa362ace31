/*
 * Decides where the game finds its servers, and writes the result into the Deployment settings for
 * the login and the content. A host given by the caller comes first; otherwise a deployment that
 * names this machine makes the game start both servers itself. `own_` records that choice: it is
 * null when the servers run elsewhere, and the other methods go by it.
 */
#include "app/Servers.h"

#include "engine/Engine.h"
#include "engine/base/Format.h"
#include "engine/system/MainThread.h"
#include "engine/system/System.h"
#include "framework/FileUploadUtil.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/shared/Deployment.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/CoroutineBehaviour.h"
#include "localserver/ContentServer.h"
#include "localserver/LocalServer.h"
#include "sdk/standin/SdkStandIn.h"

namespace game {

using localserver::ContentServer;
using localserver::LocalServer;

namespace {

// Shown on top of everything: after a disk error the failed request opens a dialog, too, which asks whether
// to try again, and blocks the input.
void Tell(std::string message) {
    CoroutineBehaviour::StartProcess(
        OverlayDialogWarning::Tell(Localize("InternalError_title"), std::move(message)));
}

}  // namespace

// The two servers of this process. The game server's callbacks only post to the main thread, so
// the dialog is started from there, whichever thread reports the trouble.
struct Servers::Own {
    explicit Own(std::function<int64_t()> clock)
        : game({.folder = engine::System::DataFolder() / "server",
                .clock = std::move(clock),
                .isKeyOf = standin::SdkStandIn::IsKeyOf,
                .onDiskError =
                    [](int error) {
                        engine::MainThread::Post([error] { Tell(FileUploadUtil::FormatDiskError(error)); });
                    },
                .onDamage =
                    [](const std::filesystem::path& aside) {
                        engine::MainThread::Post(
                            [aside] { Tell(Localize("Common_progress_damaged", aside.string())); });
                    }}) {}

    LocalServer game;
    // Has to stay below `game`: members are constructed in the order of their declaration, and
    // this one asks the game server for its address.
    ContentServer content{game.Address(),
                          engine::Engine::Options().resources.parent_path() / "content-server"};
};

// A deployment that names another machine is left as it is. The clock is used only when the
// servers start here.
Servers::Servers(const std::string& host, std::function<int64_t()> clock) {
    if (!host.empty()) {
        Deployment::Set("servers.login", host);
        Deployment::Set("servers.content", engine::Format("http://{0}:{1}", host, ContentServer::Port));
    } else if (Deployment::Get("servers.login") == "127.0.0.1") {
        own_ = std::make_unique<Own>(std::move(clock));
        // From here on the settings hold the addresses that the started servers report, in place
        // of the deployment's.
        Deployment::Set("servers.login", own_->game.Address());
        Deployment::Set("servers.content", own_->content.Address());
    }
}

// Defined here because `Own` is incomplete in the header, and unique_ptr needs the whole type to
// delete it.
Servers::~Servers() = default;

bool Servers::AreRunning() const { return !own_ || own_->game.IsRunning(); }

LocalServer* Servers::Game() const { return own_ ? &own_->game : nullptr; }

void Servers::Sold(int64_t vobId, int32_t pcId, const std::string& order) {
    // The store hears of the delivery only if the game server has accepted the sale; after a
    // refusal the order isn't reported as delivered.
    if (own_ && own_->game.Sell(vobId, {.pcId = pcId, .number = order}))
        standin::SdkStandIn::Delivered(order);
}

}  // namespace game
