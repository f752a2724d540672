#pragma once

#include <filesystem>

#include "Base/HttpServer.h"
#include "Base/Json.h"

namespace Backend {

using namespace Base;

class Realtime;

// A fault that hits the next calls of some paths.
struct Failure {
    // Hits all paths that begin like this; all there are if it is empty.
    std::string path;
    int calls = 1;
    // How late the answer comes; negative: never.
    double seconds = 0;
    // The status of an error that replaces the service's answer; 0 for none.
    int status = 0;
    std::string code;
    // A page that replaces the service's answer, like the login page of a hotel's network. Its status is 200 unless
    // `status` is set.
    std::string page;
    // The service handles the call, but the connection ends before its answer.
    bool cut = false;
    // Members that replace those of the service's answer; a null removes the member.
    JsonValue change;
};
BOOST_DESCRIBE_STRUCT(Failure, (), (path, calls, seconds, status, code, page, cut, change))

// The game's servers on this machine, for development and for tests. Each service has a file of its own, see Service.h.
// Their records survive a restart in a folder of JSON files, which may be edited or deleted while the server runs.
//
// Developers can order failures while somebody plays:
//
//     curl http://127.0.0.1:PORT/development/failures -d '{"path": "/login-service", "calls": 2, "status": 503}'
//     curl http://127.0.0.1:PORT/development/realtime-faults -d '"Cut"'
class Server final : public Object {
public:
    // Takes the game's own clock, so that both agree about the time.
    Server(std::filesystem::path folder, Ref<IClock> clock, Ref<IDelays> delays);
    ~Server() override;

    void Created() override;
    void Dispose() override;

    // The address, with a "/" at its end. It stays the same from start to start as long as its port is free: the game
    // stores addresses of pages here, and needs them when it can't log in.
    std::string Url() const;
    // The connections over which services reach players. Tests can make them fail.
    Backend::Realtime& Realtime() const;
    void Fail(Failure failure);
    void ForgetFailures();
    // From now on, players get only the features with these keys.
    void HandOut(std::vector<std::string> features);
    // Refuses all calls that a failure left without an answer, and answers waiting polls. The failure still hits later
    // calls.
    void BreakSilence();

private:
    // Throws an IoError when the port is taken; 0 takes a free one.
    void Listen(std::uint16_t port);

    struct State;
    Ref<State> _state;
    Ref<HttpServer> _http;
};

}  // namespace Backend
