/*
 * Formats numbers and times, fills placeholders, changes case and converts between UTF-8 and
 * UTF-16. Trim(), Utf16Units() and Utf16Prefix() read characters through NextCharacter(), which
 * moves a position forward and gives U+FFFD for a broken byte, so they need no checks of their
 * own. Times pass through CivilTime: Split() takes a UtcTime apart for Iso() and HttpDate(), while
 * ParseIso() and ParseHttpDate() fill one with a Scanner and let Join() check and assemble it. No
 * function keeps state between calls.
 */
#include "Base/Text.h"

#include <ctime>

#include "Base/Errors.h"
#include "Base/ParseNumber.h"

namespace Base {

void ThrowOutOfRange() {
    throw ArgumentError("number", "The number does not fit its type.");
}

}  // namespace Base

namespace Base::Text {

// These helpers know ASCII only and ignore the locale. The bytes of longer UTF-8 characters lie
// outside their ranges, so Lower() and Upper() leave them whole.
static bool IsUpper(char c) {
    return c >= 'A' && c <= 'Z';
}
static bool IsLower(char c) {
    return c >= 'a' && c <= 'z';
}
static bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}
static char ToLower(char c) {
    return IsUpper(c) ? static_cast<char>(c + ('a' - 'A')) : c;
}
static char ToUpper(char c) {
    return IsLower(c) ? static_cast<char>(c - ('a' - 'A')) : c;
}

template <class T>
static std::string Digits(T number) {
    // The longest 64-bit numbers take 20 characters, sign included.
    char buffer[24];
    return std::string(buffer, std::to_chars(buffer, buffer + sizeof(buffer), number).ptr);
}

std::string Detail::FromNumber(std::int64_t number) {
    return Digits(number);
}
std::string Detail::FromNumber(std::uint64_t number) {
    return Digits(number);
}

template <class T>
static std::string ShortestDigits(T number) {
    // Very large and small numbers would be mostly zeros.
    T size = std::abs(number);
    // Zero lies below the lower limit and needs its own test. 0.00001 is still written plainly,
    // 1e15 no longer. Infinity and NaN fail the comparisons and take the other form.
    bool isPlain = size == 0 || (size >= T(1e-5) && size < T(1e15));
    char buffer[48];
    auto end = std::to_chars(buffer, buffer + sizeof(buffer), number,
                             isPlain ? std::chars_format::fixed : std::chars_format::scientific)
                   .ptr;
    std::string text(buffer, end);
    return text == "-0" ? "0" : text;
}

std::string From(double number) {
    return ShortestDigits(number);
}
std::string From(float number) {
    return ShortestDigits(number);
}
std::string From(UtcTime time) {
    return Iso(time);
}

std::string Format(std::string_view text, std::span<const Argument> arguments) {
    std::string result;
    result.reserve(text.size() + 16 * arguments.size());
    std::size_t position = 0;
    while (position < text.size()) {
        auto open = text.find('{', position);
        // Searching behind the open brace leaves an earlier, lone "}" as plain text. Without a
        // "{", the search starts at npos and finds nothing, which ends the loop.
        auto close = text.find('}', open == text.npos ? open : open + 1);
        if (close == text.npos) {
            break;
        }
        // In "{{0}", the second brace opens the placeholder.
        open = text.rfind('{', close);
        auto name = text.substr(open + 1, close - open - 1);
        const Argument* found = nullptr;
        auto index = ParseNumber<std::size_t>(name);
        for (const auto& argument : arguments) {
            // Only arguments without a name count for an index. With the arguments a=1, X and Y,
            // where X and Y have no name, "{1}" is Y: X takes the index from 1 to 0, and Y meets
            // the 0.
            if (argument.Name.empty() ? index && (*index)-- == 0 : argument.Name == name) {
                found = &argument;
                break;
            }
        }
        result += text.substr(position, open - position);
        // An unknown placeholder stays in the text, braces included. Inserted values aren't
        // searched for placeholders, since position only moves through the original text.
        result += found ? std::string_view(found->Value) : text.substr(open, close + 1 - open);
        position = close + 1;
    }
    result += text.substr(position);
    return result;
}

std::string Thousands(std::int64_t number) {
    auto text = Digits(number);
    std::size_t start = number < 0 ? 1 : 0;
    // Works from the right, so that an insertion doesn't shift the places still to come.
    // "-1234567" becomes "-1234,567", then "-1,234,567"; start keeps a comma from following the
    // minus sign.
    for (std::size_t end = text.size(); end > start + 3; end -= 3) {
        text.insert(end - 3, ",");
    }
    return text;
}

