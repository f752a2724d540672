/*
 * Plays a simulated game through its user interface and checks what the profile popup, the friends
 * page and the invitation events show and store. Free helpers find scene objects by path, tap them
 * and step game time. Steps matter because a tap's result appears only as the game runs, so a
 * check made too early would read the old state. The fixtures bring the game to a known starting
 * point against a test backend. The tests then act through taps, or change a service or state
 * directly to imitate the server, and compare labels, pictures and stored data.
 */
#include <gmock/gmock.h>

#include "App/Testing/CloseWhatOpened.h"
#include "App/Testing/OfferGift.h"
#include "App/Testing/PlayerFixture.h"
#include "Backend/Invitations.h"
#include "Engine/Host/Window.h"
#include "Engine/Preferences.h"
#include "Engine/UI/ScrollView.h"
#include "Kavo/Bingo/Modules/Plugins/Players/PlayersView.h"
#include "Kavo/Core/FeatureManager/IFeatureRefreshRequester.h"
#include "Kavo/Features/Friends/FriendsCenterState.h"
#include "Kavo/Features/Friends/IFriendsService.h"
#include "Kavo/Features/Friends/Views/FriendsPageView.h"
#include "Kavo/Features/InviteFriends/InviteFriendsFeatureState.h"
#include "Kavo/Features/Monetization/OvraOfferFeature.h"
#include "Kavo/Features/Monetization/Widget/OfferNavButton.h"
#include "Kavo/Features/UserProfile/UserProfileState.h"
#include "Kavo/Features/UserProfile/Views/EditUserProfilePopupView.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace App {

using Kavo::Bingo::Players::LeaderboardPlaceView;
using Kavo::Core::SeparatorTitledView;
using Kavo::Features::Friends::FriendItemView;
using Kavo::Features::InviteFriends::InvitedFriend;
using Kavo::Features::InviteFriends::InviteFriendsFeatureState;
using Kavo::Features::Monetization::OvraOfferFeatureConfiguration;
using Kavo::Features::UserProfile::UserProfileAvatarButtonView;
using testing::Contains;
using testing::HasSubstr;
using testing::IsSupersetOf;
using testing::Not;
using testing::Pair;

namespace {

// As a plain character pointer, this needs a std::string on one side of the plus when a longer
// path is built from it.
constexpr auto ProfilePopup = "kavo-ui-popup-edit-profile";

// Reads the first label at or below the object that the path names, searched from the given
// object. A missing object gives an empty text, but an object without a label makes at(0) throw.
std::string TextBelow(const SceneObject& object, const std::string& path) {
    const auto found = object.Find(path);
    return found ? found->AllInChildren<Label>(true).at(0)->Text : "";
}

// Does the same as TextBelow from the root of the world. A popup that didn't open therefore reads
// as an empty text, and the comparison fails with that instead of a crash.
std::string TextOf(const TestGame& game, const std::string& path) {
    const auto object = game.World->Find(path);
    return object ? object->AllInChildren<Label>(true).at(0)->Text : "";
}

// The step afterwards lets the game react, so callers can check or tap again at once. Tests that
// need quick taps call the game's own Tap and choose shorter steps.
void Tap(TestGame& game, const std::string& path) {
    game.Tap(path);
    game.Step(1);
}

void OpenProfile(TestGame& game) {
    Tap(game, "Profile/_button");
}

// Needs the profile popup to be open. Twenty backspaces come before the new name, enough to clear
// an old one of up to 20 characters. Nothing is saved until the caller taps the save button.
void Rename(TestGame& game, const std::string& name) {
    Tap(game, "_nicknameInput");
    Screen::Current().Pointers().Type(std::string(20, '\b') + name);
    game.Step(0.1);
}

// Returns the players on the friends page, each with the title above him.
std::map<std::string, std::string> Listed(const TestGame& game) {
    // Keyed by name, so two rows with the same name become one entry. A test that looks for
    // duplicates has to count rows instead.
    std::map<std::string, std::string> listed;
    std::string title;
    for (const auto& element : game.World->Find("_itemsContainer")->Children()) {
        // Hidden elements and those collapsed to a height of 1 or less don't count as listed,
        // though they are still children of the container.
        if (element->IsActiveSelf() && element->OwnTransform().Size().Y > 1) {
            if (element->Get<SeparatorTitledView>()) {
                // The title holds for the rows that follow until the next separator, so the result
                // depends on the order of the children. A row before the first separator gets an
                // empty title.
                title = element->FindInChildren<Label>()->Text;
            } else if (element->Get<FriendItemView>()) {
                listed[TextBelow(*element, "_nameText")] = title;
            }
        }
    }
    return listed;
}

// Scrolls to the player's row and returns a button there.
Handle<SceneObject> ButtonOf(TestGame& game, const std::string& player, const std::string& button) {
    const auto list = game.World->Find("kavo-ui-screen-friends/List")->Get<ScrollView>();
    // Tries eleven scroll positions from 1.0 down to 0.0 in steps of 0.1. The short game step
    // after each one lets the rows move before their places are measured.
    for (int place = 10; place >= 0; place--) {
        list->SetNormalizedPosition({0, static_cast<float>(place) / 10});
        game.Step(0.1);
        for (const auto& row : game.World->Find("_itemsContainer")->AllInChildren<FriendItemView>()) {
            // The row's height on the screen as a fraction. A row near the edges is passed over:
            // at 0.9 it is left alone until another scroll position brings it between 0.22 and
            // 0.88.
            const auto y = Screen::Current().PointOf(row->Owner()).Y / Screen::Current().Size().Y;
            if (row->Owner().OwnTransform().Size().Y > 1 && y > 0.22 && y < 0.88 &&
                TextBelow(row->Owner(), "_nameText") == player) {
                return row->Owner().Find(button);
            }
        }
    }
    // This marks the test as failed without ending it, so the caller goes on with a null handle.
    ADD_FAILURE() << player << " isn't in the list.";
    return nullptr;
}

// Looks the button up anew for every press, because the list may have moved or rebuilt its rows
// since the last one.
void PressRow(TestGame& game, const std::string& player, const std::string& button) {
    game.Tap(ButtonOf(game, player, button));
    game.Step(1);
}

constexpr auto InvitePopup = "kavo-ui-popup-invite";

// An object under an inactive parent counts as absent, even if it is active itself.
bool IsThere(const TestGame& game, const std::string& path) {
    const auto object = game.World->Find(path);
    return object && object->IsActiveInHierarchy();
}

// Collects all gifts that the lobby offers by itself.
void CollectGifts(TestGame& game) {
    // Runs all 30 rounds, 60 units of game time, even when nothing opens, so that a gift which
    // comes after a pause is collected too.
    for (int i = 0; i < 30; i++) {
        game.Step(2);
        CloseWhatOpened(game);
    }
}

// Leaves the popup open. The text has the form of progress and target, such as "2/7".
std::string InviteProgress(TestGame& game) {
    Tap(game, "Invitations/_button");
    return TextOf(game, std::string(InvitePopup) + "/_progressView/_text");
}

}  // namespace

