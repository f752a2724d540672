/*
 * Keeps the address as given and also parses it into Uri.
 */
#include "Libraries/Corbel.V6/Settings/ConnectionSettings.h"

#include "Libraries/Corbel.V6/Utils/CorbelAddress.h"

namespace Corbel::V6 {

// Uri reads the member because the parameter is already moved from. Address must therefore stay
// declared before Uri.
ConnectionSettings::ConnectionSettings(std::string address, std::string destination)
    : Address(std::move(address)), Uri(ConvertToUri(Address)), Destination(std::move(destination)) {}

}  // namespace Corbel::V6