// Rounds decimal digits instead of the binary number, so that 1.005 counts as a half.
template <class T>
static std::string RoundDigits(T number, int decimals, bool keepZeros) {
    if (!std::isfinite(number)) {
        return ShortestDigits(number);
    }
    // Written out in full, the largest double has 309 digits and the smallest ones need somewhat
    // more than 320 characters.
    char buffer[400];
    auto end = std::to_chars(buffer, buffer + sizeof(buffer), std::abs(number), std::chars_format::fixed).ptr;
    std::string text(buffer, end);
    auto point = std::min(text.find('.'), text.size());
    std::string whole = text.substr(0, point);
    std::string digits = whole + (point < text.size() ? text.substr(point + 1) : "");
    // The point is left out while rounding. For 1.005 with two decimals, digits is "1005" and kept
    // is 3, so the last 5 decides and "100" becomes "101", which is 1.01 in the end.
    auto kept = whole.size() + static_cast<std::size_t>(std::max(decimals, 0));
    bool isRoundedUp = kept < digits.size() && digits[kept] >= '5';
    digits.resize(kept, '0');
    if (isRoundedUp) {
        auto i = digits.size();
        // Carries over nines: 9.99 with one decimal is cut to "99", turns into "00" and gets a 1
        // in front, which makes 10.0.
        while (i > 0 && digits[i - 1] == '9') {
            digits[--i] = '0';
        }
        if (i > 0) {
            digits[i - 1]++;
        } else {
            digits.insert(digits.begin(), '1');
        }
    }
    // Counted from the right, because the carry may have added a digit in front.
    point = digits.size() - static_cast<std::size_t>(std::max(decimals, 0));
    // A negative number that rounds to zero loses its sign: -0.001 with two decimals is "0.00".
    bool isZero = digits.find_first_not_of('0') == digits.npos;
    if (decimals > 0) {
        digits.insert(point, ".");
        if (!keepZeros) {
            // The point stops this search, so zeros of the whole part stay: "10.0" becomes "10."
            // and then "10".
            digits.resize(digits.find_last_not_of('0') + 1);
            if (digits.back() == '.') {
                digits.pop_back();
            }
        }
    }
    return (number < 0 && !isZero ? "-" : "") + digits;
}

std::string AtMost(double number, int decimals) {
    return RoundDigits(number, decimals, false);
}
std::string AtMost(float number, int decimals) {
    return RoundDigits(number, decimals, false);
}
std::string Fixed(double number, int decimals) {
    return RoundDigits(number, decimals, true);
}
std::string Fixed(float number, int decimals) {
    return RoundDigits(number, decimals, true);
}

static bool IsSpace(char32_t c) {
    return (c >= 9 && c <= 13) || c == ' ' || c == 0x85 || c == 0xA0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200A) ||
           c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000;
}

std::string Trim(std::string_view text) {
    // Runs forward over whole characters, because a space may take several bytes. start keeps the
    // first character that is no space, and end the place behind the last one. If there is none,
    // start stays behind end and the result is empty.
    std::size_t start = text.size();
    std::size_t end = 0;
    for (std::size_t position = 0; position < text.size();) {
        auto before = position;
        if (!IsSpace(NextCharacter(text, position))) {
            start = std::min(start, before);
            end = position;
        }
    }
    return start < end ? std::string(text.substr(start, end - start)) : std::string();
}

std::string Lower(std::string_view text) {
    std::string result(text);
    std::ranges::transform(result, result.begin(), ToLower);
    return result;
}

std::string Upper(std::string_view text) {
    std::string result(text);
    std::ranges::transform(result, result.begin(), ToUpper);
    return result;
}

bool EqualsIgnoreCase(std::string_view a, std::string_view b) {
    return a.size() == b.size() && std::ranges::equal(a, b, {}, ToLower, ToLower);
}

std::string SnakeCase(std::string_view name) {
    std::string result;
    for (std::size_t i = 0; i < name.size(); i++) {
        if (i > 0 && IsUpper(name[i])) {
            // Two places get an underscore: a capital after a small letter or digit, and the last
            // capital of several if a small letter follows. "HTTPServer2Go" becomes
            // "http_server2_go", and "UserID" becomes "user_id".
            bool startsWord = IsLower(name[i - 1]) || IsDigit(name[i - 1]);
            bool endsAbbreviation = IsUpper(name[i - 1]) && i + 1 < name.size() && IsLower(name[i + 1]);
            if (startsWord || endsAbbreviation) {
                result += '_';
            }
        }
        result += ToLower(name[i]);
    }
    return result;
}