// Tests start in the lobby with the profile popup closed. ExpectNewLook opens and closes the popup
// itself, so it can run again after a restart.
class ProfileTests : public PlayerFixture {
protected:
    ProfileTests() : PlayerFixture(TestPlayer::Regular, {"user_profile"}) {}

    // Taps the cells whose id matches. If there is none, nothing is tapped and nothing fails here;
    // the expectations that follow have to notice it.
    void Choose(const std::string& id) {
        for (const auto& cell : All<UserProfileAvatarButtonView>()) {
            if (cell->AvatarId() == id) {
                _game.Tap(cell);
            }
        }
    }
    // The path must lead to an object with an Image, as neither lookup is checked.
    Ref<const Picture> PictureAt(const std::string& path) const {
        return _game.World->Find(path)->Get<Image>()->Sprite;
    }
    // Compares the lobby's button first and the popup's content after opening it, so both places
    // must have taken over the same name, avatar and flag.
    void ExpectNewLook() {
        const auto face = Assets::Load<Picture>("Art/Social/Avatars/Avatar7");
        EXPECT_EQ(PictureAt("Profile/_button/_avatarImage"), face);
        OpenProfile(_game);
        EXPECT_EQ(TextOf(_game, "_nicknameInput/Line"), "Bo B.");
        EXPECT_EQ(PictureAt("_avatarContainer/_avatarImage"), face);
        EXPECT_EQ(PictureAt(ProfilePopup + std::string("/_flagImage")), Assets::Load<Picture>("🇦🇪"));
        Tap(_game, ProfilePopup + std::string("/_closeButton"));
    }
};

