/*
 * Judges a nickname by fixed rules and reports the outcome as a single error value, which can then
 * be turned into a text for the player.
 */
#pragma once

namespace Kavo::Features::UserProfile {

enum class NicknameValidationError : std::int32_t {
    None,
    TooShort,
    TooLong,
    InvalidCharacters,
    LeadingOrTrailingWhitespace,
    ConsecutiveSpecialCharacters,
    MustContainAlphanumeric,
};
BOOST_DESCRIBE_ENUM(NicknameValidationError, None, TooShort, TooLong, InvalidCharacters, LeadingOrTrailingWhitespace,
                    ConsecutiveSpecialCharacters, MustContainAlphanumeric)

struct NicknameValidationResult {
    // A result made without arguments counts as valid, so a check has to set this to refuse a
    // name.
    NicknameValidationError Error = NicknameValidationError::None;

    bool IsValid() const { return Error == NicknameValidationError::None; }
};

// The rules for a player's name, which other players see.
namespace NickNameValidationUtils {

// Both bounds are inclusive: "Ann" with 3 characters passes, and so does "TwelveLetter" with 12.
inline constexpr int MinLength = 3;
inline constexpr int MaxLength = 12;

NicknameValidationResult Validate(std::string_view nickname);
// In the player's language.
std::string GetErrorMessage(NicknameValidationError error);

}  // namespace NickNameValidationUtils

}  // namespace Kavo::Features::UserProfile
