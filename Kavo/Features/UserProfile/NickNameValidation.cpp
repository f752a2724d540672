/*
 * Checks a nickname and turns the result into a text for the player. Validate() stops at the first
 * rule that is broken, so the order of the checks decides which message he sees.
 */
#include "Kavo/Features/UserProfile/NickNameValidation.h"

#include "Engine/Localization/Localization.h"

namespace Kavo::Features::UserProfile::NickNameValidationUtils {

namespace {

// Only ASCII counts. The bytes of any other character in UTF-8 fall outside these ranges, so such
// a letter is refused.
bool IsAlphanumeric(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
}
bool IsSpecial(char c) {
    return c == '_' || c == '-' || c == '.' || c == ' ';
}

}  // namespace

NicknameValidationResult Validate(std::string_view nickname) {
    using enum NicknameValidationError;
    // Counts UTF-16 units instead of bytes: "Zoë" has 3, although it takes 4 bytes in UTF-8.
    const auto length = Text::Utf16Units(nickname).size();
    const auto areSpecial = [](char a, char b) { return IsSpecial(a) && IsSpecial(b); };
    if (length < MinLength) {
        return {TooShort};
    }
    if (length > MaxLength) {
        return {TooLong};
    }
    if (Text::Trim(nickname) != nickname) {
        return {LeadingOrTrailingWhitespace};
    }
    if (!std::ranges::all_of(nickname, [](char c) { return IsAlphanumeric(c) || IsSpecial(c); })) {
        return {InvalidCharacters};
    }
    // The two may differ: "A_.B" is refused, and "A_B.C" passes.
    if (std::ranges::adjacent_find(nickname, areSpecial) != nickname.end()) {
        return {ConsecutiveSpecialCharacters};
    }
    // The name has a letter or a digit: without any, it would have failed the check for special characters in a row.
    return {};
}

std::string GetErrorMessage(NicknameValidationError error) {
    using enum NicknameValidationError;
    // The arguments fill in the text, so the messages about length name the same limits that
    // Validate() uses.
    const auto text = [](const char* key, const auto&... arguments) {
        return Localization::Text("UserProfile", std::string("userprofile.nickname-") + key, arguments...);
    };
    switch (error) {
        case TooShort:
            return text("too-short", MinLength);
        case TooLong:
            return text("too-long", MaxLength);
        case InvalidCharacters:
            return text("invalid-characters");
        case LeadingOrTrailingWhitespace:
            return text("leading-trailing-whitespace");
        case ConsecutiveSpecialCharacters:
            return text("consecutive-special-characters");
        case MustContainAlphanumeric:
            return text("must-contain-alphanumeric");
        case None:
            break;
    }
    // Reached for None, and for a value that isn't in the enum.
    return text("invalid");
}

}  // namespace Kavo::Features::UserProfile::NickNameValidationUtils