TEST_F(ProfileTests, ANewNameFaceAndFlagShowEverywhere) {
    OpenProfile(_game);
    Rename(_game, "B");
    // A single letter isn't accepted as a name, so the popup can't be saved until the longer name
    // is typed.
    EXPECT_FALSE(_game.World->Find("_saveButton")->Get<Button>()->Interactable);
    Rename(_game, "Bo B.");
    Choose("Avatar7");
    Tap(_game, "_flagsTab");
    Choose("AE");
    Tap(_game, "_saveButton");
    ExpectNewLook();
    // The second check after the restart shows that the new look was stored and not merely kept by
    // the open views.
    _app.Restart();
    _game.Step(3);
    ExpectNewLook();

    // After a bingo, the round's list of winners shows the new avatar, too.
    Ref<const Picture> seen;
    // Looks at the end of frames while the round plays, because a list shown only for a moment
    // could be gone when the steps below return. Once a picture is found, the loop runs over an
    // empty vector and the search costs nothing more.
    const auto looking = _game.Loop.Add(Stage::EndOfFrame, 0, [&] {
        for (const auto& place : seen ? std::vector<Handle<LeaderboardPlaceView>>() : All<LeaderboardPlaceView>()) {
            if (TextBelow(place->Owner(), "_nameText") == "Bo B.") {
                seen = place->Owner().Find("_avatarImage")->Get<Image>()->Sprite;
            }
        }
    });
    // One round needn't end with the player among the winners, so up to four are played. If he
    // never appears, the picture stays null and the last expectation fails.
    for (int round = 0; round < 4 && !seen; round++) {
        _app.StartRound();
        ASSERT_TRUE(StepUntil([&] { return !CalledNumber().empty(); }, 20));
        Play();
        _game.Step(5);
    }
    EXPECT_EQ(seen, Assets::Load<Picture>("Art/Social/Avatars/Avatar7"));
}

// On a new phone, the player may be changing his profile before the server's copy of it arrives.
TEST_F(ProfileTests, WhatTheServerHasComesWhileThePlayerChooses) {
    const auto state = _app.Resolve<Kavo::Features::UserProfile::UserProfileState>();
    // Imitates an answer of the server. The short step lets the open popup take in the committed
    // state.
    const auto say = [&](const char* profile) {
        state->Update("default", Json::Parse(profile), std::nullopt);
        state->Commit();
        _game.Step(0.1);
    };
    OpenProfile(_game);
    say(R"({"name":"Ann","avatarId":"7","avatarType":"embedded"})");
    EXPECT_EQ(TextOf(_game, "_nicknameInput/Line"), "Ann");
    EXPECT_EQ(PictureAt("_avatarContainer/_avatarImage"), Assets::Load<Picture>("Art/Social/Avatars/Avatar7"));
    Tap(_game, "_flagsTab");
    Choose("AE");
    // The player has touched only the flag. Saving therefore takes the newer name "Anna" from the
    // server but keeps his "AE" over the server's "FR".
    say(R"({"name":"Anna","avatarId":"7","avatarType":"embedded","country":"FR"})");
    Tap(_game, "_saveButton");
    EXPECT_EQ(state->Profile()->Name, "Anna");
    EXPECT_EQ(state->Profile()->Country, "AE");

    OpenProfile(_game);
    Rename(_game, "Bo");
    Rename(_game, "Bob");
    // Here the name is what the player has edited, so the server's "Ann" must not replace "Bob" in
    // the open popup.
    say(R"({"name":"Ann","avatarId":"7","avatarType":"embedded"})");
    Tap(_game, "_saveButton");
    EXPECT_EQ(state->Profile()->Name, "Bob");
}

// The name typed in the sign-in dialog must reach the nickname field, and the picture must reach
// the lobby's button without a tap on the save button.
TEST_F(ProfileTests, FacebookBringsItsNameAndPicture) {
    const auto before = PictureAt("Profile/_button/_avatarImage");
    OpenProfile(_game);
    Choose("AvatarFacebook");
    _game.Step(1);
    Tap(_game, "AccountNameDialog/Panel/_name");
    Screen::Current().Pointers().Type("Ada");
    _game.Step(0.1);
    Tap(_game, "AccountNameDialog/Panel/_signInButton");
    _game.Step(1);
    EXPECT_EQ(TextOf(_game, "_nicknameInput/Line"), "Ada");
    const auto picture = PictureAt("Profile/_button/_avatarImage");
    EXPECT_TRUE(picture && picture != before);
    // The player keeps this picture from now on, and can't choose another avatar.
    Choose("Avatar3");
    EXPECT_FALSE(_game.World->Find("_saveButton")->Get<Button>()->Interactable);
    Tap(_game, ProfilePopup + std::string("/_closeButton"));
    EXPECT_EQ(PictureAt("Profile/_button/_avatarImage"), picture);
}

// The constructor opens the friends tab, so every test begins on the page with its lists loaded.
class FriendsPageTests : public PlayerFixture {
protected:
    FriendsPageTests() : PlayerFixture(TestPlayer::Regular, {"friends_center"}) {
        _app.Tap("_bottomPanelView/_friendsTab");
        _game.Step(2);
    }

