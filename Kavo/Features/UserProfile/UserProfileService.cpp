/*
 * Shows the player's profile and changes it before the server has agreed. UpdateProfile and
 * ApplyFacebookProfile turn their arguments into a change, and Change notes the profile as it was,
 * edits the state and starts the sending. Requests go out one at a time in the order of the
 * changes, which keeps the entries of _before matched to the waiting calls. If one fails, Revert
 * takes back what no later change has replaced. The getters read the state anew on each call and
 * give a default for what is missing or unknown.
 */
#include "Kavo/Features/UserProfile/UserProfileService.h"

#include "Kavo/Features/UserProfile/NickNameValidation.h"
#include "Kavo/Features/UserProfile/PlayerLooks.h"

namespace Kavo::Features::UserProfile {

static const ClassLogger Log("UserProfileService");

namespace {

// Whether the player has chosen no name. The server then makes one up, such as "Guest_4711".
bool IsGeneratedNickname(std::string_view nickname) {
    constexpr std::string_view prefix = "Guest_";
    // At least one digit must follow, and nothing else: "Guest_47b" and "guest_4711" are chosen
    // names. The size is checked because the search also finds nothing wrong in the empty rest of
    // "Guest_".
    return nickname.empty() || (nickname.size() > prefix.size() && nickname.starts_with(prefix) &&
                                nickname.find_first_not_of("0123456789", prefix.size()) == std::string_view::npos);
}

bool HasFacebookAvatar(const Ref<const UserProfileStateDataModel>& profile) {
    return profile && profile->AvatarType == UserProfileAvatarIds::FacebookType;
}

// The whole profile, as the server takes it. Without an avatar, the avatar's type is left out.
UserProfileUpdateDataModel WholeOf(const UserProfileStateDataModel& profile) {
    const auto hasAvatar = !profile.AvatarId.value_or("").empty();
    // An avatar without a type counts as one of the game's own, just as AvatarId() reads it.
    const auto type = profile.AvatarType.value_or("");
    return {.Name = profile.Name.empty() ? std::nullopt : std::optional(profile.Name),
            .AvatarId = hasAvatar ? profile.AvatarId : std::nullopt,
            .Country = profile.Country,
            .AvatarType =
                hasAvatar ? std::optional(type.empty() ? UserProfileAvatarIds::EmbeddedType : type) : std::nullopt};
}

void Apply(const UserProfileUpdateDataModel& change, UserProfileStateDataModel& profile) {
    profile.Name = change.Name.value_or(profile.Name);
    if (change.AvatarId) {
        profile.AvatarId = change.AvatarId;
        profile.AvatarType = change.AvatarType;
    }
    if (change.Country) {
        profile.Country = change.Country;
    }
}

// Takes back those parts of a refused change that no later change has replaced. Returns whether there were any.
bool TakeBack(const UserProfileUpdateDataModel& refused, const UserProfileStateDataModel& before,
              UserProfileStateDataModel& profile) {
    // A name that isn't set equals no name, so this needs no further check. The avatar and the
    // country are optional on both sides, where two empty ones would be equal, so those must be
    // set in the refused change.
    const auto isName = refused.Name == profile.Name;
    const auto isAvatar =
        refused.AvatarId && refused.AvatarId == profile.AvatarId && refused.AvatarType == profile.AvatarType;
    const auto isCountry = refused.Country && refused.Country == profile.Country;
    if (isName) {
        profile.Name = before.Name;
    }
    if (isAvatar) {
        profile.AvatarId = before.AvatarId;
        profile.AvatarType = before.AvatarType;
    }
    if (isCountry) {
        profile.Country = before.Country;
    }
    return isName || isAvatar || isCountry;
}

}  // namespace

void UserProfileService::Created() {
    _stateChanged = _state->Changed().Subscribe(this, &UserProfileService::OnStateChanged);
}

void UserProfileService::Dispose() {
    // Ends the events first. The cancellation then stops changes that wait or are being sent, and
    // these are not reverted.
    _stateChanged.Reset();
    _lifetime.Cancel();
}

std::string UserProfileService::AvatarId() const {
    const auto profile = _state->Profile();
    const auto type = profile ? profile->AvatarType.value_or("") : "";
    if (profile && (type.empty() || type == UserProfileAvatarIds::EmbeddedType)) {
        // A missing id gives just "Avatar" and "42" gives "Avatar42". Neither is in the list, so
        // the default is shown.
        if (auto id = UserProfileAvatarIds::ToLocalId(profile->AvatarId.value_or(""));
            UserProfileAvatarIds::IsKnown(id)) {
            return id;
        }
    }
    return UserProfileAvatarIds::Default;
}

std::string UserProfileService::Nickname() const {
    const auto profile = _state->Profile();
    return !profile || IsGeneratedNickname(profile->Name) ? "You" : profile->Name;
}

std::string UserProfileService::Country() const {
    const auto profile = _state->Profile();
    auto country = profile ? profile->Country.value_or("") : "";
    return UserProfileCountryIds::IsKnown(country) ? country : UserProfileCountryIds::Default;
}

std::optional<std::string> UserProfileService::FacebookUserId() const {
    const auto profile = _state->Profile();
    return HasFacebookAvatar(profile) && !profile->AvatarId.value_or("").empty() ? profile->AvatarId : std::nullopt;
}

void UserProfileService::UpdateProfile(std::optional<std::string> nickname, std::optional<std::string> avatarId,
                                       std::optional<std::string> countryId) {
    UserProfileUpdateDataModel change{.Country = std::move(countryId)};
    // A player with a Facebook avatar has name and picture from there: both arguments are dropped,
    // and only the country can change.
    if (!HasFacebookAvatar(_state->Profile())) {
        change.Name = std::move(nickname);
        if (avatarId) {
            // Cuts off six characters without looking at them, so this must be a local id:
            // "Avatar3" gives "3", but "3" would give an empty one.
            change.AvatarId = UserProfileAvatarIds::ToServerId(*avatarId);
            change.AvatarType = UserProfileAvatarIds::EmbeddedType;
        }
    }
    Change(std::move(change));
}

void UserProfileService::ApplyFacebookProfile(const std::string& name, const std::string& facebookUserId) {
    UserProfileUpdateDataModel change;
    // A name that breaks the rules is left out, and the avatar is still taken.
    if (NickNameValidationUtils::Validate(name).IsValid()) {
        change.Name = name;
    }
    if (!facebookUserId.empty()) {
        change.AvatarId = facebookUserId;
        change.AvatarType = UserProfileAvatarIds::FacebookType;
    }
    Change(std::move(change));
}

void UserProfileService::Change(UserProfileUpdateDataModel change) {
    if (change.Name || change.AvatarId || change.Country) {
        const auto profile = _state->Profile();
        // Must be copied before the edit below changes the profile. Each call started here takes
        // one entry out again when its turn comes.
        _before.push_back(profile ? *profile : UserProfileStateDataModel());
        auto edit = _state->Change([change](UserProfileStateDataModel& record) { Apply(change, record); });
        Forget(UpdateRemoteProfileAsync(std::move(change), std::move(edit), _lifetime.Token()), Log, _lifetime.Token());
    }
}

Task<> UserProfileService::UpdateRemoteProfileAsync(UserProfileUpdateDataModel change, Ref<RemoteEdit> edit,
                                                    CancellationToken token) {
    // Held until the coroutine ends, so a refused change is also reverted before the next one is
    // put together.
    const auto turn = co_await _telling.Enter(token);
    // The oldest entry belongs to this change. It is taken out before the sending, so that Revert
    // finds only the later ones in _before.
    const auto before = std::move(_before.front());
    _before.pop_front();
    auto entity = change;
    if (const auto profile = _state->Profile()) {
        // Later changes may have replaced this one in the profile already, so it is applied to a copy.
        auto whole = *profile;
        Apply(change, whole);
        entity = WholeOf(whole);
    }
    // A failure is kept as a value here, because the edit has to be dealt with before the error
    // goes on.
    const auto sent =
        co_await Settled(_api->UpdateProfileAsync({.Source = "kavo-client", .Entity = std::move(entity)}, token));
    edit->IsTold = sent.IsCompleted();
    if (!sent.IsCompleted() && !token.IsCancelled()) {
        _state->OnRefused(edit);
        Revert(change, before);
    }
    // Comes last, since it throws if the call has failed. The error then reaches Forget, which was
    // given the log.
    sent.Rethrow();
}

void UserProfileService::Revert(const UserProfileUpdateDataModel& refused, const UserProfileStateDataModel& before) {
    // Takes the change out of what later ones would restore, so that it doesn't come back if they are refused, too.
    for (auto& later : _before) {
        // If the name went from "Di" over "Ed" to "Flo" and "Ed" is refused, the entry of "Flo"
        // changes from "Ed" to "Di". A refusal of "Flo" then gives "Di".
        TakeBack(refused, before, later);
    }
    const auto profile = _state->Profile();
    auto reverted = profile ? *profile : UserProfileStateDataModel();
    // Tried on a copy first, so that the state isn't edited if nothing is left to take back.
    if (TakeBack(refused, before, reverted)) {
        // The capture copies both arguments, though they are references, so the edit doesn't
        // depend on this call. It counts as told because no request goes out for it.
        _state->Change([=](UserProfileStateDataModel& record) { TakeBack(refused, before, record); })->IsTold = true;
    }
}

}  // namespace Kavo::Features::UserProfile
