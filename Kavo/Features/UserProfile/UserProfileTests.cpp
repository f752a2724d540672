/*
 * Checks the nickname rules, the profile service and the Facebook picture loader against a test
 * server and a test clock. The profile tests tell the server what to say, start the game, make
 * changes, and compare both what is shown and what was sent. They can hold back an answer to see
 * what happens while a request is under way. The picture tests prepare answers, load pictures, and
 * look at the requests and the files that result. Step lets waiting tasks go on, so it stands
 * between an action and its check.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/Testing/TestApi.h"
#include "Kavo/Core/Testing/TestFeatures.h"
#include "Kavo/Features/UserProfile/FacebookProfilePictureLoader.h"
#include "Kavo/Features/UserProfile/NickNameValidation.h"
#include "Kavo/Features/UserProfile/UserProfileService.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::UserProfile {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

TEST(NicknameTests, OthersCanReadThem) {
    using enum NicknameValidationError;
    // Some names break several rules and so fix which error is told: thirteen times "Ä" is too
    // long before it is invalid, and "___" has special characters in a row before it lacks a
    // letter.
    const std::pair<const char*, NicknameValidationError> cases[] = {
        {"", TooShort},
        {"Al", TooShort},
        {"Ann", None},
        {"TwelveLetter", None},
        {"ThirteenChars", TooLong},
        {"ÄÄÄÄÄÄÄÄÄÄÄÄÄ", TooLong},
        {"Jörg", InvalidCharacters},
        {"a<b>c", InvalidCharacters},
        {" Ann", LeadingOrTrailingWhitespace},
        {"Ann\n", LeadingOrTrailingWhitespace},
        {"Ann Bo", None},
        {"-ann_b.o", None},
        {"Ann_.Bo", ConsecutiveSpecialCharacters},
        {"___", ConsecutiveSpecialCharacters},
        {"Guest_4711", None},
    };
    for (const auto& [name, error] : cases) {
        EXPECT_EQ(NickNameValidationUtils::Validate(name).Error, error) << name;
    }
    const TestGame game;
    EXPECT_EQ(NickNameValidationUtils::GetErrorMessage(TooLong), "12 characters at most");
}

class UserProfileTests : public testing::Test {
protected:
    // Starts the game with this profile on the server. Without one, there was no sync yet.
    void Start(const std::string& profile = "") {
        if (!profile.empty()) {
            // Each start counts the hash up, so two starts in one test never announce the same
            // one.
            _features.Server->Say("user_profile", R"({"eventId":"default","stateHash":")" + std::to_string(++_syncs) +
                                                      R"(","state":)" + profile + "}");
        }
        _features.Start();
    }
    std::string Shown() {
        // Puts all getters into one text, such as "Bo Avatar3 FR -". The "-" means that there is
        // no Facebook account.
        return Service()->Nickname() + " " + Service()->AvatarId() + " " + Service()->Country() + " " +
               Service()->FacebookUserId().value_or("-");
    }
    // Has the server answer the game's call, and returns what the call told it.
    std::string Tell(int status = 200) {
        const auto answer = TakeAnswer();
        // This step lets the call go out, and the one below lets the game handle its answer.
        _features.Game.Step(0.1);
        const auto calls = _api.TakeCalls();
        // The name is "Ann" whatever was sent. Tests that go on showing "Bo" thus prove that the
        // service doesn't take its profile from this answer.
        answer->TryComplete({.Status = status, .Body = R"({"name":"Ann"})"});
        _features.Game.Step(0.1);
        const std::string start = R"(PUT /user-profile-service/v2/public/profile {"source":"kavo-client","entity":)";
        // The rest includes the closing braces of both objects, hence the "}}" in the expected
        // texts. No call, several calls or a call to another path give an empty text.
        return calls.size() == 1 && calls[0].starts_with(start) ? calls[0].substr(start.size()) : "";
    }
    // Returns the answer to the call that is under way or comes next. The one after that is prepared at once, because
    // calls may be quick.
    Ref<CompletionSource<HttpAnswer>> TakeAnswer() { return std::exchange(_answer, _api.Server.AnswerLater()); }
    Ref<UserProfileService> Service() { return _features.Resolve<UserProfileService>(); }

    // The two members need each other: _api takes its clock from _features, and this function uses
    // _api. It may therefore run only after both are made.
    TestFeatures _features{[this](ContainerBuilder& builder) {
        _api.Install(builder);
        builder.Register<UserProfileApiClient>(Lifetime::Singleton).As<IUserProfileApiClient>();
        RegisterRemoteFeatureState<UserProfileState>(builder);
        builder.Register<UserProfileService>(Lifetime::Singleton);
    }};
    TestApi _api{_features.Game.Clock};
    // Prepared before any test begins, so that the first call finds an answer. It has to come
    // after _api, which makes it.
    Ref<CompletionSource<HttpAnswer>> _answer = _api.Server.AnswerLater();
    int _syncs = 0;
};

TEST_F(UserProfileTests, WhatIsMissingOrUnknownHasADefault) {
    // The row without a profile comes first, because Start takes nothing back that an earlier row
    // has said. In the second, each part falls back: the name is generated, there are only 19
    // avatars, and "de" is not "DE". In the last, the id belongs to an account, so the avatar is
    // the default.
    const std::pair<const char*, const char*> cases[] = {
        {"", "You Avatar1 tambo -"},
        {R"({"name":"Guest_4711","avatarId":"42","country":"de"})", "You Avatar1 tambo -"},
        {R"({"name":"guest_4711","avatarId":"7","avatarType":"embedded","country":"DE"})", "guest_4711 Avatar7 DE -"},
        {R"({"name":"Guest_47b","avatarId":"1234","avatarType":"facebook"})", "Guest_47b Avatar1 tambo 1234"},
    };
    for (const auto& [profile, shown] : cases) {
        Start(profile);
        EXPECT_EQ(Shown(), shown);
    }
}

TEST_F(UserProfileTests, AChangeShowsAtOnceAndIsTakenBackIfRefused) {
    Start(R"({"name":"Ann","avatarId":"7","avatarType":"embedded","country":"DE"})");
    int updates = 0;
    const auto updated = Service()->OnProfileUpdated().Subscribe([&] { updates++; });
    Service()->UpdateProfile("Bo", "Avatar3", "FR");
    EXPECT_EQ(Shown(), "Bo Avatar3 FR -");
    // Three parts have changed, but they go into the state as one edit and raise one event.
    EXPECT_EQ(updates, 1);
    EXPECT_EQ(Tell(), R"({"name":"Bo","avatarId":"3","country":"FR","avatarType":"embedded"}})");
    EXPECT_EQ(Shown(), "Bo Avatar3 FR -");

    // If one of two changes is refused, only that one is taken back.
    const Annalo::CapturedLog log(Annalo::LogLevel::Error);
    Service()->UpdateProfile("Cy", std::nullopt, "IT");
    // Keeps the answer to "Cy" open, so that the next change is made while this request is under
    // way.
    const auto refusal = TakeAnswer();
    _features.Game.Step(0.1);
    Service()->UpdateProfile("Di", std::nullopt, std::nullopt);
    // The only call seen here is that of "Cy". The answer that Tell completes is already the next
    // one, so "Di" finds it ready when its turn comes.
    EXPECT_THAT(Tell(), HasSubstr(R"("name":"Cy")")) << "The later one waits: the earlier may be tried again.";
    // The name is "Di" by now and stays. The country is still the refused "IT" and goes back to
    // "FR".
    refusal->TryComplete({.Status = 400});
    _features.Game.Step(0.1);
    EXPECT_EQ(Shown(), "Di Avatar3 FR -");
    EXPECT_EQ(log.Lines().size(), 1u);
    // The waiting request says "FR", although the country was "IT" when its change was made: the
    // profile is only read when the turn comes.
    EXPECT_THAT(_api.TakeCalls(), ElementsAre(HasSubstr(R"("name":"Di","avatarId":"3","country":"FR")")));

    // If several names in a row are refused, none of them comes back.
    Service()->UpdateProfile("Ed", std::nullopt, std::nullopt);
    // The profiles noted before the three changes are Di FR, Ed FR and Ed ES. Refusing "Ed" makes
    // the last two Di FR and Di ES, refusing "ES" makes the last one Di FR, and that is what the
    // refusal of "Flo" restores.
    Service()->UpdateProfile(std::nullopt, std::nullopt, "ES");
    Service()->UpdateProfile("Flo", std::nullopt, std::nullopt);
    // Each refusal gives the turn to the next change, so every round answers one of them.
    for (int i = 0; i < 3; i++) {
        Tell(400);
    }
    EXPECT_EQ(Shown(), "Di Avatar3 FR -");

    // Drops the calls made so far, so that the check below sees only what the empty change would
    // send.
    _api.TakeCalls();
    Service()->UpdateProfile(std::nullopt, std::nullopt, std::nullopt);
    _features.Game.Step(0.1);
    EXPECT_THAT(_api.TakeCalls(), IsEmpty());
}

TEST_F(UserProfileTests, ASyncOnItsWayLosesNoName) {
    Start(R"({"name":"Ann","avatarId":"7","avatarType":"embedded"})");
    Service()->UpdateProfile("Bo", std::nullopt, std::nullopt);
    Tell();
    const auto state = _features.Resolve<UserProfileState>();
    // This profile is from before the change: it still has "Ann", which must not replace the "Bo"
    // that was told since.
    state->Update("default", Json::Parse(R"({"name":"Ann","avatarId":"7","roomNumber":5})"), "old");
    state->Commit();
    EXPECT_EQ(Shown(), "Bo Avatar7 tambo -");
    // Each change sends the whole profile.
    Service()->UpdateProfile(std::nullopt, std::nullopt, "FR");
    EXPECT_THAT(Tell(), HasSubstr(R"("name":"Bo")"));

    // A change that waits for its turn holds, even if the server's profile arrives meanwhile.
    Service()->UpdateProfile("Cy", std::nullopt, std::nullopt);
    // Holds back the answer to "Cy", so that "Di" has to wait in line while the sync arrives.
    const auto first = TakeAnswer();
    Service()->UpdateProfile("Di", "Avatar3", std::nullopt);
    // Unlike the sync above, this one is asked for after the changes were made, while neither has
    // been answered.
    state->OnAsked("default");
    state->Update("default", Json::Parse(R"({"name":"Ann","avatarId":"7","country":"IT"})"), "older");
    state->Commit();
    // Name and avatar stay because their changes are still open. "FR" had been told before the
    // sync was asked for, so the server's "IT" counts.
    EXPECT_EQ(Shown(), "Di Avatar3 IT -");
    first->TryComplete({.Body = R"({"name":"Cy"})"});
    _features.Game.Step(0.1);
    // The second request has the country from the sync, although its change was made before that
    // arrived.
    EXPECT_THAT(_api.TakeCalls(),
                ElementsAre(HasSubstr(R"("name":"Cy")"), HasSubstr(R"("name":"Di","avatarId":"3","country":"IT")")));
}

TEST_F(UserProfileTests, WhatIsChosenBeforeTheFirstSyncIsToldAlone) {
    Start();
    Service()->UpdateProfile("Bo", std::nullopt, std::nullopt);
    // There is no profile yet to take the other parts from, so the request has just the name.
    EXPECT_EQ(Tell(), R"({"name":"Bo"}})");
    Service()->ApplyFacebookProfile("Al", "1234");
    EXPECT_EQ(Tell(), R"({"avatarId":"1234","avatarType":"facebook"}})") << "The name is too short.";
}

TEST_F(UserProfileTests, AFacebookPlayerKeepsNameAndFace) {
    Start(R"({"name":"Ann","avatarId":"7","avatarType":"embedded"})");
    Service()->ApplyFacebookProfile("Anna", "1234");
    // The id now belongs to an account, so the game's own avatar falls back to the default and
    // "1234" is told as the Facebook user.
    EXPECT_EQ(Shown(), "Anna Avatar1 tambo 1234");
    EXPECT_EQ(Tell(), R"({"name":"Anna","avatarId":"1234","avatarType":"facebook"}})");
    // Name and avatar of a Facebook player can't be changed this way, and the empty values in the
    // next line change nothing either. Neither makes a call.
    Service()->UpdateProfile("Bo", "Avatar3", std::nullopt);
    Service()->ApplyFacebookProfile("", "");
    _features.Game.Step(0.1);
    EXPECT_THAT(_api.TakeCalls(), IsEmpty());
    Service()->UpdateProfile("Bo", "Avatar3", "FR");
    // Only the country gets through. The rest is the profile as it was, with the type "facebook"
    // kept beside the id.
    EXPECT_EQ(Tell(), R"({"name":"Anna","avatarId":"1234","country":"FR","avatarType":"facebook"}})");

    const Annalo::CapturedLog log(Annalo::LogLevel::Error);
    Service()->ApplyFacebookProfile("Anne", "5678");
    Tell(400);
    // Name and account go back together, while the country, which was accepted before, stays.
    EXPECT_EQ(Shown(), "Anna Avatar1 FR 1234");
}

namespace {

// A Facebook login that answers without waiting and whose state the tests set directly. Logging in
// throws, because the pictures are to be loaded with whatever login there is.
struct Sdk final : Object, Accounts::IFacebookSdkGateway {
    bool IsInitialized() const override { return true; }
    Task<> InitializeAsync(CancellationToken) override { return ReadyTask(); }
    std::optional<Accounts::FacebookSdkToken> SilentToken() const override { return {}; }
    Task<std::string> GetProfileNameAsync(CancellationToken) override { return ReadyTask(std::string()); }
    Task<Accounts::FacebookSdkToken> LoginAsync(CancellationToken) override { throw NotSupportedError("no login"); }
    std::string AccessToken() const override { return Token; }
    std::optional<Accounts::FacebookSdkProfile> LimitedProfile() const override { return Profile; }
    // Empty as long as there is no full login. Tests set either this or Profile, not both at once.
    std::string Token;
    std::optional<Accounts::FacebookSdkProfile> Profile;
};

}  // namespace

class FacebookPictureTests : public testing::Test {
protected:
    // Runs before the members are destroyed, so the loader ends while the server and the game
    // still exist.
    ~FacebookPictureTests() override { _loader->Dispose(); }

    // Returns "picture", "nothing", or the error.
    std::string Load(const std::string& userId, FacebookAvatarMask mask = FacebookAvatarMask::Circle) {
        const auto loading = _loader->LoadAsync(userId, mask, {});
        _game.Step(0.1);
        auto loaded = Outcome(loading.State());
        // An error is returned as its text, so that tests can also check what it doesn't say.
        return !loaded.IsCompleted() ? Describe(loaded.Error()) : loaded.Value() ? "picture" : "nothing";
    }
    void Answer(int size = 128) {
        // Each byte is 255, so the picture is white and opaque, and transparent corners can only
        // come from the mask.
        Pixels pixels{size, size, std::vector<std::uint8_t>(static_cast<std::size_t>(size * size * 4), 255)};
        _server.Answer({.Body = ToPng(pixels)});
    }
    // The pictures that were fetched since the last call.
    std::string Asked() {
        std::string asked;
        for (const auto& call : _server.TakeCalls()) {
            // A call without a token ends in "?" alone, and a space follows each call, so several
            // can be compared as one text.
            asked += call->Path + "?" + call->QueryValue("access_token").value_or("") + " ";
        }
        return asked;
    }

    // The order of these members matters: the server takes its clock from the game, and the loader
    // needs the server's address.
    TestGame _game;
    TestServer _server{_game.Clock};
    const Ref<Sdk> _sdk = Make<Sdk>();
    const Ref<FacebookProfilePictureLoader> _loader = Make<FacebookProfilePictureLoader>(
        Make<Accounts::FacebookAuthConfig>(Make<ServerConfig>(_server.Address("/"))), _sdk, _game.Clock, _game.Clock);
    const Files::Path _folder = AppStorage::AssetsDirectory() / "FacebookAvatars";
};

TEST_F(FacebookPictureTests, WhatThePlayersOwnLoginBringsIsKept) {
    // Only a second round shows that the first picture wasn't kept: it has to be fetched again.
    for (int i = 0; i < 2; i++) {
        Answer();
        EXPECT_EQ(Load("77"), "picture");
        EXPECT_EQ(Asked(), "/77/picture?| ") << "Without a login nothing is kept.";
    }
    // An "&" separates the parameters of an address, so this token arrives whole only if it was
    // escaped.
    _sdk->Token = "se&cret";
    Answer();
    EXPECT_EQ(Load("77"), "picture");
    EXPECT_EQ(Asked(), "/v19.0/77/picture?se&cret ");
    // No answer is prepared for this one, so the picture has to come from what was kept.
    EXPECT_EQ(Load("77"), "picture");
    EXPECT_EQ(Asked(), "");

    // Other players' pictures expire, the player's own doesn't.
    Answer();
    const auto update = _loader->UpdateAsync("88", {});
    _game.Step(0.1);
    EXPECT_TRUE(Outcome(update.State()).IsCompleted());
    // Drops the request of the update, so that the check further down sees only later ones.
    Asked();
    // The files are dated back instead of letting the clock run for years.
    const auto old = std::filesystem::file_time_type::clock::from_sys(_game.Clock->UtcNow() - std::chrono::years(2));
    for (const auto* id : {"77", "88"}) {
        std::filesystem::last_write_time(_folder / (std::string(id) + ".png"), old);
    }
    // One answer is enough for both: the update has made "88" the player's own, so only "77" is
    // fetched again, though both files are equally old.
    Answer();
    EXPECT_EQ(Load("77"), "picture");
    EXPECT_EQ(Load("88"), "picture");
    EXPECT_EQ(Asked(), "/v19.0/77/picture?se&cret ");

    // The picture of another account replaces that of the first one.
    _sdk->Token.clear();
    // Without a token, the picture's address comes from the profile, and no token is sent along.
    _sdk->Profile = {{"99", _server.Address("/limited")}};
    Answer();
    Forget(_loader->UpdateAsync("99", {}));
    _game.Step(0.1);
    EXPECT_EQ(Asked(), "/limited? ");
    // This was the own picture until now. It goes when the account changes, and the file below
    // names the new one.
    EXPECT_FALSE(Files::Exists(_folder / "88.png"));
    EXPECT_EQ(Files::Read(_folder / "current-user-id.txt"), "99");
}

TEST_F(FacebookPictureTests, WhatGoesWrongTellsNoSecret) {
    _sdk->Token = "secret";
    _server.Answer({.Status = 404});
    EXPECT_EQ(Load("77"), "IOException : Facebook gives no picture of 77: 404");
    // Which error this gives is left open. What counts is that the token isn't part of it.
    _server.Answer({.Body = "no picture"});
    EXPECT_THAT(Load("77"), testing::Not(HasSubstr("secret")));
    EXPECT_EQ(Load(""), "nothing");
    Files::CreateFolder(_folder);
    // A file that can't be read as a picture must lead to a new request and not to an error.
    Files::Write(_folder / "77.png", "damaged");
    Answer();
    EXPECT_EQ(Load("77"), "picture");
    // A picture that can't be stored is shown all the same.
    Files::Delete(_folder / "77.png");
    // A folder with something in it takes the place of the file, so the picture can't be written
    // there.
    std::filesystem::create_directories(_folder / "77.png" / "occupied");
    Answer();
    EXPECT_EQ(Load("77"), "picture");
    std::filesystem::remove_all(_folder / "77.png");
    Answer();
    EXPECT_EQ(Load("../77"), "picture");
    // With this id, "../77.png" would lie one folder up, so that is where no picture may be found.
    EXPECT_EQ(Files::List(_folder.parent_path(), "*.png").size(), 0u);
    Asked();
}

TEST_F(FacebookPictureTests, CornersAreCutOff) {
    // The second point tells the masks apart. With 128 pixels the circle has a radius of 64, and
    // the point lies about 73 from the middle, so it is cut off. The rounded square keeps it, even
    // at 40 pixels.
    const struct {
        FacebookAvatarMask Mask;
        int Size;
        // In a corner, 12 pixels inside of it on both axes, and in the middle.
        std::array<int, 3> Alpha;
    } cases[] = {
        {FacebookAvatarMask::Circle, 128, {0, 0, 255}},
        {FacebookAvatarMask::RoundedSquare, 128, {0, 255, 255}},
        {FacebookAvatarMask::RoundedSquare, 40, {0, 255, 255}},
    };
    for (const auto& [mask, size, alpha] : cases) {
        // There is no login here, so nothing is kept and each case gets a picture of its own size,
        // although the user is the same.
        Answer(size);
        const auto loading = _loader->LoadAsync("77", mask, {});
        _game.Step(0.1);
        // Drawn at its own size, so that no scaling blurs the edge of the mask.
        const auto pixels = Outcome(loading.State()).Value()->Draw(size, size);
        for (std::size_t i = 0; const int at : {0, 12, size / 2}) {
            // A pixel has four bytes with alpha as the last. For 12 in a picture of 128, this is
            // (12 * 128 + 12) * 4 + 3 = 6195.
            EXPECT_EQ(pixels.Rgba[static_cast<std::size_t>((at * size + at) * 4 + 3)], alpha.at(i++))
                << size << " " << at;
        }
    }
    Asked();
}

}  // namespace Kavo::Features::UserProfile
