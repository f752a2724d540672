/*
 * Answers a few routes about the game as a whole and drives sessions, which tie the game's life to
 * an id and a log. Starting checks the id, loads the game and then opens the session; stopping
 * unloads the game and only then resets the session. The three handlers for sessions share one
 * object, which the routes keep alive, while the others keep no state here.
 */
#include "TestAutomation/Handlers/SessionRoutes.h"

#include "Base/Files.h"
#include "Base/ParseNumber.h"
#include "Engine/Frames/FrameLoop.h"
#include "Engine/Host/Device.h"
#include "Engine/Preferences.h"

namespace TestAutomation {

using namespace Engine;

namespace {

struct TimeScaleData {
    float TimeScale = 0;
};
BOOST_DESCRIBE_STRUCT(TimeScaleData, (), (TimeScale))

struct SessionRequest {
    // Named session_id in JSON, by the snake case rule below.
    std::optional<std::string> SessionId;
    static constexpr auto JsonRules = Json::Stored(Json::SnakeCase);
};
BOOST_DESCRIBE_STRUCT(SessionRequest, (), (SessionId))

struct SessionLogsItem {
    std::string SessionId;
    // The number at the end of the log file's name.
    std::int64_t Ts = 0;
    std::string Message;
    static constexpr auto JsonRules = Json::Stored(Json::SnakeCase);
};
BOOST_DESCRIBE_STRUCT(SessionLogsItem, (), (SessionId, Ts, Message))

Task<HttpAnswer> SetTimeScale(Ref<HttpCall> call) {
    auto& loop = FrameLoop::Current();
    loop.SetTimeScale(ReadRequest<TimeScaleData>(*call).TimeScale);
    // Reads the value back from the loop, so the client learns what holds now, not just what it
    // asked for.
    co_return TextAnswer(Text::From(loop.TimeScale()));
}

// Empties the data folder, except for the key with which the running game goes on encrypting.
Task<HttpAnswer> ResetPlayerData(Ref<HttpCall>) {
    const auto folder = Device().DataFolder();
    // A directory_iterator throws on a missing folder, and a reset with nothing to delete should
    // still succeed.
    if (std::filesystem::exists(folder)) {
        for (const auto& entry : std::filesystem::directory_iterator(folder)) {
            // Compares only the beginning, so files whose names go on after ".key" are spared too.
            if (!entry.path().filename().string().starts_with("secure-storage.key")) {
                std::filesystem::remove_all(entry.path());
            }
        }
    }
    Preferences::Current().DeleteAll();
    co_return OkAnswer();
}

// Holds what starting, stopping and reading logs have in common. Its methods run on the main
// thread, as the routes below wrap them in OnMain.
class Sessions : public Object {
public:
    Sessions(AutomationSettings settings, Ref<EndToEndSessionService> session, Ref<IMainScene> game)
        : _settings(std::move(settings)), _session(std::move(session)), _game(std::move(game)) {}

    Task<HttpAnswer> Start(Ref<HttpCall> call) {
        // The body may be missing here: then the id is empty, and CheckId decides about it like
        // about any other.
        auto request = Json::ReadOptional<SessionRequest>(ReadBody(*call)).value_or(SessionRequest{});
        auto id = request.SessionId.value_or("");
        // A wrong id has to fail before the game starts for nothing.
        EndToEndSessionService::CheckId(id);
        if (_game->IsLoaded()) {
            throw InvalidOperationError(_settings.MainSceneName + " is already active and loaded.");
        }
        // Loading comes first, so if Load throws, no session is left open without a game.
        _game->Load();
        co_return JsonAnswer({{"session_id", _session->StartSession(id)}});
    }

