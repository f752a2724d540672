#pragma once

#include "Kavo/Core/FeatureManager/FeatureDataStorage.h"
#include "Kavo/Core/FeatureManager/IFeatureConfiguration.h"
#include "Kavo/Core/Utility/AppStorage.h"

namespace Kavo::Core {

// Keeps on this device what the server has said of the features: a file for each, and the hashes by which the server
// knows what it needn't send again. A feature without a file goes by the one that the game ships.
class FeatureConfigurationStore final : public Object {
public:
    // By FeatureEntryHash.
    using Hashes = OrderedMap<std::string, std::string>;

    explicit FeatureConfigurationStore(const Ref<IEventBus>& events)
        : _files(Make<FeatureDataStorage>(AppStorage::ConfigurationsDirectory(), "configuration",
                                          FeatureDataStorage::ReadFailure::Throw, events)),
          _hashFile(Make<FeatureDataStorage>(AppStorage::ConfigurationsDirectory(), "config hash store",
                                             FeatureDataStorage::ReadFailure::ReturnNull, events)) {}

    // Restores the configuration from its file. If that is damaged, or doesn't fit any more, it is reported, and what
    // the game ships takes its place. Throws if that doesn't fit either.
    Task<> RestoreAsync(Ref<IFeatureConfiguration> configuration, CancellationToken token);
    Task<> WriteAsync(Ref<IFeatureConfiguration> configuration, CancellationToken token);

    // Call this once, after all configurations are restored and before the hashes are used.
    Task<> LoadHashesAsync(CancellationToken token);
    const Hashes& ConfigHashes() const { return _hashes; }
    // An empty hash removes the stored one.
    void SetHash(const std::string& entryHash, const std::optional<std::string>& configHash);
    // Saves the hashes if there are new ones.
    Task<> SaveHashesAsync(CancellationToken token);

private:
    const Ref<FeatureDataStorage> _files;
    const Ref<FeatureDataStorage> _hashFile;
    // The features that go by the shipped file: the server has to send theirs again.
    std::set<std::string> _shipped;
    Hashes _hashes;
    bool _areHashesLoaded = false;
    bool _haveHashesChanged = false;
};

}  // namespace Kavo::Core