    // Enforces a refresh of the feature and gives the answer time to arrive. What the page shows
    // afterwards is the server's view, not just the result of the last tap.
    void Sync() {
        _app.Resolve<Kavo::Core::IFeatureRefreshRequester>()->RequestRefresh("friends_center",
                                                                             Kavo::Core::RefreshMode::Enforce);
        _game.Step(3);
    }
};

TEST_F(FriendsPageTests, ShowsWhatTheServerHas) {
    const auto before = Listed(_game);
    EXPECT_THAT(before, IsSupersetOf({Pair("Lucia", "Friend requests"), Pair("Pavel", "People you may know"),
                                      Pair("Ines", "Friends"), Pair("Aisha", "Waiting for an answer")}));
    for (const auto& row : All<FriendItemView>()) {
        EXPECT_TRUE(row->Owner().Find("_nameText")->Get<Label>()->Masked);
    }
    const struct {
        const char* Player;
        const char* Button;
        // The list that has the player afterwards; empty for none.
        const char* Then;
    } cases[] = {
        {"Lucia", "_acceptButton", "Friends"},
        {"Noah", "_rejectButton", ""},
        {"Pavel", "_addButton", "Waiting for an answer"},
        {"Aisha", "_cancelRequestButton", ""},
        {"Ines", "_deleteButton", ""},
    };
    // The refused pass has to come first. It ends with everybody back in the old list, which
    // leaves the same players for the pass in which the server agrees.
    for (const bool isRefused : {true, false}) {
        for (const auto& [player, button, then] : cases) {
            SCOPED_TRACE(player);
            const Annalo::CapturedLog log;
            if (isRefused) {
                _app.Backend.Server->Fail({.path = "/friends-center-service", .status = 400});
            }
            // The delete button has to be brought up with the dots before it can be pressed.
            if (std::string_view(button) == "_deleteButton") {
                PressRow(_game, player, "_dotsButton");
            }
            PressRow(_game, player, button);
            for (int sync = 0; sync < 2; sync++) {
                const auto now = Listed(_game);
                const auto found = now.find(player);
                // The page shows the result at once and takes it back if the server refuses.
                // Lucia, refused, is under "Friends" right after the tap and under "Friend
                // requests" again after the sync. When accepted, she stays under "Friends" both
                // times.
                const std::string expected = isRefused && sync > 0 ? before.at(player) : then;
                EXPECT_EQ(found == now.end() ? "" : found->second, expected) << isRefused << sync;
                Sync();
            }
        }
    }
}

TEST_F(FriendsPageTests, ADoubleTapOnTheDotsRemovesNobody) {
    PressRow(_game, "Ines", "_dotsButton");
    // Long enough for the row to show its dots again, which the search below requires.
    _game.Step(4);
    const auto rows = All<FriendItemView>();
    const auto row = std::ranges::find_if(rows, [](const auto& one) {
        return TextBelow(one->Owner(), "_nameText") == "Ines" && one->Owner().Find("Dots")->IsActiveSelf();
    });
    ASSERT_NE(row, rows.end());
    _game.Tap((*row)->Owner().Find("_dotsButton"));
    // These taps come 0.15, 0.3 and 0.45 after the one on the dots, and all must be ignored. The
    // tap on the delete button after a further pause of 1 does count.
    for (const auto* place : {"_deleteButton", "_deleteButton", "_nameText"}) {
        _game.Step(0.15);
        _game.Tap((*row)->Owner().Find(place));
    }
    _game.Step(1);
    EXPECT_TRUE(Listed(_game).contains("Ines"));
    EXPECT_TRUE((*row)->Owner().Find("Delete")->IsActiveSelf()) << "A second tap beside the button hides it.";
    _game.Tap((*row)->Owner().Find("_deleteButton"));
    _game.Step(1);
    EXPECT_FALSE(Listed(_game).contains("Ines"));
}

// The next row moves under the finger of whoever taps twice.
TEST_F(FriendsPageTests, ADoubleTapActsOnOnePlayer) {
    using Kavo::Features::Friends::FriendState;
    const auto friends = _app.Resolve<Kavo::Features::Friends::IFriendsService>();
    // Asks the service instead of the page, so that a change to somebody outside the visible rows
    // is noticed as well.
    const auto states = [&] {
        std::map<std::string, FriendState> states;
        const auto sections = friends->GetSections();
        for (const auto& players : {sections.Invites, sections.Suggestions, sections.Friends, sections.Pending}) {
            for (const auto& player : players) {
                states[player.ShortName()] = friends->GetState(player.Id);
            }
        }
        return states;
    };
    const struct {
        const char* Player;
        const char* Button;
        std::optional<FriendState> Then;
    } cases[] = {
        {"Lucia", "_acceptButton", FriendState::Friend},
        {"Pavel", "_addButton", FriendState::Pending},
        {"Pavel", "_cancelRequestButton", {}},
    };
    for (const auto& [player, button, then] : cases) {
        SCOPED_TRACE(button);
        // Taken anew for each case. With the tapped player's entry adjusted, the final comparison
        // proves that nobody else changed.
        auto expected = states();
        expected.erase(player);
        if (then) {
            expected[player] = *then;
        }
        // Keeps the point on the screen and not the button. The four taps then hit whichever row
        // has moved there.
        const auto place = Screen::Current().PointOf(*ButtonOf(_game, player, button));
        for (int tap = 0; tap < 4; tap++) {
            Screen::Current().Tap(place);
            _game.Step(0.15);
        }
        _game.Step(1);
        EXPECT_EQ(states(), expected);
    }
}

