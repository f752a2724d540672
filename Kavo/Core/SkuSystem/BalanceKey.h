#pragma once

namespace Kavo::Core {

// Ends the name under which an item's balance is stored, in its owner's partition. The back end knows it, too.
inline constexpr auto BalanceKeySuffix = "_balance";

}  // namespace Kavo::Core
