#pragma once

#include <filesystem>

#include "Base/HttpServer.h"
#include "Base/Json.h"

namespace Backend {

using namespace Base;

class Realtime;

// What goes wrong with the next calls of a path.
struct Failure {
    // The beginning of the paths meant; all if empty.
    std::string path;
    int calls = 1;
    // How late the answer is. Negative: it never comes.
    double seconds = 0;
    // Instead of the service's answer, unless 0.
    int status = 0;
    std::string code;
    // Somebody on the way answers with this page, as a hotel's network does; with status 200 unless told otherwise.
    std::string page;
    // The connection ends without an answer, which the service has given.
    bool cut = false;
    // What the service's answer has otherwise than it should: these members replace its own, and a null takes one away.
    JsonValue change;
};
BOOST_DESCRIBE_STRUCT(Failure, (), (path, calls, seconds, status, code, page, cut, change))

// The game's servers, on this machine: for development and for tests. The services stand in files of their own, see
// Service.h. What they know outlives a restart in a folder of JSON files, which may be edited or deleted meanwhile.
//
// Failures can be ordered while somebody plays, too:
//
//     curl http://127.0.0.1:PORT/development/failures -d '{"path": "/login-service", "calls": 2, "status": 503}'
//     curl http://127.0.0.1:PORT/development/realtime-faults -d '"Cut"'
class Server final : public Object {
public:
    // The clock is the game's, or the two would disagree about the time.
    Server(std::filesystem::path folder, Ref<IClock> clock, Ref<IDelays> delays);
    ~Server() override;

    void Created() override;
    void Dispose() override;

    // With a "/" at its end.
    std::string Url() const;
    // Connections to players, and what goes wrong with them.
    Backend::Realtime& Realtime() const;
    void Fail(Failure failure);
    void ForgetFailures();
    // The keys of the features that players get from now on, instead of all.
    void HandOut(std::vector<std::string> features);
    // Refuses the calls that are left without an answer, and answers polls. Later ones are as silent as before.
    void BreakSilence();

private:
    struct State;
    Ref<State> _state;
    Ref<HttpServer> _http;
};

}  // namespace Backend
