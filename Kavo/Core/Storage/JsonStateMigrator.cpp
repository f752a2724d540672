#include "Kavo/Core/Storage/JsonStateMigrator.h"

#include "Base/Files.h"
#include "Kavo/Core/Storage/IDatabase.h"
#include "Kavo/Core/Storage/StorageLock.h"

namespace Kavo::Core {

namespace StoreErrors = Errors::Infrastructure::StateStore;

// The database has this record once all files are imported. Until then it has one for each imported file, with "/" and
// the file's name.
static constexpr std::string_view MigratedFromJsonName = "migrated_from_json";

static std::string RecordOf(const std::filesystem::path& file) {
    return std::string(MigratedFromJsonName) + "/" + file.filename().string();
}

// The partition whose values a file holds by their keys; empty for the state of a feature, which is one value.
static std::string PartitionOf(std::string_view state) {
    if (state == "wallet" || state == "bingo" || state == "ftue") {
        return std::string(state);
    }
    if (state == "quests_skus") {
        return "daily_quests";
    }
    for (const auto* local : {"default", "LoginData", "LinkedCredentials", "AppExitMonitoring", "Referral",
                              "terms_consent_gate", "HardDeprecation", "HardDeprecationCheat", "FacebookAccount"}) {
        if (state == local) {
            return std::string(PartitionsConstants::LocalPrefix) + local;
        }
    }
    constexpr std::string_view skus = "_skus";
    return std::string(state.ends_with(skus) ? state.substr(0, state.size() - skus.size()) : "");
}

void JsonStateMigrator::Migrate(const std::filesystem::path& folder) {
    if (_database.GetMeta(MigratedFromJsonName)) {
        return;
    }
    const auto files = Files::List(folder, "*.json");
    const auto records = _database.ReadMetaByPrefix(RecordOf(""));
    std::vector<std::filesystem::path> imported;
    auto transaction = _storage.BeginTransaction();
    std::ranges::copy_if(files, std::back_inserter(imported), [&](const std::filesystem::path& file) {
        return records.contains(RecordOf(file)) || TryImportFile(file);
    });
    transaction.Commit();

    std::vector<std::string> names;
    std::ranges::transform(imported, std::back_inserter(names), RecordOf);
    Record(names);
    for (const auto& file : imported) {
        try {
            Files::Move(file, file.string() + ".migrated");
        } catch (const IoError&) {
            StorageLock::Report(StoreErrors::MigratedFileRenameFailedWarning,
                                "State file '" + file.string() + "' was imported but not renamed",
                                std::current_exception());
        }
    }
    // Recorded last, so that a process that ends before goes on renaming at its next start. A file that kept its name
    // would be imported again when a damaged database begins anew, and keep the back end's copy out.
    if (imported.size() == files.size()) {
        Record({std::string(MigratedFromJsonName)});
    }
}

void JsonStateMigrator::Record(const std::vector<std::string>& names) {
    const auto transaction = _database.BeginTransaction();
    for (const auto& name : names) {
        transaction->SetMeta(name, "1");
    }
    transaction->Commit();
}

bool JsonStateMigrator::TryImportFile(const std::filesystem::path& file) {
    JsonValue content;
    try {
        content = Json::Parse(Files::Read(file));
        if (!content.is_object()) {
            throw JsonError("", "is no object");
        }
    } catch (const Exception& error) {
        StorageLock::Report(StoreErrors::MigrationFileSkippedWarning,
                            "State file '" + file.string() + "' was not imported", std::current_exception());
        return false;
    }
    const auto state = file.stem().string();
    if (const auto partition = PartitionOf(state); partition.empty()) {
        Import((state == "user_profile" ? "profile" : state) + "/state", content);
    } else {
        for (const auto& [name, value] : content.get_object()) {
            Import(partition + "/" + std::string(name), value);
        }
    }
    return true;
}

void JsonStateMigrator::Import(std::string_view key, const JsonValue& value) {
    if (!_storage.TryGetJson(key)) {
        _storage.SetJson(key, Json::Write(value));
    }
}

}  // namespace Kavo::Core