TEST_F(FriendsPageTests, QuickTapsOnTwoPlayersBothCount) {
    // Both buttons are found beforehand, as ButtonOf scrolls and steps and would pull the taps
    // apart. With 0.05 between them, a guard against double taps must not block the whole page.
    const auto first = ButtonOf(_game, "Lucia", "_acceptButton");
    const auto second = ButtonOf(_game, "Noah", "_acceptButton");
    _game.Tap(first);
    _game.Step(0.05);
    _game.Tap(second);
    _game.Step(1);
    EXPECT_THAT(Listed(_game), IsSupersetOf({Pair("Lucia", "Friends"), Pair("Noah", "Friends")}));
}

// The server's lists replace the stored ones while the player aims at somebody.
TEST_F(FriendsPageTests, ATapMeantForOneActsOnNobodyElse) {
    const auto friends = _app.Resolve<Kavo::Features::Friends::IFriendsService>();
    const auto listOf = [&](const char* player) {
        const auto listed = Listed(_game);
        const auto found = listed.find(player);
        return found == listed.end() ? "" : found->second;
    };
    const auto invites = friends->GetSections().Invites;
    ASSERT_EQ(invites.size(), 2u);
    const auto place = Screen::Current().PointOf(*ButtonOf(_game, invites[0].ShortName(), "_acceptButton"));
    // Rejects through the service, so the row vanishes without any tap and the next invitation
    // moves to the remembered point.
    Forget(friends->RejectInviteAsync(invites[0].Id, {}));
    // The taps at 0.14, 0.28 and 0.42 after the change are too early to be meant for the player
    // who is there now. A tap on the same point after a pause accepts him.
    for (int tap = 0; tap < 3; tap++) {
        _game.Step(0.14);
        Screen::Current().Tap(place);
    }
    _game.Step(1);
    EXPECT_EQ(listOf(invites[1].ShortName().c_str()), "Friend requests");
    Screen::Current().Tap(place);
    _game.Step(1);
    EXPECT_EQ(listOf(invites[1].ShortName().c_str()), "Friends");

    // The page also follows what changes while another one is shown.
    _app.Tap("_bottomPanelView/_homeTab");
    _game.Step(1);
    // The first suggestion must be Pavel, whom the expectations below name.
    Forget(friends->SendFriendRequestAsync(friends->GetSections().Suggestions[0].Id, {}));
    _game.Step(1);
    _app.Tap("_bottomPanelView/_friendsTab");
    _game.Step(1);
    EXPECT_EQ(listOf("Pavel"), "Waiting for an answer");
    PressRow(_game, "Pavel", "_cancelRequestButton");
    EXPECT_EQ(listOf("Pavel"), "");
}

// The invitation link belongs to a feature that the fixture doesn't hand out. Until it arrives,
// the button must report the lost connection and not a copied invitation.
TEST_F(FriendsPageTests, NobodyHearsThatAnInvitationIsCopiedBeforeThereIsOne) {
    Tap(_game, "kavo-ui-screen-friends/_inviteButton");
    EXPECT_EQ(TextOf(_game, "ShortMessage"), "Connection lost");
    _app.Backend.HandOut({"friends_center", "invite_link"});
    _app.Resolve<Kavo::Core::IFeatureRefreshRequester>()->RequestRefresh("invite_link",
                                                                         Kavo::Core::RefreshMode::Enforce);
    _game.Step(3);
    Tap(_game, "kavo-ui-screen-friends/_inviteButton");
    EXPECT_EQ(TextOf(_game, "ShortMessage"), "Invitation copied!");
}