    Task<HttpAnswer> Stop(Ref<HttpCall> call) {
        // An omitted id counts as empty, so it fails the comparison below unless the running
        // session's id is empty as well.
        auto requested = ReadRequest<SessionRequest>(*call).SessionId.value_or("");
        // A game that was started without a session goes on.
        if (!_session->CurrentSessionId()) {
            throw InvalidOperationError("There is no session to reset.");
        }
        const auto& running = *_session->CurrentSessionId();
        if (running != requested) {
            throw ArgumentError("session_id", "Current session - " + running +
                                                  ",\n do not match with session in request - " + requested + ". ");
        }
        if (!_game->IsLoaded()) {
            throw InvalidOperationError(_settings.MainSceneName + " is already inactive and unloaded.");
        }
        // The session stays current while the game unloads and for one frame more. If unloading
        // throws, the reset is not reached and the session remains.
        co_await _game->UnloadAsync();
        co_await NextFrame();
        _session->ResetSession();
        co_return OkAnswer();
    }

    Task<HttpAnswer> Logs(Ref<HttpCall>) {
        const auto folder = _settings.EditorLogsPath();
        if (!std::filesystem::is_directory(folder)) {
            throw InvalidOperationError("No any folder with logs");
        }
        auto files = Files::List(folder);
        // Counts files of any kind. A folder that holds only others than ".log" passes and is
        // answered with an empty list.
        if (files.empty()) {
            throw InvalidOperationError("No any logs");
        }
        std::vector<SessionLogsItem> logs;
        for (const auto& file : files) {
            if (file.extension() == ".log") {
                // One file that can't be read or has a wrong name fails the whole answer; the
                // error names it.
                logs.push_back(ReadLog(file));
            }
        }
        co_return JsonAnswer({{"logs", Json::ToValue(logs)}});
    }

private:
    // The file is named "logs_{id}_{seconds}.log".
    SessionLogsItem ReadLog(const std::filesystem::path& file) const {
        try {
            const auto name = file.stem().string();
            // The id may contain underscores, since it is cut out between the first and the last
            // one. From "logs_a_b_1700" these stand at 4 and 8, which gives the id "a_b" and the
            // time 1700.
            const auto idAt = name.find('_');
            const auto timeAt = name.rfind('_');
            SessionLogsItem item;
            // Without any underscore, rfind gives npos, and adding 1 wraps round to 0: substr then
            // takes the whole name instead of throwing. The next check rejects that name, as both
            // positions are equal. It does the same for a single underscore, as in "logs_1700".
            const auto time = ParseNumber<decltype(item.Ts)>(std::string_view(name).substr(timeAt + 1));
            if (idAt == timeAt || !time) {
                throw IoError("Its name tells no session and time.");
            }
            item.Ts = *time;
            item.SessionId = name.substr(idAt + 1, timeAt - idAt - 1);
            // Paths are compared as they are spelled, so the service and the listing have to write
            // the folder alike. Otherwise the text comes from the disk.
            const bool isRunning = _session->CurrentSessionId() && file == _session->LogFile();
            item.Message = isRunning ? _session->GetCurrentSessionLogs() : Files::Read(file);
            return item;
        } catch (const Exception&) {
            // Adds which file it was and keeps the first error as the cause.
            throw Exception("Error during reading file from " + file.string(), std::current_exception());
        }
    }

    AutomationSettings _settings;
    Ref<EndToEndSessionService> _session;
    Ref<IMainScene> _game;
};

}  // namespace

Routes SessionRoutes(const AutomationSettings& settings, Ref<EndToEndSessionService> session, Ref<IMainScene> game) {
    // Each of the three routes holds a reference to this one object, so it lives as long as the
    // last of them.
    auto sessions = Make<Sessions>(settings, std::move(session), std::move(game));
    return {
        // Answered without the main thread: it tells that the server lives, whatever the game does.
        {"GET", "/ping", [](Ref<HttpCall>) -> Task<HttpAnswer> { co_return TextAnswer("Pong"); }},
        {"PUT", "/timeScale", OnMain(SetTimeScale)},
        {"POST", "/engine-editor/session/start", OnMain(sessions, &Sessions::Start)},
        {"POST", "/engine-editor/session/stop", OnMain(sessions, &Sessions::Stop)},
        {"POST", "/engine-editor/reset", OnMain(ResetPlayerData)},
        {"GET", "/engine-editor/logs", OnMain(sessions, &Sessions::Logs)},
        {"GET", "/client-connect", [](Ref<HttpCall>) -> Task<HttpAnswer> { co_return HttpAnswer(); }},
    };
}

}  // namespace TestAutomation
