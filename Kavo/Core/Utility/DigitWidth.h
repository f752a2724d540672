#pragma once

namespace Kavo::Core {

// Gives all digits of a label's text the same width, so that countdowns don't shake. The width is a share of the text's
// size ("em") or in canvas units ("px").
std::string WithEvenDigits(std::string_view text, float width, std::string_view unit = "em");

}  // namespace Kavo::Core