TEST_F(FriendsPageTests, WhoIsListedTwiceIsShownOnce) {
    // Counts visible rows, since Listed would merge two rows of the same name and hide the
    // duplicate.
    const auto rows = [&] {
        return std::ranges::count_if(All<FriendItemView>(), [](const auto& row) {
            return row->Owner().OwnTransform().Size().Y > 1 && TextBelow(row->Owner(), "_nameText") == "Ann";
        });
    };
    const auto state = _app.Resolve<Kavo::Features::Friends::FriendsCenterState>();
    state->Update("default", Json::Parse(R"({"friends":{"content":[{"userId":"1","profile":{"name":"Ann"}},
                                                                   {"userId":"1","profile":{"name":"Ann"}}]}})"),
                  std::nullopt);
    state->Commit();
    _game.Step(1);
    EXPECT_EQ(rows(), 1);
    // A new page has to sort out the stored list by itself, as the server doesn't answer.
    _app.Backend.Server->Fail({.path = "/kavo-feature-gateway-service", .calls = 1000, .status = 500});
    const Annalo::CapturedLog log;
    _app.Restart();
    _game.Step(3);
    _app.Tap("_bottomPanelView/_friendsTab");
    _game.Step(2);
    EXPECT_EQ(rows(), 1);
    // Drops what is left of the 1000 failures before the fixture is torn down.
    _app.Backend.Server->ForgetFailures();
}

// Two phones, of which one is in use at a time, and one server.
class TwoPhonesTests : public testing::Test {
protected:
    // What belongs to one device and outlasts a session: its folder, its preferences and whether
    // it has been used yet.
    struct Phone {
        const TestFolder Folder;
        Preferences Settings;
        bool IsNew = true;
    };

    // Runs one session from start to end. The phone's folder, preferences and link must be in
    // place before the root scope is made, because the app starts with them. The preferences are
    // copied back after the app has ended, so that what it writes while closing is kept for the
    // next session.
    template <class TVisit>
    void Use(Phone& phone, TVisit visit, const std::string& link = "") {
        _game.Data.Device->Folder = phone.Folder.Path;
        Preferences::Current() = phone.Settings;
        // The first session of a phone sets up its player once. This follows the change of
        // preferences, so that the setup applies to this phone and not to the one used before.
        if (std::exchange(phone.IsNew, false)) {
            SkipWelcomeRound(Backend::Invitations::FirstRoom);
            AcceptTerms();
        }
        // Set for every session, so that a link from an earlier one doesn't stay behind.
        Window::Current().LaunchLink = link;
        const auto coroutines = LiveCoroutines();
        const auto root = Make<RootLifetimeScope>(_backend.Server->Url());
        _game.Step(3);
        visit();
        TestApp::End(_game, _backend, *root, coroutines);
        phone.Settings = Preferences::Current();
    }
    // Names the player and returns his id.
    std::string Introduce(const std::string& name) {
        // The id is copied while the popup is still open, before the name is saved. The device's
        // clipboard then holds it.
        OpenProfile(_game);
        Rename(_game, name);
        Tap(_game, "_copyIdButton");
        Tap(_game, "_saveButton");
        return _game.Data.Device->Copied;
    }
    void OpenFriends() {
        _game.Tap("_bottomPanelView/_friendsTab");
        _game.Step(2);
    }

    TestGame _game;
    // Shared by both phones, which is how an action on one reaches the other in a later session.
    const TestBackend _backend{{"user_profile", "friends_center", "invite_link"}};
    Phone _first;
    Phone _second;
};

TEST_F(TwoPhonesTests, TheirPlayersBecomeFriends) {
    std::string id;
    Use(_first, [&] { id = Introduce("Ada"); });
    EXPECT_TRUE(id.size() > 6 && std::ranges::all_of(id, [](char digit) { return digit >= '0' && digit <= '9'; }));
    Use(_second, [&] {
        const auto own = Introduce("Bob");
        OpenFriends();
        Tap(_game, "_searchPanel/_bar/_openButton");
        Screen::Current().Pointers().Type(own);
        _game.Step(2);
        EXPECT_TRUE(Listed(_game).empty()) << "Nobody finds himself.";
        // Deletes exactly as many characters as were typed, so the field holds nothing but the
        // other player's id.
        Screen::Current().Pointers().Type(std::string(own.size(), '\b') + id);
        _game.Step(2);
        EXPECT_EQ(Listed(_game), (std::map<std::string, std::string>{{"Ada", "Found"}}));
        PressRow(_game, "Ada", "_addButton");
        Tap(_game, "_searchPanel/_bar/_expandedGroup/_closeButton");
        EXPECT_THAT(Listed(_game), Contains(Pair("Ada", "Waiting for an answer")));
    });
    Use(_first, [&] {
        OpenFriends();
        EXPECT_THAT(Listed(_game), Contains(Pair("Bob", "Friend requests")));
        PressRow(_game, "Bob", "_acceptButton");
        EXPECT_THAT(Listed(_game), Contains(Pair("Bob", "Friends")));
    });
    Use(_second, [&] {
        OpenFriends();
        EXPECT_THAT(Listed(_game), Contains(Pair("Ada", "Friends")));
    });
}

