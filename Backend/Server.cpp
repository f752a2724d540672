/*
 * Answers the game's calls over HTTP on this machine. Handle takes an ordered failure first, then
 * lets AnswerAsync find the service's route, and finally applies the failure's cut and changes to
 * the answer. One mutex, Turn, guards the failures and lets plain handlers run one at a time; open
 * handlers run without it and may wait. Calls share the State, which they keep alive themselves.
 * Created has to run before Url, because it makes the HTTP server.
 */
#include "Backend/Server.h"

#include "Backend/Anna.h"
#include "Backend/Service.h"
#include "Base/Guid.h"

namespace Backend {

namespace {

constexpr std::string_view FailuresPath = "/development/failures";
constexpr std::string_view FaultsPath = "/development/realtime-faults";

// The record with the port of the first start.
constexpr std::string_view AddressFolder = "server";
constexpr std::string_view AddressKey = "address";
struct Address {
    std::uint16_t port = 0;
};
BOOST_DESCRIBE_STRUCT(Address, (), (port))

// The body of a refused call, as the game's clients read it.
struct ErrorBody {
    std::string code;
    std::string message;
    std::string incidentId;
    std::string supportToken;
};
BOOST_DESCRIBE_STRUCT(ErrorBody, (), (code, message, incidentId, supportToken))

HttpAnswer ErrorAnswer(const Refusal& refusal) {
    return {.Status = refusal.Status,
            .Body = Json::Write(ErrorBody{refusal.Code, refusal.Message(), Guid::New().Text(), refusal.SupportToken})};
}

// Merges like a JSON merge patch: {"code": "x", "message": "y"} changed by {"code": ["a"],
// "message": null} becomes {"code": ["a"]}. If either side isn't an object, the change replaces
// the answer as a whole.
void Change(JsonValue& answer, const JsonValue& change) {
    const auto* members = change.if_object();
    if (!members || !answer.is_object()) {
        answer = change;
        return;
    }
    for (const auto& [name, value] : *members) {
        if (value.is_null()) {
            answer.as_object().stable_erase(name);
        } else {
            // A name that is new gets a null first, which the call then replaces.
            Change(answer.as_object()[name], value);
        }
    }
}

}  // namespace

struct Server::State {
    State(std::filesystem::path folder, Ref<IClock> clock, Ref<IDelays> delays)
        : Records(std::move(folder)), Clock(std::move(clock)), Delays(std::move(delays)) {}

    // Takes the oldest failure that still has calls and fits the path. A copy goes out, because
    // the list can grow as soon as the lock is released. Used-up ones stay in the list with 0
    // calls.
    std::optional<Failure> TakeFailure(const std::string& path) {
        std::lock_guard lock(Turn);
        const auto found = std::ranges::find_if(
            Failures, [&](const Failure& failure) { return failure.calls > 0 && path.starts_with(failure.path); });
        if (found == Failures.end()) {
            return std::nullopt;
        }
        found->calls--;
        return *found;
    }
    CancellationToken SilenceToken() {
        std::lock_guard lock(Turn);
        return Silence.Token();
    }

    static Task<HttpAnswer> AnswerAsync(Ref<State> state, Ref<HttpCall> http) {
        Service::Route::OpenHandler handle = nullptr;
        std::string player;
        {
            // Ends before the co_await below: a mutex must be unlocked by the thread that locked
            // it, and a coroutine may go on in another.
            const std::lock_guard lock(state->Turn);
            try {
                if (http->Path == FaultsPath) {
                    state->Realtime->Fail(Json::Read<RealtimeFault>(http->Body));
                    co_return HttpAnswer();
                }
                if (http->Path == FailuresPath) {
                    state->Failures.push_back(Json::Read<Failure>(http->Body));
                    co_return HttpAnswer();
                }
                Call call(*http, state->Records, state->Clock->UtcNow(), *state->Realtime);
                call.HandedOut = state->HandedOut;
                const auto* route = Service::Find(call);
                if (!route) {
                    ReportUnhandled(std::make_exception_ptr(
                        NotSupportedError("The back end doesn't know " + http->Method + " " + http->Path)));
                    throw Refusal(404, "not_found");
                }
                if (route->Access == Access::Player) {
                    call.Player = PlayerOf(call);
                }
                if (route->Handle) {
                    // Runs under the lock, so no other handler of this kind comes between its
                    // loads and saves.
                    auto answer = route->Handle(call);
                    co_return HttpAnswer{.Headers = std::move(answer.Headers), .Body = std::move(answer.Body)};
                }
                handle = route->HandleOpen;
                player = call.Player;
            } catch (const Refusal& refusal) {
                co_return ErrorAnswer(refusal);
            }
        }
        co_return co_await handle({std::move(http), std::move(player), state->Delays, *state->Realtime});
    }

    static std::string PlayerOf(const Call& call) {
        constexpr std::string_view scheme = "Bearer ";
        const auto header = call.Http.Headers.Get("Authorization").value_or("");
        if (header.starts_with(scheme)) {
            // A token for another use, such as logging in, finds no owner here and ends in the
            // 401.
            if (auto player = call.AllPlayers().Owner(header.substr(scheme.size()), TokenUse::Session)) {
                return *player;
            }
        }
        throw Refusal(401, "unauthorized");
    }

