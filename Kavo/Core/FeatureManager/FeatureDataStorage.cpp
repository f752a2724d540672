/*
 * Does the file work on worker threads and keeps a checksum for each key. An operation waits for
 * its key's turn, runs on a worker, and returns to the main thread before it touches the checksums
 * or reports anything. Settled holds a failure until then, so that it is handled or rethrown
 * there.
 */
#include "Kavo/Core/FeatureManager/FeatureDataStorage.h"

#include "Base/Crypto.h"
#include "Kavo/Core/Events/CacheErrorEvent.h"

namespace Kavo::Core {

static std::string ChecksumOfText(std::string_view text) {
    return Crypto::Hex(Crypto::Sha1(text));
}

std::string FeatureDataStorage::ChecksumOf(const std::string& key) const {
    const auto known = _checksums.find(key);
    return known == _checksums.end() ? "" : known->second;
}

Task<JsonValue> FeatureDataStorage::ReadAsync(std::string key, CancellationToken token) {
    const auto turn = co_await _turns[key].Enter(token);
    const auto path = PathOf(key);
    const auto readFile = [path]() -> std::optional<std::pair<JsonValue, std::string>> {
        if (!Files::Exists(path)) {
            return std::nullopt;
        }
        const auto text = Files::Read(path);
        // Taken from the text and not from the parsed value, so that it equals the one WriteAsync
        // keeps for the same text.
        return std::pair(Json::Parse(text), ChecksumOfText(text));
    };
    auto read = co_await Settled(Workers::Run(readFile, token));
    co_await MainThread();
    // A cancelled read leaves here, before it could be reported as a failed one.
    token.ThrowIfCancelled();
    const auto what = _dataKind + " '" + key + "' from '" + path.string() + "'";
    if (read.IsCompleted()) {
        auto [data, checksum] = read.Value().value_or(std::pair(JsonValue(), std::string()));
        // A missing file gives null too, but without a checksum, so only a file that really holds
        // null is reported.
        if (data.is_null() && !checksum.empty()) {
            ErrorHandler::Report(Errors::FeatureConfig::Storage::DataDeserializedToNullWarning,
                                 "There is nothing in the " + what + ".");
        }
        _checksums[key] = std::move(checksum);
        co_return std::move(data);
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
    // Has to come before the text is moved into the worker's function.
    auto checksum = ChecksumOfText(json);
    auto written = co_await Settled(Workers::Run(
        [path = PathOf(key), json = std::move(json)] {
            Files::CreateFolder(path.parent_path());
            Files::Write(path, json);
        },
        token));
    co_await MainThread();
    written.Rethrow();
    // Reached only if the file was written; after a failure the former checksum stays.
    _checksums[key] = std::move(checksum);
}

Task<> FeatureDataStorage::MoveAsideAsync(std::string key) {
    const auto turn = co_await _turns[key].Enter();
    auto moved = co_await Settled(Workers::Run([path = PathOf(key)] { Files::MoveAside(path); }));
    co_await MainThread();
    moved.Rethrow();
}

}  // namespace Kavo::Core
