#pragma once

#include "Base/AsyncLock.h"
#include "Base/EventBus.h"
#include "Base/Files.h"

namespace Kavo::Core {

// Feature data in JSON files, one a key. Main thread only.
class FeatureDataStorage final : public Object {
public:
    enum class ReadFailure : std::uint8_t {
        Throw,       // throws, and publishes a CacheErrorEvent
        ReturnNull,  // reports the failure, and treats the data as missing
    };

    // `dataKind` names the data in messages: "configuration".
    FeatureDataStorage(std::filesystem::path folder, std::string dataKind, ReadFailure readFailure,
                       Ref<IEventBus> events)
        : _folder(std::move(folder)),
          _dataKind(std::move(dataKind)),
          _readFailure(readFailure),
          _events(std::move(events)) {}

    // Null when there is none.
    Task<JsonValue> ReadAsync(std::string key, CancellationToken token = {});
    Task<> WriteAsync(std::string key, std::string json, CancellationToken token = {});
    // Moves a damaged file aside: it counts as missing from now on, and stays beside the others for whoever wants to
    // look at it.
    Task<> MoveAsideAsync(std::string key);
    // The checksum of the file as it was last read or written; empty without one.
    std::string ChecksumOf(const std::string& key) const;

private:
    std::filesystem::path PathOf(const std::string& key) const { return Files::Inside(_folder, key + ".json"); }

    const std::filesystem::path _folder;
    const std::string _dataKind;
    const ReadFailure _readFailure;
    const Ref<IEventBus> _events;
    // Reads and writes of one key take turns.
    std::map<std::string, AsyncLock> _turns;
    std::map<std::string, std::string> _checksums;
};

}  // namespace Kavo::Core