    static Task<HttpAnswer> Handle(Ref<State> state, Ref<HttpCall> call) {
        const auto failure = state->TakeFailure(call->Path);
        if (failure && failure->seconds != 0) {
            const auto hold = call->Hold();
            // The wait ends early when the call is cancelled or when BreakSilence is called, and
            // then gives a 503. A negative time has no other end.
            const CancellationSource silence(call->Token, state->SilenceToken());
            if (!co_await Quietly(state->Delays->Delay(Seconds(failure->seconds), silence.Token()))) {
                co_return ErrorAnswer(Refusal(503, ""));
            }
        }
        // Returns early: a page goes out without a cut, a change or the Date header.
        if (failure && !failure->page.empty()) {
            co_return HttpAnswer{.Status = failure->status != 0 ? failure->status : 200,
                                 .Headers = {{"Content-Type", "text/html"}},
                                 .Body = failure->page};
        }
        // With a status, the service isn't asked and its records stay as they are. With a cut
        // alone, it does its work and only the answer is lost.
        auto answer = failure && failure->status != 0 ? ErrorAnswer(Refusal(failure->status, failure->code))
                                                      : co_await AnswerAsync(state, call);
        answer.IsCut = failure && failure->cut;
        if (failure && !failure->change.is_null()) {
            auto body = answer.Body.empty() ? JsonValue() : Json::Parse(answer.Body);
            Change(body, failure->change);
            answer.Body = Json::Write(body);
        }
        answer.Headers.Set("Date", Text::HttpDate(state->Clock->UtcNow()));
        if (!answer.Headers.Get("Content-Type")) {
            answer.Headers.Set("Content-Type", "application/json; charset=utf-8");
        }
        co_return answer;
    }

    const Store Records;
    const Ref<IClock> Clock;
    const Ref<IDelays> Delays;
    const Ref<Backend::Realtime> Realtime = Make<Backend::Realtime>();
    std::mutex Turn;
    std::vector<Failure> Failures;
    CancellationSource Silence;
    // Empty until HandOut is called; then goes into each later Call.
    std::optional<std::vector<std::string>> HandedOut;
};

Server::Server(std::filesystem::path folder, Ref<IClock> clock, Ref<IDelays> delays)
    : _state(std::make_shared<State>(std::move(folder), std::move(clock), std::move(delays))) {}

// Dispose may have run already, so it has to bear a second call.
Server::~Server() {
    Server::Dispose();
}

void Server::Created() {
    AddAnna(_state->Records, _state->Clock->UtcNow());
    std::optional<Address> first;
    // A record that can't be read is reported and replaced.
    RunReporting([&] {
        const auto stored = _state->Records.Read<Address>(AddressFolder, AddressKey);
        // A record like {} reads as port 0. The exception gets it reported and leaves `first`
        // empty, so the port is written anew below.
        if (stored && stored->port == 0) {
            throw IoError("The record of the back end's port is empty.");
        }
        first = stored;
    });
    try {
        Listen(first.value_or(Address()).port);
    } catch (const IoError&) {
        // Somebody else has the port. The next start tries it again.
        Listen(0);
    }
    // A stored port stays on record even if it was taken this time, so the address comes back once
    // it is free.
    if (!first) {
        // On a full disk the next start chooses another port.
        RunReporting([this] { _state->Records.Write(AddressFolder, AddressKey, Address{_http->Port()}); });
    }
}

void Server::Listen(std::uint16_t port) {
    // Holds the state, not `this`, so a call that is still running doesn't depend on the Server
    // object.
    _http = Make<HttpServer>([state = _state](Ref<HttpCall> call) { return State::Handle(state, std::move(call)); },
                             HttpServerOptions{.Port = port});
    _http->Start();
}

void Server::Dispose() {
    if (_http) {
        _http->Stop();
    }
    _state->Realtime->Dispose();
}

std::string Server::Url() const {
    return "http://127.0.0.1:" + std::to_string(_http->Port()) + "/";
}

Realtime& Server::Realtime() const {
    return *_state->Realtime;
}

void Server::Fail(Failure failure) {
    std::lock_guard lock(_state->Turn);
    _state->Failures.push_back(std::move(failure));
}

void Server::ForgetFailures() {
    std::lock_guard lock(_state->Turn);
    _state->Failures.clear();
}

void Server::HandOut(std::vector<std::string> features) {
    std::lock_guard lock(_state->Turn);
    _state->HandedOut = std::move(features);
}

void Server::BreakSilence() {
    CancellationSource silence;
    {
        std::lock_guard lock(_state->Turn);
        // Later calls wait on the fresh source. The old one is cancelled after the lock is
        // released, so nothing it wakes runs while this thread holds Turn.
        std::swap(silence, _state->Silence);
    }
    silence.Cancel();
    _state->Realtime->EndPolls();
}

}  // namespace Backend
