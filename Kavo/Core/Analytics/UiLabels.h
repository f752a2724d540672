/*
 * Holds the fixed texts that callers pass to IUiAnalyticsTracker, the screens in one namespace and
 * the buttons in another. The tracker sends a text on exactly as it gets it, so a constant can be
 * renamed freely, while a changed text reaches the reports as a label they don't know. Each
 * constant is a pointer to characters that live as long as the program, and becomes a std::string
 * when it is passed. Comparing two with == compares addresses; go through std::string_view to
 * compare texts.
 */
#pragma once

// What screens and buttons are called in UI_IMPRESSION and UI_ACTION; see IUiAnalyticsTracker. The back end's reports
// know them by these texts.
namespace Kavo::Core {

namespace UiScreens {
// Settings, Store and Friends exist in UiButtons as well, with the same texts. Keep the namespace
// in front of the name: in code that opens both with `using namespace`, these three are ambiguous
// without it.
inline constexpr auto Lobby = "Lobby";
inline constexpr auto Room = "Room";
inline constexpr auto RoomSelectPopup = "Room Select Popup";
inline constexpr auto SagaItemsPopup = "Saga Items Popup";
inline constexpr auto RoundSummary = "Round Summary";
inline constexpr auto Store = "Store";
// Nothing but the wording links a section's label to Store. An impression of "Store Credits
// Section" doesn't send one of "Store" as well; the caller has to track that separately.
inline constexpr auto StoreCreditsSection = "Store Credits Section";
inline constexpr auto StorePowerUpsSection = "Store Power-Ups Section";
inline constexpr auto StoreHeroCarousel = "Store Hero Carousel";
inline constexpr auto OfferPopup = "Offer Popup";
inline constexpr auto NeedStarsPopup = "Need Stars Popup";
inline constexpr auto SagaScenesMap = "Saga Scenes Map";
inline constexpr auto SagaSceneComplete = "Saga Scene Complete";
inline constexpr auto Settings = "Settings";
inline constexpr auto SettingsLanguage = "Settings Language";
inline constexpr auto SettingsTerms = "Settings Terms";
inline constexpr auto SettingsAccount = "Settings Account";
inline constexpr auto DailyQuestPopup = "Daily Quest Popup";
inline constexpr auto MomentumPopup = "Momentum Popup";
inline constexpr auto PuzzlesPopup = "Puzzles Popup";
inline constexpr auto RateUsPopup = "Rate Us Popup";
inline constexpr auto Friends = "Friends";
inline constexpr auto InviteFriendsPopup = "Invite Friends Popup";
inline constexpr auto InviteFriendsReward = "Invite Friends Reward";
inline constexpr auto RewardClaimPopup = "Reward Claim Popup";
inline constexpr auto RulesPopup = "Rules Popup";
inline constexpr auto EditProfilePopup = "Edit Profile Popup";
inline constexpr auto ErrorPopup = "Error Popup";
inline constexpr auto ExitRoundConfirmation = "Exit Round Confirmation";
inline constexpr auto RoomSettings = "Room Settings";
inline constexpr auto RoundHighlights = "Round Highlights";
}  // namespace UiScreens

namespace UiButtons {
// A button's text doesn't say where the button is; TrackAction takes the screen's label beside it,
// so one Close can serve many popups. Pass the screen first: both parameters are strings, and
// swapped ones compile.
inline constexpr auto Play = "Play";
inline constexpr auto Buy = "Buy";
inline constexpr auto BuyAll = "Buy All";
inline constexpr auto Close = "Close";
inline constexpr auto Collect = "Collect";
inline constexpr auto Saga = "Saga";
inline constexpr auto Settings = "Settings";
inline constexpr auto Stars = "Stars";
inline constexpr auto Home = "Home";
inline constexpr auto Store = "Store";
inline constexpr auto Friends = "Friends";
inline constexpr auto Album = "Album";
inline constexpr auto Leagues = "Leagues";
inline constexpr auto Momentum = "Momentum";
inline constexpr auto Puzzles = "Puzzles";
inline constexpr auto Offer = "Offer";
inline constexpr auto Info = "Info";
inline constexpr auto Mechanic = "Mechanic";
inline constexpr auto PrevMode = "Prev Mode";
inline constexpr auto NextMode = "Next Mode";
inline constexpr auto Scenes = "Scenes";
// Not the same label as Language further down: the two differ by one letter, and the compiler
// accepts either. Offer and Offers are such a pair too.
inline constexpr auto Languages = "Languages";
inline constexpr auto Support = "Support";
inline constexpr auto Terms = "Terms";
inline constexpr auto About = "About";
inline constexpr auto SaveProgress = "Save Progress";
inline constexpr auto Voice = "Voice";
inline constexpr auto Sounds = "Sounds";
inline constexpr auto Music = "Music";
inline constexpr auto Haptics = "Haptics";
inline constexpr auto Language = "Language";
inline constexpr auto Privacy = "Privacy";
inline constexpr auto DeleteAccount = "Delete Account";
inline constexpr auto ResponsibleGaming = "Responsible Gaming";
inline constexpr auto DailyQuest = "Daily Quest";
inline constexpr auto Submit = "Submit";
inline constexpr auto Decline = "Decline";
inline constexpr auto Invite = "Invite";
inline constexpr auto InviteFriends = "Invite Friends";
inline constexpr auto Accept = "Accept";
inline constexpr auto Reject = "Reject";
inline constexpr auto Add = "Add";
// Accept, AcceptInvitation and AcceptSearch are three labels, so the data can tell these taps
// apart. Using the short one for all would merge them.
inline constexpr auto AcceptInvitation = "Accept Invitation";
inline constexpr auto RejectInvitation = "Reject Invitation";
inline constexpr auto AddRecommendation = "Add Recommendation";
inline constexpr auto CancelRequest = "Cancel Request";
inline constexpr auto DeleteFriend = "Delete Friend";
inline constexpr auto AcceptSearch = "Accept Search";
inline constexpr auto RejectSearch = "Reject Search";
inline constexpr auto AddSearch = "Add Search";
inline constexpr auto CancelSearchRequest = "Cancel Search Request";
inline constexpr auto DeleteSearchFriend = "Delete Search Friend";
inline constexpr auto Search = "Search";
inline constexpr auto SeeMore = "See More";
inline constexpr auto Profile = "Profile";
inline constexpr auto Exit = "Exit";
inline constexpr auto Cannon = "Cannon";
inline constexpr auto WildDaub = "Wild Daub";
// Written with a space, whereas PowerUps has a hyphen: neither text can be derived from the other
// by adding or dropping an s.
inline constexpr auto PowerUp = "Power Up";
inline constexpr auto EndRound = "End Round";
inline constexpr auto Save = "Save";
inline constexpr auto CopyId = "Copy Id";
inline constexpr auto Avatar = "Avatar";
inline constexpr auto Offers = "Offers";
inline constexpr auto Credits = "Credits";
inline constexpr auto PowerUps = "Power-Ups";
}  // namespace UiButtons

}  // namespace Kavo::Core
