/*
 * Reads the client's version and its language, as a lowercase code, from the engine's device at
 * each call.
 */
#include "Kavo/Core/UserService/ClientInfoProvider.h"

#include "Engine/Host/Device.h"
#include "Kavo/Core/Utility/LanguageCode.h"

namespace Kavo::Core {

std::string ClientInfoProvider::ClientVersion() const {
    return Device().Version();
}

std::string ClientInfoProvider::ClientLanguage() const {
    return Text::Lower(LanguageCodeOf(Device().Language()));
}

}  // namespace Kavo::Core