std::string CamelCase(std::string_view name) {
    std::string result(name);
    // Lowers the leading capitals: "HTTPServer" becomes "httpServer", and "ID" becomes "id".
    for (std::size_t i = 0; i < name.size() && IsUpper(name[i]); i++) {
        // The last capital of several starts the next word.
        if (i > 0 && i + 1 < name.size() && !IsUpper(name[i + 1])) {
            break;
        }
        result[i] = ToLower(name[i]);
    }
    return result;
}

// The position must lie inside the text. It moves behind the character, or by a single byte if the
// bytes are broken, so that reading resumes with the very next byte and loops over a text always
// end.
char32_t NextCharacter(std::string_view text, std::size_t& position) {
    auto first = static_cast<unsigned char>(text[position++]);
    if (first < 0x80) {
        return first;
    }
    // The number of bytes that follow the first. The mask below keeps the first byte's own bits:
    // five, four or three of them.
    std::size_t length = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
    char32_t character = first & (0x3Fu >> length);
    static constexpr char32_t smallest[] = {0, 0x80, 0x800, 0x10000};
    // Bytes below 0xC2 can't start a longer character, and those above 0xF4 would lead beyond
    // U+10FFFF. The size is checked here, before the loop reads on.
    bool isWhole = first >= 0xC2 && first <= 0xF4 && position + length <= text.size();
    for (std::size_t i = 0; isWhole && i < length; i++) {
        auto next = static_cast<unsigned char>(text[position + i]);
        isWhole = (next & 0xC0) == 0x80;
        // Each further byte adds six bits: C3 A9 gives 3, then 3 * 64 + 0x29 = 0xE9.
        character = (character << 6) | (next & 0x3Fu);
    }
    // Refuses characters written with more bytes than they need, such as E0 80 80 for zero, and
    // the surrogates, which belong to UTF-16 only.
    if (!isWhole || character < smallest[length] || character > 0x10FFFF ||
        (character >= 0xD800 && character <= 0xDFFF)) {
        return 0xFFFD;
    }
    position += length;
    return character;
}

// Expects a code point up to U+10FFFF that is no surrogate; FromUtf16() replaces lone ones
// beforehand. U+20AC becomes E2 82 AC.
void AppendCharacter(std::string& text, char32_t character) {
    auto add = [&text](char32_t byte) { text += static_cast<char>(byte); };
    if (character < 0x80) {
        add(character);
    } else if (character < 0x800) {
        add(0xC0 | (character >> 6));
        add(0x80 | (character & 0x3F));
    } else if (character < 0x10000) {
        add(0xE0 | (character >> 12));
        add(0x80 | ((character >> 6) & 0x3F));
        add(0x80 | (character & 0x3F));
    } else {
        add(0xF0 | (character >> 18));
        add(0x80 | ((character >> 12) & 0x3F));
        add(0x80 | ((character >> 6) & 0x3F));
        add(0x80 | (character & 0x3F));
    }
}

std::u16string Utf16Units(std::string_view text) {
    std::u16string units;
    // Enough for any text, as no character has more units than bytes.
    units.reserve(text.size());
    for (std::size_t position = 0; position < text.size();) {
        auto character = NextCharacter(text, position);
        if (character < 0x10000) {
            units += static_cast<char16_t>(character);
        } else {
            // 0xD7C0 is 0xD800 less 0x40, which takes off the 0x10000 in the same step. U+1F600
            // becomes D83D DE00.
            units += static_cast<char16_t>(0xD7C0 + (character >> 10));
            units += static_cast<char16_t>(0xDC00 + (character & 0x3FF));
        }
    }
    return units;
}

std::string FromUtf16(std::u16string_view units) {
    std::string text;
    for (std::size_t i = 0; i < units.size(); i++) {
        char32_t character = units[i];
        const char32_t next = i + 1 < units.size() ? units[i + 1] : 0;
        // Only a high half directly followed by a low one makes a pair, and i then skips the
        // second. Any other half becomes U+FFFD below.
        if ((character & 0xFC00) == 0xD800 && (next & 0xFC00) == 0xDC00) {
            character = 0x10000 + ((character & 0x3FF) << 10 | (next & 0x3FF));
            i++;
        } else if ((character & 0xF800) == 0xD800) {
            character = 0xFFFD;
        }
        AppendCharacter(text, character);
    }
    return text;
}

