/*
 * Turns an entry into one line by appending its parts to a string of reserved size. The numbers go
 * through AppendDigits, which keeps their columns at a fixed width.
 */
#include "Libraries/Annalo/LineFormatter.h"

namespace Annalo {

// Numbers the threads from 1 on, in the order in which they first log.
static int ThreadNumber() {
    static std::atomic<int> count = 0;
    static thread_local const int number = ++count;
    return number;
}

// Appends the last `width` digits of the number, filled up on the left.
static void AppendDigits(std::string& text, std::int64_t number, std::size_t width, char fill) {
    // The field is filled first, and the digits then overwrite it from the right. With width 3 and
    // fill '0', 45 becomes "045"; with width 2, 103 loses its first digit and becomes "03". The
    // body runs before the test, so 0 still gives a digit.
    text.append(width, fill);
    auto digit = text.end();
    do {
        *--digit = static_cast<char>('0' + number % 10);
        number /= 10;
    } while (number > 0 && --width > 0);
}

std::string DefaultCategoryFormatter::GetString(std::int64_t mask) const {
    std::string text = "-";
    if (mask != 0) {
        for (const auto& category : _registrar->GetAll()) {
            // All bits of a category must be in the mask: a mask of 5 names the ids 1 and 4, but
            // not 2.
            if ((category.Id & ~mask) == 0) {
                text += category.Name + "-";
            }
        }
    }
    return text;
}

std::string LineFormatter::Format(const Entry& entry) const {
    constexpr std::string_view Endings[] = {"", "\r", "\n", "\r\n"};
    const auto time = entry.TimeStamp.time_since_epoch();
    // Taking away the whole days leaves the time of day, which is then cut to milliseconds.
    const std::chrono::hh_mm_ss ofDay(
        std::chrono::floor<std::chrono::milliseconds>(time - std::chrono::floor<std::chrono::days>(time)));
    const auto category = _categoryFormatter ? _categoryFormatter->GetString(entry.Category) + "|" : std::string();
    const auto error = entry.Exception ? " --> " + Describe(entry.Exception) : std::string();

    std::string line;
    // The 25 are the fixed parts: 13 for the time and its bar, 6 for the level, 3 for the thread,
    // 1 after the tag and 2 for the longest line end.
    line.reserve(entry.Tag.size() + category.size() + entry.Message.size() + error.size() + 25);
    AppendDigits(line, ofDay.hours().count(), 2, '0');
    line += ':';
    AppendDigits(line, ofDay.minutes().count(), 2, '0');
    line += ':';
    AppendDigits(line, ofDay.seconds().count(), 2, '0');
    line += ':';
    AppendDigits(line, ofDay.subseconds().count(), 3, '0');
    line += '|';
    line += LogLevels::Levels[static_cast<std::size_t>(entry.Level)];
    line += '|';
    AppendDigits(line, ThreadNumber(), 2, ' ');
    line += '|';
    line += entry.Tag;
    line += '|';
    line += category;
    line += entry.Message;
    line += error;
    line += Endings[static_cast<std::size_t>(_lineEnding)];
    return line;
}

}  // namespace Annalo
