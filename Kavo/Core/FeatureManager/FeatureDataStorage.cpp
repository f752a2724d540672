#include "Kavo/Core/FeatureManager/FeatureDataStorage.h"

#include "Kavo/Core/Events/CacheErrorEvent.h"

namespace Kavo::Core {

Task<JsonValue> FeatureDataStorage::ReadAsync(std::string key, CancellationToken token) {
    const auto turn = co_await _turns[key].Enter(token);
    const auto path = PathOf(key);
    const auto readFile = [path] {
        return Files::Exists(path) ? std::optional(Json::Parse(Files::Read(path))) : std::nullopt;
    };
    auto read = co_await Settled(Workers::Run(readFile, token));
    co_await MainThread();
    token.ThrowIfCancelled();
    const auto what = _dataKind + " '" + key + "' from '" + path.string() + "'";
    if (read.IsCompleted()) {
        const auto data = read.Value();
        if (data && data->is_null()) {
            ErrorHandler::Report(Errors::FeatureConfig::Storage::DataDeserializedToNullWarning,
                                 "There is nothing in the " + what + ".");
        }
        co_return data.value_or(nullptr);
    }
    if (_readFailure == ReadFailure::Throw) {
        _events->Publish(CacheErrorEvent{read.Error(), what});
        read.Rethrow();
    }
    ErrorHandler::Report(Errors::FeatureConfig::Storage::DataReadFailedWarning,
                         "Failed to read " + what + "; treating as missing.", read.Error());
    co_return nullptr;
}

Task<> FeatureDataStorage::WriteAsync(std::string key, std::string json, CancellationToken token) {
    const auto turn = co_await _turns[key].Enter(token);
    auto written = co_await Settled(Workers::Run(
        [path = PathOf(key), json = std::move(json)] {
            Files::CreateFolder(path.parent_path());
            Files::Write(path, json);
        },
        token));
    co_await MainThread();
    written.Rethrow();
}

Task<> FeatureDataStorage::MoveAsideAsync(std::string key) {
    const auto turn = co_await _turns[key].Enter();
    auto moved = co_await Settled(Workers::Run([path = PathOf(key)] { Files::MoveAside(path); }));
    co_await MainThread();
    moved.Rethrow();
}

}  // namespace Kavo::Core