// Counts in UTF-16 units but cuts between characters. If two units are allowed, "a" followed by
// U+1F600 gives just "a", since the pair would need a third.
std::string Utf16Prefix(std::string_view text, std::size_t units) {
    std::size_t position = 0;
    while (position < text.size()) {
        auto next = position;
        std::size_t size = NextCharacter(text, next) < 0x10000 ? 1 : 2;
        if (size > units) {
            break;
        }
        units -= size;
        position = next;
    }
    return std::string(text.substr(0, position));
}

struct CivilTime {
    int Year, Month, Day, Hour, Minute, Second;
    std::int64_t Ticks;  // the part of the second that has passed
    unsigned Weekday;
};

// Only these years have a text. "Never" and "for ever", written with the offset of some zone, may lie just outside.
static UtcTime InRange(UtcTime time) {
    return std::clamp(time, SmallestTime, LargestTime);
}

static CivilTime Split(UtcTime time) {
    time = InRange(time);
    // Rounds down, not towards zero, so that a time before 1970 falls on its own day and the clock
    // part is never negative.
    auto day = std::chrono::floor<std::chrono::days>(time);
    std::chrono::year_month_day date(day);
    std::chrono::hh_mm_ss clock(time - day);
    return {int(date.year()),           int(unsigned(date.month())),           int(unsigned(date.day())),
            int(clock.hours().count()), int(clock.minutes().count()),          int(clock.seconds().count()),
            clock.subseconds().count(), std::chrono::weekday(day).c_encoding()};
}

static std::optional<UtcTime> Join(const CivilTime& civil) {
    std::chrono::year_month_day date{std::chrono::year(civil.Year), std::chrono::month(unsigned(civil.Month)),
                                     std::chrono::day(unsigned(civil.Day))};
    // Refuses days that the month doesn't have, such as 30 February, as well as hour 24 and leap
    // seconds. The fields come from Scanner::Number() and can't be negative.
    if (!date.ok() || civil.Year < 1 || civil.Hour > 23 || civil.Minute > 59 || civil.Second > 59) {
        return std::nullopt;
    }
    return UtcTime(std::chrono::sys_days(date)) + std::chrono::hours(civil.Hour) + std::chrono::minutes(civil.Minute) +
           std::chrono::seconds(civil.Second) + TimeSpan(civil.Ticks);
}

static void AppendDigits(std::string& text, std::int64_t number, std::size_t count) {
    // Lays out zeros and fills in the digits from the right, so 7 with a count of 2 gives "07".
    // The number must not have more digits than count.
    text.append(count, '0');
    for (auto i = text.size(); number > 0; number /= 10) {
        text[--i] = static_cast<char>('0' + number % 10);
    }
}

std::string Iso(UtcTime time) {
    auto civil = Split(time);
    std::string text;
    text.reserve(28);
    AppendDigits(text, civil.Year, 4);
    for (auto [mark, part] : {std::pair('-', civil.Month), std::pair('-', civil.Day), std::pair('T', civil.Hour),
                              std::pair(':', civil.Minute), std::pair(':', civil.Second)}) {
        text += mark;
        AppendDigits(text, part, 2);
    }
    if (civil.Ticks != 0) {
        text += '.';
        // Seven digits with leading zeros, then without trailing ones: 5,000,000 ticks give ".5",
        // and 50,000 give ".005".
        AppendDigits(text, civil.Ticks, 7);
        text.resize(text.find_last_not_of('0') + 1);
    }
    return text + 'Z';
}

// Reads fixed texts from left to right; any miss makes it fail for good.
struct Scanner {
    std::string_view Rest;
    bool IsGood = true;

    // Takes exactly this many digits, or else takes nothing, returns 0 and fails the scan. Callers
    // can read on and check IsGood once at the end.
    int Number(std::size_t digits) {
        int number = 0;
        IsGood = IsGood && Rest.size() >= digits;
        for (std::size_t i = 0; IsGood && i < digits; i++) {
            IsGood = IsDigit(Rest[i]);
            number = number * 10 + (Rest[i] - '0');
        }
        Rest.remove_prefix(IsGood ? digits : 0);
        return IsGood ? number : 0;
    }
    // For optional parts: a miss leaves the scan good, whereas Take() turns it into a failure.
    // After a failure nothing matches any more.
    bool TryTake(std::string_view text) {
        if (!IsGood || !Rest.starts_with(text)) {
            return false;
        }
        Rest.remove_prefix(text.size());
        return true;
    }
    void Take(std::string_view text) { IsGood = TryTake(text); }
};

