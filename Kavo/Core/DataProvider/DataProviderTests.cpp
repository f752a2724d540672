/*
 * Tests the data providers on the storage that StorageInstaller registers, and then two services
 * that keep their values there. The fixture builds a new container for each test. In it, _local
 * and _storage look at the same values from two sides: one by key and type, the other as JSON
 * under the full path. Tests write broken JSON through _storage to see how a provider or a service
 * copes with it.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/DataProvider/DataProviderInstaller.h"
#include "Kavo/Core/DataProvider/IDataProvider.h"
#include "Kavo/Core/Events/CacheErrorEvent.h"
#include "Kavo/Core/Settings/SettingsService.h"
#include "Kavo/Core/Settings/UserSegmentSeed.h"
#include "Kavo/Core/Storage/StorageInstaller.h"
#include "Kavo/Core/Storage/Testing/TestStorage.h"
#include "Kavo/Core/Testing/TestAudio.h"
#include "Kavo/Core/Vibration/IVibrationSystem.h"

namespace Kavo::Core {

using testing::ElementsAre;

namespace {

// Keeps only whether vibration is on. It starts as off, so that the test notices when the settings
// turn it on.
struct Vibration : IVibrationSystem {
    void Vibrate(VibrationRequest) override {}
    void SetEnabled(bool isEnabled) override { Enabled = isEnabled; }
    bool Enabled = false;
};

}  // namespace

// The storage as the app scope has it.
class DataProviderTests : public testing::Test {
protected:
    ~DataProviderTests() override { _scope->Dispose(); }

    static Ref<Resolver> Build() {
        ContainerBuilder builder;
        builder.Install<StorageInstaller>();
        builder.Install<DataProviderInstaller>();
        builder.Register<EventBus>(Lifetime::Singleton).As<IEventBus>();
        return builder.Build();
    }

    // The order counts: members are made from top to bottom, so the folder is there before the
    // storage and outlives it, and the others are resolved from a scope that exists.
    const TestDataFolder _folder;
    const Ref<Resolver> _scope = Build();
    const Ref<IKeyValueStorage> _storage = _scope->Resolve<IKeyValueStorage>();
    const Ref<IDataProvider> _local = _scope->Resolve<IDataProvider>();
    const Ref<IDataProviderFactory> _factory = _scope->Resolve<IDataProviderFactory>();
};

TEST_F(DataProviderTests, KeepsValuesByPartition) {
    EXPECT_EQ(_local->Get<int>("Seed"), 0);
    EXPECT_EQ(_local->Get<std::optional<int>>("Seed"), std::nullopt);
    _local->Set("Seed", 42);
    _local->Set("Empty", std::optional<int>());
    EXPECT_EQ(_storage->TryGetJson("local/default/Seed"), "42");
    EXPECT_EQ(_local->Get<std::optional<int>>("Seed"), 42);
    // An empty optional is stored as "null", which reads like a missing value.
    EXPECT_EQ(_local->Get<int>("Empty"), 0);

    const auto login = _factory->GetDataProvider("local/LoginData");
    EXPECT_EQ(_factory->GetDataProvider("local/LoginData"), login);
    login->Set("Name", "Ann");
    login->Set("Age", 30);
    login->Delete("Age");
    _factory->GetDataProvider("local/LoginDataX")->Set("Name", "Ben");
    _factory->GetDataProvider("ftue")->Set("Step", 2);
    // Partitions under "local/" aren't listed.
    EXPECT_THAT(_storage->GetPartitions(), ElementsAre("ftue"));
    _factory->DeleteData("local/LoginData");
    // The factory forgets the provider, too, so the next call makes a new one, while the old one
    // reads nothing from now on.
    EXPECT_NE(_factory->GetDataProvider("local/LoginData"), login);
    EXPECT_EQ(login->Get<std::string>("Name"), "");
    EXPECT_THAT(_storage->GetKeysByPrefix("local/Login"), ElementsAre("local/LoginDataX/Name"));
}

TEST_F(DataProviderTests, PublishesWhatItCantRead) {
    std::vector<std::string> contexts;
    const auto failed = _scope->Resolve<IEventBus>()->Subscribe<CacheErrorEvent>([&](const CacheErrorEvent& event) {
        EXPECT_TRUE(As<JsonError>(event.Exception));
        contexts.push_back(event.Context);
    });
    _storage->SetJson("local/default/Settings", "{");
    _storage->SetJson("local/default/Name", "\"Ann\"");
    // The first value isn't JSON at all; the second is valid JSON, but no int. Both are published
    // before they throw.
    EXPECT_THROW(_local->Get<SettingsData>("Settings"), JsonError);
    EXPECT_THROW(_local->Get<int>("Name"), JsonError);
    EXPECT_THAT(contexts,
                ElementsAre("data for key 'local/default/Settings' as 'SettingsData' from the key-value storage",
                            "data for key 'local/default/Name' as 'int' from the key-value storage"));
}

TEST_F(DataProviderTests, AppliesAndKeepsThePlayersSettings) {
    const auto sound = Make<TestPlayer<ISoundService>>();
    const auto voice = Make<TestPlayer<IVoiceService>>();
    const auto music = Make<TestMusic>();
    const auto ambient = Make<TestPlayer<IAmbientService>>();
    const auto vibration = std::make_shared<Vibration>();
    // Stands for a start of the game: a new service reads the store again, while the players stay
    // the same.
    const auto start = [&] {
        auto service = Make<SettingsService>(_local, sound, voice, music, ambient, vibration);
        service->Initialize();
        return service;
    };
    const auto muted = [&] {
        return std::vector{sound->IsMuted(), voice->IsMuted(), music->IsMuted(), ambient->IsMuted()};
    };
    start();
    EXPECT_THAT(muted(), ElementsAre(false, false, false, false));
    EXPECT_TRUE(vibration->Enabled);
    EXPECT_EQ(_storage->TryGetJson("local/default/SettingsData"),
              "{\"IsSoundsEnabled\":true,\"IsVoiceEnabled\":true,\"IsMusicEnabled\":true,\"IsAmbientEnabled\":true,"
              "\"IsHapticsEnabled\":true}");

    // Names one setting only; the others keep their default, true.
    _storage->SetJson("local/default/SettingsData", "{\"IsMusicEnabled\":false}");
    const auto service = start();
    EXPECT_THAT(muted(), ElementsAre(false, false, true, false));
    // This is a copy, so the changes take effect only with ApplySettings().
    auto settings = service->GetActiveSettings();
    settings.IsVoiceEnabled = false;
    settings.IsHapticsEnabled = false;
    service->ApplySettings(settings);
    EXPECT_THAT(muted(), ElementsAre(false, true, true, false));
    EXPECT_FALSE(vibration->Enabled);
    EXPECT_FALSE(_local->Get<SettingsData>("SettingsData").IsVoiceEnabled);

    // If the settings can't be read, the game starts with the defaults.
    _storage->SetJson("local/default/SettingsData", "{");
    start();
    EXPECT_THAT(muted(), ElementsAre(false, false, false, false));
    // Can be read without an error, since the start replaced the broken JSON.
    EXPECT_TRUE(_local->Get<SettingsData>("SettingsData").IsVoiceEnabled);
}

TEST_F(DataProviderTests, DrawsTheSegmentSeedOnce) {
    const auto first = Make<UserSegmentSeed>(_local);
    EXPECT_EQ(first->KnownValue(), 0);
    const auto value = first->Value();
    EXPECT_EQ(first->KnownValue(), value);
    // A new object finds the stored seed instead of drawing another.
    EXPECT_EQ(Make<UserSegmentSeed>(_local)->Value(), value);
    // Among these, 4000000000 is too large for an int of 32 bits, and "{" isn't JSON. Each time,
    // the result must lie within the range and be what the store holds afterwards.
    for (const char* odd : {"-1", "100", "4000000000", "{"}) {
        _storage->SetJson("local/default/UserSegmentSeed", odd);
        const auto drawn = Make<UserSegmentSeed>(_local)->Value();
        EXPECT_TRUE(drawn >= IUserSegmentSeed::Min && drawn <= IUserSegmentSeed::Max);
        EXPECT_EQ(_local->Get<int>("UserSegmentSeed"), drawn);
    }
    _local->Set("UserSegmentSeed", 99);
    // A stored 99 is taken as it is.
    EXPECT_EQ(Make<UserSegmentSeed>(_local)->Value(), 99);
}

}  // namespace Kavo::Core
