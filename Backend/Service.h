#pragma once

#include "Backend/Players.h"
#include "Backend/Realtime.h"
#include "Base/HttpServer.h"

namespace Backend {

// What a call gives back: nothing, or a described struct as JSON.
struct Answer {
    Answer() = default;
    template <class T>
        requires(!std::same_as<T, Answer>)
    Answer(const T& body) : Body(Json::Write(body)) {}

    std::string Body;
    HeaderMap Headers;
};

// Throw it to refuse a call. The codes are those that the game knows from the service.
class Refusal : public Exception {
public:
    Refusal(int status, std::string code, std::string message = "", std::string supportToken = "")
        : Exception(std::move(message)), Status(status), Code(std::move(code)), SupportToken(std::move(supportToken)) {}

    const int Status;
    const std::string Code;
    const std::string SupportToken;
};

// A request to a service. Services answer one at a time, so they need no locks.
class Call {
public:
    Call(const HttpCall& http, const Store& store, UtcTime now, Backend::Realtime& realtime)
        : Http(http), Records(store), Now(now), Realtime(realtime) {}

    const HttpCall& Http;
    const Store& Records;
    const UtcTime Now;
    Backend::Realtime& Realtime;
    // Who asks. Empty where anybody may.
    std::string Player;
    // What the path has in place of each "*".
    std::vector<std::string> PathParts;
    // The keys of the features that players get; all if not set.
    std::optional<std::vector<std::string>> HandedOut;

    // A text that is no such T refuses the call.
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

    // What the service remembers of the player: one record, a new T at first.
    template <class T>
    T Load() const {
        return Records.Read<T>(ServiceName(), Player).value_or(T());
    }
    template <class T>
    void Save(const T& record) const {
        Records.Write(ServiceName(), Player, record);
    }

private:
    // The first part of its paths.
    std::string ServiceName() const { return Http.Path.substr(1, Http.Path.find('/', 1) - 1); }
};

// A request whose answer waits: a poll, or a WebSocket, which the HTTP call accepts. Several are open at once.
struct OpenCall {
    Ref<HttpCall> Http;
    std::string Player;
    // The game's.
    Ref<IDelays> Delays;
    Backend::Realtime& Realtime;
};

enum class Access : std::uint8_t {
    Player,   // with a session's token; else 401
    Anybody,  // before the login
};

// One service of the back end, in a file of its own, which names it nowhere else:
//
//     const Service service({
//         {"GET", "/profile/public/v1/*", Access::Player, &GetProfile},
//     });
//
// "*" stands for one part of the path; of several routes that match, the first counts.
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
        Handler Handle = nullptr;  // or the other
        OpenHandler HandleOpen = nullptr;
    };

    explicit Service(std::initializer_list<Route> routes);
    // Fills the call's path parts. Null if there is none.
    static const Route* Find(Call& call);
};

}  // namespace Backend
