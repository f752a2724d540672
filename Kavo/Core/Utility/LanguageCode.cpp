/*
 * Maps the English name of a language to a two-letter code in capitals by a search through a fixed
 * table.
 */
#include "Kavo/Core/Utility/LanguageCode.h"

namespace Kavo::Core {

// Names must match exactly, case included: "German" gives "DE", but "german" falls through to
// "EN".
std::string LanguageCodeOf(std::string_view language) {
    // Some codes are outdated, but the back end compares these texts.
    static constexpr std::pair<std::string_view, const char*> Codes[] = {
        {"Afrikaans", "AF"},     {"Arabic", "AR"},   {"Basque", "EU"},     {"Belarusian", "BY"}, {"Bulgarian", "BG"},
        {"Catalan", "CA"},       {"Chinese", "ZH"},  {"Czech", "CS"},      {"Danish", "DA"},     {"Dutch", "NL"},
        {"Estonian", "ET"},      {"Faroese", "FO"},  {"Finnish", "FI"},    {"French", "FR"},     {"German", "DE"},
        {"Greek", "EL"},         {"Hebrew", "IW"},   {"Hungarian", "HU"},  {"Icelandic", "IS"},  {"Indonesian", "IN"},
        {"Italian", "IT"},       {"Japanese", "JA"}, {"Korean", "KO"},     {"Latvian", "LV"},    {"Lithuanian", "LT"},
        {"Norwegian", "NO"},     {"Polish", "PL"},   {"Portuguese", "PT"}, {"Romanian", "RO"},   {"Russian", "RU"},
        {"SerboCroatian", "SH"}, {"Slovak", "SK"},   {"Slovenian", "SL"},  {"Spanish", "ES"},    {"Swedish", "SV"},
        {"Thai", "TH"},          {"Turkish", "TR"},  {"Ukrainian", "UK"},  {"Vietnamese", "VI"},
    };
    // Compares the names only. The table is a plain array, so the result is a pointer, and its end
    // means that nothing was found.
    const auto* code = std::ranges::find(Codes, language, &std::pair<std::string_view, const char*>::first);
    // English has no entry and gets its code here, as do unknown and empty names, so a caller
    // can't tell them apart.
    return code == std::end(Codes) ? "EN" : code->second;
}

}  // namespace Kavo::Core
