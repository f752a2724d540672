/*
 * Wraps each run of digits in one mspace tag, which opens and closes where digits and other
 * characters meet.
 */
#include "Kavo/Core/Utility/DigitWidth.h"

namespace Kavo::Core {

// With a width of 0.6, "1:05" becomes "<mspace=0.6em>1</mspace>:<mspace=0.6em>05</mspace>".
std::string WithEvenDigits(std::string_view text, float width, std::string_view unit) {
    const auto begin = Text::Format("<mspace={0}{1}>", Text::AtMost(width, 2), unit);
    std::string result;
    bool isInDigits = false;
    for (char character : text) {
        const bool isDigit = character >= '0' && character <= '9';
        if (isDigit != isInDigits) {
            result += isDigit ? begin : "</mspace>";
            isInDigits = isDigit;
        }
        result += character;
    }
    // A text that ends in a digit still has its tag open.
    return isInDigits ? result + "</mspace>" : result;
}

}  // namespace Kavo::Core
