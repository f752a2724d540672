/*
 * Checks the parser with single links, then inbox and service together as the installer builds
 * them. The service tests raise links on the window, call the phases by hand and read the captured
 * log, since a warning is the only trace that a command leaves. LaunchLink has to be set before
 * Start, because the inbox reads it when it is initialized.
 */
#include <gmock/gmock.h>

#include "Engine/Host/Window.h"
#include "Engine/Testing/TestGame.h"
#include "Kavo/Features/Dev/DeepLinks/DevDeepLinkService.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::Dev {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(DevDeepLinkTests, ALinkNamesCommandsAndTheirParameters) {
    const auto parse = [](const std::string& link) { return DevDeepLinkParser::Parse(link, "Go.kavo.example"); };
    // "+" decodes to a space and names no command, while "b%2B1" names b+1. The parameter c.d of
    // b+1 comes twice, as "e f+" and as "é", and the last one stays. The rest adds nothing: "b.x"
    // belongs to no command named here, "a." lacks a parameter name, "Command" has the wrong case,
    // and "#command=d" is in the fragment.
    EXPECT_THAT(
        parse("KAVOPLAY://DEV/?command=a&b.x=0&command=+&command=b%2B1&command=a&b%2B1.c.d=e+f%2b&a.=1"
              "&b%2B1.g=&b%2B1.c.d=%C3%A9&Command=c#command=d"),
        ElementsAre(DevDeepLinkCommandRequest{"a", ""}, DevDeepLinkCommandRequest{"b+1", R"({"c.d":"é","g":""})"},
                    DevDeepLinkCommandRequest{"a", ""}));
    // The host was configured with a capital letter and the value is DEV, so case matters in
    // neither; nor does the order of the two keys.
    EXPECT_EQ(parse("https://go.kavo.example/x?command=restart&deep_link_value=DEV").size(), 1);
    // None of these yields a command: the scheme or host differs, deep_link_value is missing or
    // spelled in another case, the name is blank, or an escape is broken, be it only in the path
    // or in another parameter.
    for (const auto* link :
         {"", "dev?command=a", "kavoplay://dev", "kavoplay://dev?command=+&command", "kavoplay://invite?command=a",
          "kavoplay://dev?command=a&b=%2", "kavoplay://dev?command=a%2g", "kavoplay://dev/%?command=a",
          "https://go.kavo.example/x?command=restart", "https://go.kavo.example/x?command=a&Deep_Link_Value=dev",
          "http://go.kavo.example/x?command=a&deep_link_value=dev",
          "https://kavo.example?command=a&deep_link_value=dev"}) {
        EXPECT_THAT(parse(link), IsEmpty()) << link;
    }
}

class DevDeepLinkServiceTests : public testing::Test {
protected:
    // The commands and links that were logged since the last call.
    std::vector<std::string> TakeCommands() {
        std::vector<std::string> commands;
        const auto lines = _log.Lines();
        // The position is a member, so each call goes on where the one before it stopped.
        for (; _read < lines.size(); _read++) {
            const auto& line = lines[_read];
            EXPECT_TRUE(line.starts_with("WARN |DevDeepLinkService|Ignoring ")) << line;
            // Takes the text between the last two quotes: "Ignoring dev deep link test command
            // 'a'" gives a.
            const auto end = line.rfind('\'');
            const auto start = line.rfind('\'', end - 1) + 1;
            commands.push_back(line.substr(start, end - start));
        }
        return commands;
    }
    void Start() {
        ContainerBuilder builder;
        builder.Install<DevDeepLinkInstaller>();
        _scope = builder.Build();
        _links = _scope->Resolve<IDevDeepLinkService>();
        EXPECT_TRUE(_links->ExecuteBeforeAppStartAsync({}).IsFinished());
        _links->StartListening();
    }
    static void Open(const std::string& link) { Window::Current().LinkActivated.Raise(link); }

    Annalo::CapturedLog _log;
    TestGame _game;
    Ref<Resolver> _scope;
    Ref<IDevDeepLinkService> _links;
    std::size_t _read = 0;
};

TEST_F(DevDeepLinkServiceTests, CommandsAreTakenUpInOrderOnceTheAppIsFarEnough) {
    const std::string launch = "kavoplay://dev?command=GrantTermsConsent&command=a";
    Window::Current().LaunchLink = launch;
    Start();
    CancellationSource turn;
    _links->OnAppScopeCreated();
    // This is the second report of the launch link, which the inbox drops; its commands therefore
    // appear only once below.
    Open(launch);
    Open("kavoplay://dev?command=grantTermsConsent");
    EXPECT_THAT(TakeCommands(), IsEmpty());
    Forget(_links->OnAppScopeInitializedAsync(turn.Token()));
    // The command a waits for the app's data and holds back the later grantTermsConsent too,
    // although the phase of that one has been reached.
    EXPECT_THAT(TakeCommands(), ElementsAre("GrantTermsConsent"));
    Forget(_links->OnAppDataInitializedAsync(turn.Token()));
    EXPECT_THAT(TakeCommands(), ElementsAre("a", "grantTermsConsent"));
    // With the app's data ready, the same link counts as new, and both of its commands are due at
    // once.
    Open(launch);
    EXPECT_THAT(TakeCommands(), ElementsAre("GrantTermsConsent", "a"));

    turn.Cancel();
    // The link is parsed and b is queued, but the cancelled token keeps it from being due.
    // Reaching a phase with that token changes nothing either.
    Open("kavoplay://dev?command=b");
    Forget(_links->OnAppDataInitializedAsync(turn.Token()));
    EXPECT_THAT(TakeCommands(), IsEmpty()) << "The app restarts.";
    _links->OnAppScopeCreated();
    Forget(_links->OnAppScopeInitializedAsync({}));
    // The new start has come only as far as the app scope, and b needs the app's data.
    EXPECT_THAT(TakeCommands(), IsEmpty());
    Forget(_links->OnAppDataInitializedAsync({}));
    EXPECT_THAT(TakeCommands(), ElementsAre("b"));
    _scope->Dispose();
    // Once the scope is disposed, a new link leaves nothing in the log.
    Open("kavoplay://dev?command=c");
    EXPECT_THAT(TakeCommands(), IsEmpty());
}

TEST_F(DevDeepLinkServiceTests, OtherLinksAreNamedWithoutTheirSecrets) {
    Window::Current().LaunchLink = "kavoplay://invite?deep_link_value=referral&deep_link_sub1=secret";
    Start();
    EXPECT_THAT(TakeCommands(), ElementsAre("kavoplay://invite"));
    Forget(_links->OnAppDataInitializedAsync({}));
    // The cut is at whichever of "?" and "#" comes first, so a question mark inside the fragment
    // doesn't let the secret through.
    Open("kavoplay://invite#secret?");
    // Dropped for the order of its commands, and logged with its query, unlike a link that names
    // no commands.
    Open("kavoplay://dev?command=a&command=grantTermsConsent");
    Open("kavoplay://dev?command=a");
    EXPECT_THAT(TakeCommands(),
                ElementsAre("kavoplay://invite", "kavoplay://dev?command=a&command=grantTermsConsent", "a"));
}

}  // namespace Kavo::Features::Dev
