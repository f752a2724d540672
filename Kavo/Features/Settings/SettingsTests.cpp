/*
 * Tests the settings from the player's side: the lobby popup is opened in a simulated game, its
 * buttons are tapped, and the tests check what came out. The services added by SettingsInstaller
 * are the real ones, while settings, vibration, cards, login and analytics are replaced by doubles
 * that record calls or return set values. Each test gets a new fixture, but the selected language
 * is global and has to be put back by the test that changes it.
 */
#include <gmock/gmock.h>

#include "Base/Testing/CapturedErrors.h"
#include "Engine/UI/Label.h"

#include "Kavo/Core/Network/WebPages.h"
#include "Kavo/Core/Testing/TestAnalytics.h"
#include "Kavo/Core/Testing/TestLogin.h"
#include "Kavo/Core/Testing/TestPopups.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Kavo/Features/Settings/DeleteAccountService.h"
#include "Kavo/Features/Settings/SettingsInstaller.h"
#include "Kavo/Features/Settings/SettingsLobbyPopupController.h"
#include "Kavo/Features/Settings/SupportService.h"
#include "Kavo/Features/UserProfile/Testing/TestUserProfile.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::Settings {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

// Keeps the settings in memory, where a test can read them directly.
class TestSettings final : public Object, public ISettingsService {
public:
    void Initialize() override {}
    const SettingsData& GetActiveSettings() const override { return Settings; }
    void ApplySettings(const SettingsData& settings) override { Settings = settings; }
    // Voice and music are left at their defaults, which are on, so the switches start in different
    // positions.
    SettingsData Settings{.IsSoundsEnabled = false, .IsAmbientEnabled = false, .IsHapticsEnabled = false};
};

class TestVibration final : public Object, public IVibrationSystem {
public:
    void Vibrate(VibrationRequest request) override {
        // Soft pulses are left out, so a test sees just the stronger ones.
        if (request.Type != VibrationType::Soft) {
            Pulses.push_back(request.Intensity);
        }
    }
    void SetEnabled(bool) override {}
    std::vector<float> Pulses;
};

// Records each request before deciding its outcome, so failed cards appear in Sent as well.
class TestCards final : public Object, public Cards::ICardsSender {
public:
    Task<std::int32_t> SendCardAsync(std::string source, bool includeFeatureData, CancellationToken) override {
        Sent.push_back(source + (includeFeatureData ? " with data" : ""));
        // A null Error means success with card number 42, which the support address then has to
        // contain.
        return Error ? FailedTask<std::int32_t>(Error) : ReadyTask(std::int32_t(42));
    }
    std::vector<std::string> Sent;
    std::exception_ptr Error;
};

}  // namespace

class SettingsTests : public testing::Test {
protected:
    // The space and the ampersand show whether the user's id is encoded in addresses.
    SettingsTests() { _popups.Resolve<TestLogin>()->User = "anna & co"; }

    // The returned task is that of the popup itself and stays unfinished while the popup is open.
    // The step lets the view load and appear before the first tap.
    Task<> Show() {
        auto popup = _popups.Show->ShowAsync<SettingsLobbyPopupController>();
        _popups.Game.Step(1);
        return popup;
    }
    // The step after the tap lets the work started by it run before the test looks at the result.
    void Tap(const std::string& path) {
        _popups.Game.Tap(path);
        _popups.Game.Step(1);
    }
    // The addresses that the simulated device was asked to open, oldest first.
    const std::vector<std::string>& Opened() const { return _popups.Game.Data.Device->OpenedUrls; }

    // Declared before _analytics and _cards, since members are initialized in order of declaration
    // and those two are resolved from here.
    TestPopups _popups{[](ContainerBuilder& builder) {
        builder.Install<SettingsInstaller>();
        builder.Register<WebPages>(Lifetime::Singleton);
        builder.RegisterInstance(Make<ServerConfig>("http://server/")).As<IServerConfig>();
        builder.Register<TestUiAnalytics>(Lifetime::Singleton).As<IUiAnalyticsTracker>();
        builder.Register<TestAnalytics>(Lifetime::Singleton).As<IAnalyticsSender>();
        builder.Register<TestLogin>(Lifetime::Singleton).As<IUserDataProvider>();
        builder.Register<TestSettings>(Lifetime::Singleton).As<ISettingsService>();
        builder.Register<TestVibration>(Lifetime::Singleton).As<IVibrationSystem>();
        builder.Register<TestCards>(Lifetime::Singleton).As<Cards::ICardsSender>();
        builder.Register<UserProfile::TestUserProfile>(Lifetime::Singleton).As<UserProfile::IUserProfileService>();
    }};
    const Ref<TestUiAnalytics> _analytics = _popups.Resolve<TestUiAnalytics>();
    const Ref<TestCards> _cards = _popups.Resolve<TestCards>();
};

// Taps each switch once and haptics twice, and compares the settings after the first round.
TEST_F(SettingsTests, EachSwitchChangesItsOwnSetting) {
    const auto popup = Show();
    const auto settings = _popups.Resolve<TestSettings>();
    EXPECT_THAT(_analytics->Tracked, IsEmpty()) << "Showing the switches changes none.";
    Tap("_voiceToggle");
    Tap("_soundsToggle");
    Tap("_musicToggle");
    Tap("_hapticToggle");
    // Voice and music go from on to off, sounds and haptics from off to on. Ambient has no switch
    // here and must stay as it was.
    EXPECT_EQ(Json::Write(settings->Settings), Json::Write(SettingsData{.IsSoundsEnabled = true,
                                                                        .IsVoiceEnabled = false,
                                                                        .IsMusicEnabled = false,
                                                                        .IsAmbientEnabled = false,
                                                                        .IsHapticsEnabled = true}));
    Tap("_hapticToggle");
    // Haptics were switched on and then off again, which gives one pulse of intensity 5 and not
    // two.
    EXPECT_THAT(_popups.Resolve<TestVibration>()->Pulses, ElementsAre(5)) << "Only when it is switched on.";
    Tap("_closeButton");
    EXPECT_TRUE(popup.IsFinished());
    EXPECT_THAT(_analytics->Tracked, ElementsAre("Settings/Voice", "Settings/Sounds", "Settings/Music",
                                                 "Settings/Haptics", "Settings/Haptics", "Settings/Close"));
}

