/*
 * Builds a support card and uploads it in one multipart POST: a JSON description and a zip of text
 * files. Describe gathers the facts about player, device and build once, and FilesOf repeats some
 * of them at the head of the log file. The texts are collected before the work moves to a worker,
 * which only zips them. After the answer, the code goes back to the main thread, reads the card's
 * number, sends the analytics event and returns the number.
 */
#include "Kavo/Features/Cards/CardsSender.h"

#include "Base/ZipWriter.h"
#include "Engine/Host/Device.h"
#include "Kavo/Core/Analytics/AnalyticsEvents.h"
#include "Kavo/Core/Network/ServerEnvironment.h"
#include "Kavo/Core/Utility/BuildInfo.h"

namespace Kavo::Features::Cards {

CardsServiceException::CardsServiceException(int responseCode, std::string responseBody)
    : Exception("Cards request failed. ResponseCode: " + Text::From(responseCode)),
      ResponseCode(responseCode),
      ResponseBody(std::move(responseBody)) {}

// The support team searches for cards by the names of these fields.
struct CardsSender::Description {
    std::string DeviceModel;
    std::string Platform;
    std::string Version;
    std::int32_t BuildNumber = 0;
    std::string user_id;
    std::string session_id;
    // Describe doesn't set server_env and build_configuration, so these defaults are what the card
    // says.
    std::string server_env = ServerEnvironment::IsProduction() ? "prod" : "preprod";
    std::string build_configuration = "Release";
    std::string branch;
    BOOST_DESCRIBE_CLASS(Description, (),
                         (DeviceModel, Platform, Version, BuildNumber, user_id, session_id, server_env,
                          build_configuration, branch),
                         (), ())
};

namespace {

// The defaults ask the device, so creating a value takes the snapshot.
struct SystemInfo {
    std::string DeviceModel = Device().Model();
    std::string DeviceName = Device().Name();
    std::string GraphicsDeviceName = Device().GraphicsName();
    std::int32_t GraphicsMemorySize = Device().GraphicsMemoryMb();
    std::string OperatingSystem = Device().OperatingSystem();
    std::int32_t ProcessorCount = Device().ProcessorCount();
    std::int32_t SystemMemorySize = Device().SystemMemoryMb();
};
BOOST_DESCRIBE_STRUCT(SystemInfo, (),
                      (DeviceModel, DeviceName, GraphicsDeviceName, GraphicsMemorySize, OperatingSystem, ProcessorCount,
                       SystemMemorySize))

struct CardsResponse {
    // Stays 0 if the answer is valid JSON without this field.
    std::int32_t LogId = 0;
};
BOOST_DESCRIBE_STRUCT(CardsResponse, (), (LogId))

}  // namespace

Task<std::int32_t> CardsSender::SendCardAsync(std::string source, bool includeFeatureData, CancellationToken token) {
    const auto description = Describe();
    // The captures are evaluated here, before the worker starts, so logs, configurations and
    // states are read on the calling thread. The worker uses only the finished texts and the time.
    const auto attachment = co_await Workers::Run(
        [files = FilesOf(description, includeFeatureData), now = _clock->UtcNow()] {
            ZipWriter zip(now);
            for (const auto& [name, content] : files) {
                zip.Add(name, content);
            }
            return zip.Finish();
        },
        token);
    const auto response = co_await _http->GetStringResponseAsync(
        {.Method = "POST",
         .Url = _server->HalcyBaseUrl() + "client-logs/public/api/v1/logs",
         .Body = HttpBody::Multipart({{"description", Json::WriteIndented(description), "", ""},
                                      {"attachment", attachment, "application/zip", "attachment.zip"}})},
        token);
    // Whatever thread the answer arrives on, the rest runs on the main thread. The token is
    // checked after the switch, so a card cancelled by then sends no event.
    co_await MainThread();
    token.ThrowIfCancelled();
    if (!response.IsSuccess()) {
        throw CardsServiceException(response.StatusCode, response.Content);
    }
    // This comes before the event, so an answer that can't be read throws and isn't counted as
    // sent.
    const auto logId = Json::Read<CardsResponse>(response.Content).LogId;
    _analytics->SendEvent(LogsSentEventData{std::move(source), LogsSentEventData::CardsDestination, Text::From(logId)});
    co_return logId;
}

CardsSender::Description CardsSender::Describe() const {
    // Without build info the card is still sent, with the defaults of BuildInfo.
    const auto build = BuildInfo::Load().value_or(BuildInfo());
    return {.DeviceModel = Device().Model(),
            .Platform = Enums::Name(Device().Platform()),
            .Version = Device().Version(),
            .BuildNumber = build.BuildNumber,
            .user_id = _user->UserId(),
            .session_id = _user->SessionId(),
            .branch = build.Branch};
}

CardsSender::Files CardsSender::FilesOf(const Description& description, bool includeFeatureData) const {
    auto logs =
        Text::Format("user_id: {0}\nsession_id: {1}\nserver_env: {2}\nbuild_configuration: {3}\nbranch: {4}\n\n",
                     description.user_id, description.session_id, description.server_env,
                     description.build_configuration, description.branch);
    constexpr int mostPlaces = 1000;
    for (const auto& log : _logs->GetLastLogs(mostPlaces)) {
        // An empty entry adds nothing, and any other ends with a line break.
        logs += log.empty() ? "" : log + "\n";
    }
    Files files{{"System Info.txt", Json::WriteIndented(SystemInfo())}, {"Game Logs.log", std::move(logs)}};
    if (includeFeatureData) {
        for (const auto& configuration : _configurations) {
            // Serialize gives text. Parsing it first makes WriteIndented lay out its JSON instead
            // of quoting it as one string.
            files.emplace_back("Config_" + configuration->Key() + ".txt",
                               Json::WriteIndented(Json::Parse(configuration->Serialize())));
        }
        for (const auto& state : _states) {
            // A state that never leaves the device has a key like "local/…". The slash would put its file into a
            // folder.
            auto key = state->Key();
            // For example, "local/daily_quests" gives "State_local_daily_quests.txt".
            std::ranges::replace(key, '/', '_');
            files.emplace_back("State_" + key + ".txt", Json::WriteIndented(Json::Parse(state->Serialize())));
        }
    }
    return files;
}

}  // namespace Kavo::Features::Cards