TEST_F(TwoPhonesTests, WhoeverFollowsALinkCountsForItsSender) {
    std::string link;
    Use(_first, [&] {
        OpenFriends();
        Tap(_game, "kavo-ui-screen-friends/_inviteButton");
        link = _game.Data.Device->Copied;
    });
    // Bob follows the same link twice but must count once. Counted twice, he would be the ninth
    // friend and the progress "1/7"; not counted at all, the seven friends would give "4/5".
    for (int i = 0; i < 2; i++) {
        Use(_second, [&] { Introduce("Bob"); }, link);
    }
    // Bob joins the seven friends who are there from the start. Eight friends fill a tier of three and one of five.
    _backend.HandOut({"invite_friends"});
    Use(_first, [&] {
        CollectGifts(_game);
        EXPECT_EQ(InviteProgress(_game), "0/7");
    });
}

// The constructor restarts in the room where invitations begin and waits for the first gift. Each
// test therefore starts with an unclaimed gift on the screen, which most collect first. The wait
// uses EXPECT because ASSERT can't be used in a constructor.
class InvitationTests : public PlayerFixture {
protected:
    InvitationTests()
        : PlayerFixture(TestPlayer::Regular, {"invite_friends", "user_profile", "friends_center", "ovra_offer"}) {
        SetRoom(Backend::Invitations::FirstRoom);
        _app.Restart();
        EXPECT_TRUE(StepUntil([&] { return IsShown("ClaimButton"); }, 20));
        _game.Step(1);
    }

    void Close(const std::string& popup) { Tap(_game, popup + "/_closeButton"); }
    // A friend joins, whom the lobby hasn't shown yet.
    void Join() const { _app.Resolve<InviteFriendsFeatureState>()->SetInvitedFriends({{"Ann", "1"}}); }
    // True from the moment a friend joins until the lobby has shown him.
    bool IsFriendWaiting() const { return _app.Resolve<InviteFriendsFeatureState>()->LocalState()->WaitingCount() > 0; }
};

// The gift from the constructor is never claimed by a tap. After a restart its coins must be there
// without a new popup, and the same sum after the second restart proves that they aren't paid
// twice.
TEST_F(InvitationTests, AnEarnedGiftSurvivesTheEndOfTheGame) {
    for (int start = 0; start < 2; start++) {
        _app.Restart();
        EXPECT_TRUE(StepUntil([&] { return IsInLobby(); }, 20));
        _game.Step(8);
        EXPECT_FALSE(IsShown("ClaimButton"));
        EXPECT_EQ(Coins(), 20500);
    }
}

// Seven friends are there from the start, then one joins every five minutes. Ten friends fill tiers of three and five,
// and two are left.
TEST_F(InvitationTests, WhoJoinsDuringAGiftCountsOnce) {
    for (int minute = 0; minute < 16; minute++) {
        // One long frame of 60 plus a step of 1 makes 61 per round and 976 in all. That passes the
        // marks at 300, 600 and 900 seconds, so three friends join the first seven while the gift
        // is still open.
        _game.StepFrame(60);
        _app.Resolve<Kavo::Core::IFeatureRefreshRequester>()->RequestRefresh("invite_friends",
                                                                             Kavo::Core::RefreshMode::Enforce);
        _game.Step(1);
    }
    CollectGifts(_game);
    EXPECT_EQ(Coins(), 21500);
    EXPECT_EQ(InviteProgress(_game), "2/7");
    EXPECT_TRUE(_game.World->Find("_inviteFriendsTooltipView/_text")->Get<Label>()->Masked) << "It has their names.";
}

// The event has been made smaller, so the player has invited more friends than his tier asks for.
TEST_F(InvitationTests, FriendsWhoCantBeCountedAreShownOnce) {
    CollectGifts(_game);
    const Annalo::CapturedLog log;
    const auto state = _app.Resolve<InviteFriendsFeatureState>();
    // Seven friends filled the tier of three and left four of five, so a progress of 9 is beyond
    // the target. One friend is still waiting to be shown, and the confirmed offset is kept as it
    // was.
    state->SetLocalState({.CurrentTierProgress = 9,
                          .InvitedFriends = std::make_shared<std::vector<InvitedFriend>>(1, InvitedFriend{"Ann", "1"}),
                          .ConfirmedOffset = state->LocalState()->ConfirmedOffset});
    int popups = 0;
    for (int i = 0; i < 3; i++) {
        // The lobby looks for news whenever a popup has gone.
        OpenProfile(_game);
        Close(ProfilePopup);
        _game.Step(8);
        if (IsThere(_game, InvitePopup)) {
            Close(InvitePopup);
            popups++;
        }
    }
    // The lobby gets three chances to show the popup, but both the popup and the log line may come
    // only once.
    EXPECT_EQ(popups, 1);
    EXPECT_THAT(log.Lines(), Contains(HasSubstr("Pending invites stuck")).Times(1));
}

