#include "app/Servers.h"

#include "engine/Engine.h"
#include "engine/Format.h"
#include "engine/System.h"
#include "framework/Deployment.h"
#include "localserver/ContentServer.h"
#include "localserver/LocalServer.h"

namespace game {

using localserver::ContentServer;
using localserver::LocalServer;

struct Servers::Own {
    LocalServer game{{.folder = engine::System::DataFolder() / "server"}};
    ContentServer content{game.Address(),
                          engine::Engine::Options().resources.parent_path() / "content-server"};
};

Servers::Servers(const std::string& host) {
    if (!host.empty()) {
        Deployment::Set("servers.login", host);
        Deployment::Set("servers.content", engine::Format("http://{0}:{1}", host, ContentServer::Port));
    } else if (Deployment::Get("servers.login") == "127.0.0.1") {
        own_ = std::make_unique<Own>();
        Deployment::Set("servers.login", own_->game.Address());
        Deployment::Set("servers.content", own_->content.Address());
    }
}

Servers::~Servers() = default;

}  // namespace game
