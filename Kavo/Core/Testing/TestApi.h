#pragma once

#include "Base/Testing/TestServer.h"
#include "Kavo/Core/Network/HttpClient.h"
#include "Kavo/Core/Network/IServerConfig.h"
#include "Kavo/Core/Testing/TestLogin.h"
#include "Libraries/Veltrano.Http/HttpServiceBuilder.h"

namespace Kavo::Core {

// A server with queued answers for the clients of game services, which call it in the name of "anna":
//
//     TestApi _api{_game.Clock};
//     _api.Install(builder);
//     _api.Server.Answer({.Status = 404});
class TestApi {
public:
    explicit TestApi(const Ref<SteppedClock>& clock)
        : Server(clock), _service(Veltrano::Http::HttpServiceBuilder(clock, clock).Build()) {
        _login->Succeed("anna");
    }
    ~TestApi() { _service->Dispose(); }

    void Install(ContainerBuilder& builder) {
        builder.RegisterInstance(Make<HttpClient>(_service, Make<Network>(), _login)).As<IHttpClient>();
        builder.RegisterInstance(Make<ServerConfig>(Server.Address("/"))).As<IServerConfig>();
    }
    // "POST /public/friends {}", without a query.
    static std::string Describe(const HttpCall& call) {
        return call.Method + " " + call.Path + (call.Body.empty() ? "" : " " + call.Body);
    }
    // The calls since the last time.
    std::vector<std::string> TakeCalls() {
        std::vector<std::string> calls;
        for (const auto& call : Server.TakeCalls()) {
            calls.push_back(Describe(*call));
        }
        return calls;
    }

    TestServer Server;

private:
    struct Network final : Object, INetworkAvailability {
        bool IsAvailable() const override { return true; }
        Event<bool>& Changed() override { return _changed; }

    private:
        Event<bool> _changed;
    };

    const Ref<TestLogin> _login = Make<TestLogin>();
    const Ref<IHttpService> _service;
};

}  // namespace Kavo::Core
