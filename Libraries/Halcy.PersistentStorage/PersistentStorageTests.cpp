/*
 * Runs the storage on real files in a test folder, and looks at these files directly as well as
 * through the storage. That pins down the file names and the JSON text, not just that a record
 * survives a round trip.
 */
#include "Libraries/Halcy.PersistentStorage/PersistentStorage.h"

#include <gtest/gtest.h>

#include "Base/Testing/Settle.h"
#include "Base/Testing/TestFolder.h"
#include "Libraries/Halcy.FileSystem/StandardFileSystem.h"

namespace Halcy::PersistentStorage {

namespace {

struct DeviceGuid {
    std::string Value;
    // Optional, to show that a missing value is written as null.
    std::optional<int> Count;
};
BOOST_DESCRIBE_STRUCT(DeviceGuid, (), (Value, Count))

}  // namespace

class PersistentStorageTests : public testing::Test {
protected:
    const TestFolder _folder;
    // Has to be declared after _folder, since members are initialized in this order and it takes
    // the folder's path.
    const Ref<PersistentStorage> _storage =
        Make<PersistentStorage>(_folder.Path, Make<FileSystem::StandardFileSystem>());
};

TEST_F(PersistentStorageTests, KeepsARecordAFile) {
    EXPECT_FALSE(_storage->RestoreData<DeviceGuid>("Service.Guid"));
    EXPECT_FALSE(Settle(_storage->RemoveDataAsync("Service.Guid")).Value());
    Settle(_storage->StoreDataAsync("Service.Guid", DeviceGuid{"a long old value", 5})).Rethrow();
    // Shorter than the record before, so leftovers of the old text would show up in the comparison
    // below.
    Settle(_storage->StoreDataAsync("Service.Guid", DeviceGuid{"ä"})).Rethrow();
    EXPECT_EQ(Files::Read(_folder.Path / "Service.Guid"), R"({"Value":"ä","Count":null})");
    EXPECT_EQ(_storage->RestoreData<DeviceGuid>("Service.Guid")->Value, "ä");
    EXPECT_TRUE(Settle(_storage->RemoveDataAsync("Service.Guid")).Value());
    EXPECT_FALSE(Files::Exists(_folder.Path / "Service.Guid"));
}

TEST_F(PersistentStorageTests, TellsADamagedRecordFromAFailedWrite) {
    // An empty file, a text that is cut off, and valid JSON of the wrong kind.
    for (const char* damaged : {"", "{", "[]"}) {
        Files::Write(_folder.Path / "key", damaged);
        EXPECT_THROW(_storage->RestoreData<DeviceGuid>("key"), JsonError);
        EXPECT_EQ(Files::Read(_folder.Path / "key"), damaged);
    }
    // The storage doesn't create folders, so the write fails, while reading from there just finds
    // no record.
    EXPECT_THROW(Settle(_storage->StoreDataAsync("missing/key", 1)).Rethrow(), IoError);
    EXPECT_FALSE(_storage->RestoreData<int>("missing/key"));
}

TEST_F(PersistentStorageTests, StaysInItsFolder) {
    Files::CreateFolder(_folder.Path / "below");
    Settle(_storage->StoreDataAsync("below/key", 1)).Rethrow();
    EXPECT_EQ(_storage->RestoreData<int>("below/key"), 1);
    // The second key goes down one folder and up two, so it ends outside although it starts with a
    // folder that exists.
    for (const char* key : {"../key", "below/../../key", "/tmp/key", ""}) {
        EXPECT_THROW(Settle(_storage->StoreDataAsync(key, 1)).Rethrow(), ArgumentError);
        EXPECT_THROW(Settle(_storage->RemoveDataAsync(key)).Rethrow(), ArgumentError);
        EXPECT_THROW(_storage->RestoreData<int>(key), ArgumentError);
    }
}

}  // namespace Halcy::PersistentStorage