// An offer that came up by itself closes before its last reward is collected. The friends come after that reward.
TEST_F(InvitationTests, WhoJoinsDuringAnOfferIsShownAfterItsReward) {
    CollectGifts(_game);
    const auto offers = _app.Resolve<OvraOfferFeatureConfiguration>();
    Kavo::Core::FeatureConfigurationEntryData gift = *offers->GetEntry("gift");
    // With the triggers of the other offer, the gift comes up by itself on the return to the
    // lobby. The other offer may come up at the same moment and is then closed first.
    gift.Triggers = offers->GetEntry("treasure")->Triggers;
    offers->ApplyConfiguration(gift);
    _app.Resolve<IEventBus>()->Publish(Kavo::Core::FeatureTriggerEvent{Kavo::Core::FeatureTrigger::BackToLobby});
    _game.Step(2);
    if (IsShown("treasure")) {
        Close("treasure");
        _game.Step(1);
    }
    const auto friends = _app.Resolve<InviteFriendsFeatureState>();
    Join();

    Tap(_game, "gift/Content/Price");
    _game.Step(3);
    EXPECT_TRUE(IsShown("ClaimPopup.prefab"));
    // The offer has closed, but its reward is still to be claimed, so the friend must not have
    // been shown yet.
    EXPECT_TRUE(IsFriendWaiting());
    Tap(_game, "ClaimButton");
    EXPECT_TRUE(StepUntil([&] { return !IsFriendWaiting(); }, 15));
}

// The player looks at the invitations. Meanwhile another friend joins, and a gift arrives.
TEST_F(InvitationTests, WhoJoinsWhileAGiftArrivesIsShownAfterIt) {
    CollectGifts(_game);
    Tap(_game, "Invitations/_button");
    _game.Step(2);
    Join();
    // The friend joined before the gift was offered, yet the gift goes first: one claim is open
    // and the friend still waits until it is collected.
    OfferGift(_app);
    Close(InvitePopup);
    _game.Step(6);
    EXPECT_EQ(OpenClaims(_app), 1u);
    EXPECT_TRUE(IsFriendWaiting());
    Tap(_game, "ClaimButton");
    EXPECT_TRUE(StepUntil([&] { return !IsFriendWaiting(); }, 15));
}

TEST_F(InvitationTests, WhoJoinsWhileThePlayerIsOnAPageIsShownOnceHeIsBack) {
    CollectGifts(_game);
    _app.Tap("_bottomPanelView/_friendsTab");
    _game.Step(2);
    Join();
    // The lobby looks for news when a popup has gone.
    _app.Resolve<IEventBus>()->Publish(Kavo::Features::Monetization::TriggerOfferEvent{"gift"});
    _game.Step(2);
    Close("gift");
    _game.Step(6);
    // Closing the offer made the lobby look for news, but the friends page is still in front, so
    // the friend has to wait for the return.
    EXPECT_TRUE(IsFriendWaiting());
    _app.Tap("_bottomPanelView/_homeTab");
    EXPECT_TRUE(StepUntil([&] { return !IsFriendWaiting(); }, 15));
}

TEST_F(InvitationTests, VisitsLeaveNothingBehind) {
    Tap(_game, "ClaimButton");
    _game.Step(5);
    Close(InvitePopup);
    _game.Step(5);
    std::size_t components = 0;
    std::size_t coroutines = 0;
    for (int visit = 0; visit < 10; visit++) {
        OpenProfile(_game);
        Close(ProfilePopup);
        Tap(_game, "Invitations/_button");
        Close(InvitePopup);
        _app.Tap("_bottomPanelView/_friendsTab");
        _game.Step(2);
        _app.Tap("_bottomPanelView/_homeTab");
        _game.Step(2);
        // The counts are taken after the second visit, when whatever is created once on first use
        // exists. Eight more visits may not add a component. Coroutines may become fewer, as some
        // can still have been running at that moment.
        if (visit == 1) {
            components = All<Component>().size();
            coroutines = LiveCoroutines();
        }
    }
    EXPECT_EQ(All<Component>().size(), components);
    EXPECT_LE(LiveCoroutines(), coroutines);
}

}  // namespace App