std::optional<UtcTime> ParseIso(std::string_view text) {
    Scanner scan{text};
    CivilTime civil{};
    civil.Year = scan.Number(4);
    scan.Take("-");
    civil.Month = scan.Number(2);
    scan.Take("-");
    civil.Day = scan.Number(2);
    // Stays zero for a date alone, which means midnight UTC, and for a time without a zone.
    TimeSpan offset{};
    if (scan.TryTake("T") || scan.TryTake("t") || scan.TryTake(" ")) {
        civil.Hour = scan.Number(2);
        scan.Take(":");
        civil.Minute = scan.Number(2);
        if (scan.TryTake(":")) {
            civil.Second = scan.Number(2);
            if (scan.TryTake(".") || scan.TryTake(",")) {
                std::int64_t unit = TimeSpan::period::den;
                // At least one digit has to follow the mark. ".25" adds 2 * 1,000,000 and 5 *
                // 100,000, which is 2,500,000 ticks.
                do {
                    unit /= 10;  // digits behind the seventh count nothing
                    civil.Ticks += unit * scan.Number(1);
                } while (scan.IsGood && !scan.Rest.empty() && IsDigit(scan.Rest.front()));
            }
        }
        if (!scan.TryTake("Z") && !scan.TryTake("z") && !scan.Rest.empty()) {
            int sign = scan.TryTake("-") ? -1 : 1;
            if (sign > 0) {
                scan.Take("+");
            }
            int hours = scan.Number(2);
            // The colon and the minutes may be missing: "+05:30", "+0530" and "+05" are all read.
            scan.TryTake(":");
            int minutes = scan.Rest.empty() ? 0 : scan.Number(2);
            scan.IsGood = scan.IsGood && hours <= 14 && minutes <= 59;
            offset = sign * (std::chrono::hours(hours) + std::chrono::minutes(minutes));
        }
    }
    if (!scan.IsGood || !scan.Rest.empty()) {
        return std::nullopt;
    }
    auto time = Join(civil);
    // The offset says how far local time is ahead, so it is taken off: 12:00+05:30 is 06:30 UTC.
    return time ? std::optional(InRange(*time - offset)) : std::nullopt;
}

// Sunday comes first because c_encoding() counts it as 0. HttpDate() prints these through data(),
// which works because they are literals and end with a zero byte.
static constexpr std::string_view weekdays[] = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
static constexpr std::string_view months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                              "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};

std::string HttpDate(UtcTime time) {
    auto civil = Split(time);
    char buffer[40];
    int length =
        std::snprintf(buffer, sizeof(buffer), "%s, %02d %s %04d %02d:%02d:%02d GMT", weekdays[civil.Weekday].data(),
                      civil.Day, months[civil.Month - 1].data(), civil.Year, civil.Hour, civil.Minute, civil.Second);
    return std::string(buffer, std::size_t(length));
}

std::optional<UtcTime> ParseHttpDate(std::string_view text) {
    auto comma = text.find(", ");
    // Only the length of the weekday is checked, not whether it fits the date.
    if (comma != 3) {
        return std::nullopt;
    }
    Scanner scan{text.substr(comma + 2)};
    CivilTime civil{};
    civil.Day = scan.Number(2);
    scan.Take(" ");
    // TryTake() lets the wrong months pass without failing the scan. If none matches, the month
    // stays 0, which Join() refuses even where the scan goes on.
    for (int month = 0; month < 12; month++) {
        if (scan.TryTake(months[month])) {
            civil.Month = month + 1;
            break;
        }
    }
    scan.Take(" ");
    civil.Year = scan.Number(4);
    scan.Take(" ");
    civil.Hour = scan.Number(2);
    scan.Take(":");
    civil.Minute = scan.Number(2);
    scan.Take(":");
    civil.Second = scan.Number(2);
    scan.Take(" GMT");
    return scan.IsGood && scan.Rest.empty() ? Join(civil) : std::nullopt;
}

std::string LocalOffset(UtcTime time) {
    // Rounds down to whole seconds, before 1970 too. The result depends on the machine's time zone
    // and on its rules at that moment, such as summer time.
    std::time_t seconds = std::chrono::floor<std::chrono::seconds>(time).time_since_epoch().count();
    std::tm local{};
    localtime_r(&seconds, &local);
    long minutes = local.tm_gmtoff / 60;
    char buffer[16];
    // The sign is written apart from the hours, as an offset of -30 minutes has 0 hours and would
    // lose it. -210 minutes give "-03:30". The remainder by 100 keeps the hours to two digits.
    int length = std::snprintf(buffer, sizeof(buffer), "%c%02d:%02d", minutes < 0 ? '-' : '+',
                               int(std::abs(minutes) / 60 % 100), int(std::abs(minutes) % 60));
    return std::string(buffer, std::size_t(length));
}

}  // namespace Base::Text
