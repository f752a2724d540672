/*
 * Loads each configuration from its saved file, or from the one shipped with the game, and keeps a
 * hash for each event's entry. WriteAsync and SetHash mark the hashes as changed, and
 * SaveHashesAsync then writes them with the files' checksums. LoadHashesAsync uses both the
 * checksums and the set of features that fell back to shipped data, so RestoreAsync has to run
 * before it.
 */
#include "Kavo/Core/FeatureManager/FeatureConfigurationStore.h"

#include "Engine/Assets/Assets.h"

namespace Kavo::Core {

static const ClassLogger Log("FeatureConfigurationStore");

static constexpr auto HashesKey = "config-hashes";

namespace {

// Null, or the saved form of a configuration without events.
bool IsEmpty(const JsonValue& saved) {
    const auto* object = saved.if_object();
    const auto* entries = object && object->contains("$featureConfig") ? object->if_contains("Entries") : nullptr;
    return saved.is_null() || (entries && entries->is_array() && entries->as_array().empty());
}

// Restores the configuration. Returns what went wrong; null if all is well.
std::exception_ptr TryRestore(IFeatureConfiguration& configuration, const JsonValue& saved) {
    try {
        configuration.Restore(saved);
        // Restore drops invalid entries silently, so a save with content that yields no event is
        // treated as damaged here. A save that is empty by itself is fine.
        if (configuration.EventIds().empty() && !IsEmpty(saved)) {
            throw JsonError("Entries", "None of them is valid.");
        }
        return nullptr;
    } catch (...) {
        return std::current_exception();
    }
}

}  // namespace

Task<> FeatureConfigurationStore::RestoreAsync(Ref<IFeatureConfiguration> configuration, CancellationToken token) {
    const auto key = configuration->Key();
    auto saved = co_await Settled(_files->ReadAsync(key, token));
    token.ThrowIfCancelled();
    const auto error = saved.IsCompleted() ? TryRestore(*configuration, saved.Value()) : saved.Error();
    if (error) {
        ErrorHandler::Report(Errors::FeatureConfig::Storage::ConfigLoadFailedError,
                             "Failed to read feature data '" + key + "'", error);
        // Only a file whose content is wrong is moved away; after a failure of another kind it
        // stays where it is.
        if (As<JsonError>(error)) {
            Forget(_files->MoveAsideAsync(key), Log, {});
        }
    } else if (!configuration->EventIds().empty()) {
        co_return;
    }

    // Reached after an error or for a save without events. LoadHashesAsync skips the hashes of
    // features in this set, so that shipped data isn't taken for what the server sent last.
    _shipped.insert(key);
    // Clears what a failed Restore may have stored before it threw.
    configuration->Restore(nullptr);
    auto shipped = co_await Settled(Assets::ReadShippedText("Configs/" + key + ".json", token));
    token.ThrowIfCancelled();
    if (shipped.IsCompleted()) {
        configuration->Restore(Json::Parse(shipped.Value()));
    }
}

Task<> FeatureConfigurationStore::WriteAsync(Ref<IFeatureConfiguration> configuration, CancellationToken token) {
    // The new file may have another checksum, so the hashes are to be saved again even if none of
    // them changes.
    _haveHashesChanged = true;
    return _files->WriteAsync(configuration->Key(), configuration->Serialize(), std::move(token));
}

static std::string FeatureOf(std::string_view entryHash) {
    // "offers:e1" gives "offers". Without a colon find returns npos and the whole text comes back,
    // by which LoadHashesAsync tells a checksum from a hash.
    return std::string(entryHash.substr(0, entryHash.find(':')));
}

Task<> FeatureConfigurationStore::LoadHashesAsync(CancellationToken token) {
    if (_areHashesLoaded) {
        co_return;
    }
    const auto saved = co_await _hashFile->ReadAsync(HashesKey, std::move(token));
    if (const auto* hashes = saved.if_object()) {
        for (const auto& [entryHash, configHash] : *hashes) {
            const auto feature = FeatureOf(entryHash);
            // Earlier versions of the game left the checksum out.
            const auto* checksum = hashes->if_contains(feature);
            const auto isSound =
                !_shipped.contains(feature) && (!checksum || *checksum == JsonValue(_files->ChecksumOf(feature)));
            if (configHash.is_string() && isSound && feature != entryHash) {
                _hashes[entryHash] = configHash.as_string();
            }
        }
    }
    // Set last, so that a read that throws is tried again by the next call.
    _areHashesLoaded = true;
}

void FeatureConfigurationStore::SetHash(const std::string& entryHash, const std::optional<std::string>& configHash) {
    if (configHash) {
        _hashes[entryHash] = *configHash;
        _haveHashesChanged = true;
    } else {
        _haveHashesChanged |= _hashes.erase(entryHash) > 0;
    }
}

Task<> FeatureConfigurationStore::SaveHashesAsync(CancellationToken token) {
    if (_haveHashesChanged) {
        // Each file's checksum is saved with the hashes: if the file is damaged later, its hashes don't count, and the
        // server sends it again.
        auto saved = _hashes;
        // Checksums go into the copy under the bare feature key: offers:e1 also brings an entry
        // offers. _hashes itself stays free of them.
        for (const auto& [entryHash, configHash] : _hashes) {
            const auto feature = FeatureOf(entryHash);
            saved[feature] = _files->ChecksumOf(feature);
        }
        co_await _hashFile->WriteAsync(HashesKey, Json::Write(saved), std::move(token));
        _haveHashesChanged = false;
    }
}

}  // namespace Kavo::Core