TEST_F(SettingsTests, ThePlayerChoosesALanguage) {
    const auto popup = Show();
    Tap("_languagesButton");
    // The toggles are made at run time from one template, so they are found by their order under
    // the list and not by a path.
    auto tapLanguage = [&](std::size_t index) {
        _popups.Game.Tap(_popups.Game.World->Find("_languages")->AllInChildren<LanguageToggleView>().at(index));
        _popups.Game.Step(1);
    };
    const auto before = Localization::Selected();
    const auto languages = Localization::Languages();
    // Picks one of the first two languages that is not selected; the test relies on the selected
    // one being the other. If the first is selected, other is 1 and the taps go to 0, then 1.
    const auto other = languages.at(0).Code == before ? 1u : 0u;
    // Tapping the language already in use must change nothing, and it leaves no entry in the
    // analytics below.
    tapLanguage(1 - other);
    EXPECT_EQ(Localization::Selected(), before);
    tapLanguage(other);
    EXPECT_EQ(Localization::Selected(), languages.at(other).Code);
    // Puts the global choice back for the tests that follow; the support test expects lang=en.
    Localization::Select(before);
    // Both popups have a _closeButton, so the path names the popup.
    Tap("kavo-ui-popup-settings-languages-var/_closeButton");
    EXPECT_FALSE(popup.IsFinished()) << "It is there again.";
    EXPECT_THAT(_analytics->Tracked,
                ElementsAre("Settings/Languages", "Settings Language/Language", "Settings Language/Close"));
}

// Checks the addresses behind the buttons of the about popup.
TEST_F(SettingsTests, PagesOpenInTheBrowser) {
    const auto popup = Show();
    Tap("_aboutButton");
    Tap("_termsButton");
    Tap("_privacyButton");
    Tap("_responsibleGamingButton");
    // Without a user the responsible gaming page is not opened, so the second tap adds no address
    // to the list below.
    _popups.Resolve<TestLogin>()->User = "";
    Tap("_responsibleGamingButton");
    // The address for deleting an account comes from the configuration, not from the server's
    // address as the others do.
    _popups.Resolve<DeleteAccountFeatureConfiguration>()->ApplyLocal({"http://leave/anna"});
    Tap("_deleteAccountButton");
    EXPECT_THAT(Opened(),
                ElementsAre("http://server/terms-service/", "http://server/privacy-notice/",
                            "http://server/responsible_gaming?id=se_start&game_id=75&spa=1&user_id=anna%20%26%20co",
                            "http://leave/anna"));
    EXPECT_THAT(_popups.Resolve<TestAnalytics>()->Take(), ElementsAre(R"(DELETE_ACCOUNT {"Action":"initiated"})"));
}

// Goes through a card that is sent, a card that fails, and the card sent by tapping the version.
TEST_F(SettingsTests, SupportGetsACardFirst) {
    const auto popup = Show();
    _popups.Resolve<SupportFeatureConfiguration>()->ApplyLocal({"http://support", true});
    Tap("_supportButton");
    ASSERT_EQ(Opened().size(), 1u);
    // The test profile's nickname is empty, so session_id follows user_id directly. Only the start
    // is compared, because the rest depends on the device and the build.
    EXPECT_THAT(Opened()[0], testing::StartsWith("http://support?lang=en&log_id=42&contact_area=Settings"
                                                 "&user_id=anna%20%26%20co&session_id=temporary&os_version="));
    EXPECT_THAT(Opened()[0], Not(HasSubstr("os_version=Linux"))) << "The version alone.";
    // A card that fails must not keep the player from support: the page still opens, just without
    // log_id.
    _cards->Error = std::make_exception_ptr(IoError("No network."));
    Tap("_supportButton");
    ASSERT_EQ(Opened().size(), 2u);
    EXPECT_THAT(Opened()[1], Not(HasSubstr("log_id")));
    for (int i = 0; i < 3; i++) {
        _cards->Error = nullptr;
        // Tapped without the extra step of Tap(), so that the three taps come close together.
        _popups.Game.Tap("_version");
    }
    // The failed card is listed too. The first two carry data because the configuration above asks
    // for it; the card from the version does not.
    EXPECT_THAT(_cards->Sent, ElementsAre("support with data", "support with data", "settings"));
}

TEST(SupportNamesTests, AreThoseOfTheSupportPage) {
    using Names = std::pair<std::string, std::string>;
    // On Android the model is ignored, even if it reads like another device.
    EXPECT_EQ(SupportNamesOf(DevicePlatform::Android, "iPad"), Names("android", "android"));
    // The model is compared without regard to case.
    EXPECT_EQ(SupportNamesOf(DevicePlatform::IPhone, "IPAD7,3"), Names("apple", "ipad"));
    EXPECT_EQ(SupportNamesOf(DevicePlatform::IPhone, "iPhone14"), Names("apple", "iphone"));
}

}  // namespace Kavo::Features::Settings
