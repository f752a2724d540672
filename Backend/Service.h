#pragma once

#include "Backend/Players.h"
#include "Backend/Realtime.h"
#include "Base/HttpServer.h"

namespace Backend {

// The answer to a call: empty, or a described struct as JSON.
struct Answer {
    Answer() = default;
    template <class T>
        requires(!std::same_as<T, Answer>)
    Answer(const T& body) : Body(Json::Write(body)) {}

    std::string Body;
    HeaderMap Headers;
};

// Thrown by a service to refuse a call. The game knows the codes.
class Refusal : public Exception {
public:
    Refusal(int status, std::string code, std::string message = "", std::string supportToken = "")
        : Exception(std::move(message)), Status(status), Code(std::move(code)), SupportToken(std::move(supportToken)) {}

    const int Status;
    const std::string Code;
    const std::string SupportToken;
};

// A request to a service. Services handle one call at a time, so they need no locks.
class Call {
public:
    Call(const HttpCall& http, const Store& store, UtcTime now, Backend::Realtime& realtime)
        : Http(http), Records(store), Now(now), Realtime(realtime) {}

    const HttpCall& Http;
    const Store& Records;
    const UtcTime Now;
    Backend::Realtime& Realtime;
    // The id of the player who asks; empty on routes that are open to anybody.
    std::string Player;
    // The parts of the path that stand for each "*" of the route.
    std::vector<std::string> PathParts;
    // The keys of the features that players get; if not set, they get all.
    std::optional<std::vector<std::string>> HandedOut;

    // Reads the body as a T, and refuses the call if it is none.
    template <class T>
    T Body() const {
        try {
            return Json::Read<T>(Http.Body);
        } catch (const JsonError& error) {
            throw Refusal(400, "invalid_request", error.Message());
        }
    }
    bool HandsOut(const std::string& feature) const {
        return !HandedOut || std::ranges::find(*HandedOut, feature) != HandedOut->end();
    }
    Players AllPlayers() const { return Players(Records, Now); }

    // The record that the service keeps of the player; a new T if there is none yet.
    template <class T>
    T Load() const {
        return Records.Read<T>(ServiceName(), Player).value_or(T());
    }
    template <class T>
    void Save(const T& record) const {
        Records.Write(ServiceName(), Player, record);
    }

private:
    // The service's name, which is the first part of the path.
    std::string ServiceName() const { return Http.Path.substr(1, Http.Path.find('/', 1) - 1); }
};

// A request that may be answered later: a poll, or a WebSocket that the handler accepts. Several can wait at once.
struct OpenCall {
    Ref<HttpCall> Http;
    std::string Player;
    // Delays by the game's clock.
    Ref<IDelays> Delays;
    Backend::Realtime& Realtime;
};

enum class Access : std::uint8_t {
    Player,   // needs a session's token, else the answer is 401
    Anybody,  // needs no login
};

// One service of the back end. It stands in a file of its own and registers itself:
//
//     const Service service({
//         {"GET", "/profile/public/v1/*", Access::Player, &GetProfile},
//     });
//
// "*" stands for one part of the path. If several routes match, the first counts.
class Service {
public:
    struct Route {
        using Handler = Answer (*)(const Call& call);
        using OpenHandler = Task<HttpAnswer> (*)(OpenCall call);

        Route(std::string_view method, std::string_view path, Backend::Access access, Handler handle)
            : Method(method), Path(path), Access(access), Handle(handle) {}
        Route(std::string_view method, std::string_view path, Backend::Access access, OpenHandler handle)
            : Method(method), Path(path), Access(access), HandleOpen(handle) {}

        std::string_view Method;
        std::string_view Path;
        Backend::Access Access;
        Handler Handle = nullptr;  // a route has either this or HandleOpen
        OpenHandler HandleOpen = nullptr;
    };

    explicit Service(std::initializer_list<Route> routes);
    // Finds the call's route and sets its `PathParts`. Null if there is none.
    static const Route* Find(Call& call);
};

}  // namespace Backend
