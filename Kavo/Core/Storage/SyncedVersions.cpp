/*
 * Compares the store with a note of sequence numbers kept in the preferences. Remember writes the
 * note from the confirmed versions, and Check reads it at a later start. A partition that is
 * behind its note makes the database ask for a restore and loses its version, but not its values.
 */
#include "Kavo/Core/Storage/SyncedVersions.h"

#include "Engine/Preferences.h"
#include "Kavo/Core/Storage/RestoreMarker.h"
#include "Kavo/Core/Storage/StorageException.h"
#include "Kavo/Core/Storage/StorageLock.h"

namespace Kavo::Core::SyncedVersions {

static constexpr std::string_view Key = "SyncedVersions";

using SeqNums = OrderedMap<std::string, std::int64_t>;

void Remember(IKeyValueStorage& storage) {
    SeqNums synced;
    for (const auto& partition : storage.GetPartitions()) {
        synced[partition] = storage.GetConfirmedVersion(partition).SeqNum;
    }
    auto& preferences = Preferences::Current();
    // An unchanged note is not written again. The new text is set at once, and just the saving
    // goes to a worker.
    if (const auto text = Json::Write(synced); text != preferences.Text(Key)) {
        preferences.Set(Key, text);
        Base::Forget(Workers::Run([&preferences] { preferences.Save(); }));
    }
}

void Forget() {
    Preferences::Current().Delete(Key);
}

static SeqNums Remembered() {
    try {
        // Without a note this is an empty map, and so is a note that can't be parsed: Check then
        // finds nothing to compare.
        return Json::Read<SeqNums>(Preferences::Current().Text(Key, "{}"));
    } catch (const JsonError&) {
        return {};
    }
}

// Resets the partition's version. Its values stay until the back end's come.
static void DropVersion(IKeyValueStorage& storage, const std::string& partition) {
    // The slash keeps "saga/" from matching keys of a partition such as "saga2".
    const auto prefix = partition + "/";
    OrderedMap<std::string, std::string> values;
    for (const auto& key : storage.GetKeysByPrefix(prefix)) {
        values[key.substr(prefix.size())] = storage.TryGetJson(key).value_or("null");
    }
    storage.ReplacePartition(partition, values, {});
}

static void CheckAll(IDatabase& database, IKeyValueStorage& storage) {
    for (const auto& [partition, seqNum] : Remembered()) {
        const auto version = storage.GetVersion(partition);
        // A store without partitions is new, and waits for the back end's copies already.
        if (version.SeqNum >= seqNum || storage.GetPartitions().empty()) {
            continue;
        }
        // Requested before the version is dropped, so a failure in between doesn't lose the
        // request.
        RestoreMarker::Request(database);
        // With 7 noted and 5 stored, the loss is reported and the version reset. At the next start
        // the version is the default one, so the restore is requested again without a second
        // report.
        if (version != PartitionVersion()) {
            StorageLock::Report(Errors::Infrastructure::StateStore::CorruptDatabaseError,
                                "Partition '" + partition + "' has lost its newest changes");
            DropVersion(storage, partition);
        }
    }
}

void Check(IDatabase& database, IKeyValueStorage& storage) {
    try {
        CheckAll(database, storage);
    } catch (const StorageException& error) {
        // On a full disk the next start looks again.
        if (error.IsCorrupt()) {
            throw;
        }
    }
}

}  // namespace Kavo::Core::SyncedVersions
