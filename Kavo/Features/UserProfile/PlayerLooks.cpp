/*
 * Holds the fixed lists of avatars and countries and turns their ids into what is drawn. Each list
 * is built on first use and then shared by reference, and the IsKnown checks search it from front
 * to back. A two-letter country becomes an emoji and any other flag id the path of a picture, so
 * users of Flag must be ready for both.
 */
#include "Kavo/Features/UserProfile/PlayerLooks.h"

namespace Kavo::Features::UserProfile {

static bool Has(const std::vector<std::string>& ids, const std::string& id) {
    return std::ranges::find(ids, id) != ids.end();
}

const std::vector<std::string>& UserProfileAvatarIds::All() {
    static const auto ids = [] {
        std::vector<std::string> made;
        // Makes "Avatar1" to "Avatar19". "Avatar0", "Avatar07" and "Avatar20" are therefore
        // unknown.
        for (int i = 1; i <= 19; i++) {
            made.push_back(ToLocalId(std::to_string(i)));
        }
        return made;
    }();
    return ids;
}

bool UserProfileAvatarIds::IsKnown(const std::string& localId) {
    return Has(All(), localId);
}

const std::vector<std::string>& UserProfileCountryIds::All() {
    static const auto countries = [] {
        static constexpr std::string_view codes =
            "AD AE AF AG AL AM AO AR AT AU AZ BA BB BD BE BF BG BH BI BJ BN BO BR BS BT BW BY BZ CA CD CF CG CH CI CL "
            "CM CN CO CR CU CV CY CZ DE DJ DK DM DO DZ EC EE EG ER ES ET FI FJ FM FR GA GB GD GE GH GM GN GQ GR GT GW "
            "GY HN HR HT HU ID IE IL IN IQ IR IS IT JM JO JP KE KG KH KI KM KN KP KR KW KZ LA LB LC LI LK LR LS LT LU "
            "LV LY MA MC MD ME MG MH MK ML MM MN MR MT MU MV MW MX MY MZ NA NE NG NI NL NO NP NR NZ OM PA PE PG PH PK "
            "PL PT PW PY QA RO RS RU RW SA SB SC SD SE SG SI SK SL SM SN SO SR SS ST SV SY SZ TD TG TH TJ TL TM TN TO "
            "TR TT TV TZ UA UG US UY UZ VC VE VN VU WS YE ZA ZM ZW";
        std::vector<std::string> made{Default};
        // Each code takes three places with its space: 0 gives "AD", 3 gives "AE". Every line of
        // the list but the last must therefore end with a space, or all codes after it would be
        // cut wrongly.
        for (std::size_t i = 0; i < codes.size(); i += 3) {
            made.emplace_back(codes.substr(i, 2));
        }
        return made;
    }();
    return countries;
}

bool UserProfileCountryIds::IsKnown(const std::string& id) {
    return Has(All(), id);
}

std::string UserProfileAssetPaths::Avatar(const std::string& localId) {
    return "Art/Social/Avatars/" + localId;
}

// A country's flag is an emoji, made of special letters that stand for the two of its code.
std::string UserProfileAssetPaths::Flag(const std::string& countryId) {
    if (countryId.size() != 2 || !std::ranges::all_of(countryId, [](char c) { return c >= 'A' && c <= 'Z'; })) {
        return "Art/Social/Flags/" + countryId;
    }
    std::string flag;
    for (char letter : countryId) {
        flag += "\xF0\x9F\x87";
        // In UTF-8 the letters differ in their last byte only, from 0xA6 for A to 0xBF for Z. "DE"
        // gives 0xA9 and 0xAA.
        flag += static_cast<char>(0xA6 + (letter - 'A'));
    }
    return flag;
}

}  // namespace Kavo::Features::UserProfile
