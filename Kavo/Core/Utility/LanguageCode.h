#pragma once

namespace Kavo::Core {

// How the back end knows the device's language: "DE" for what Device().Language() calls "German". "EN" for others.
std::string LanguageCodeOf(std::string_view language);

}  // namespace Kavo::Core
