#pragma once

namespace Kavo::Features::Payments {

enum class PurchaseSimulationMode : std::int32_t { Real, Fail, Succeed };
BOOST_DESCRIBE_ENUM(PurchaseSimulationMode, Real, Fail, Succeed)

// Lets developers have the store answer in the player's place.
struct PurchaseSimulationSwitch {
    PurchaseSimulationMode Mode = PurchaseSimulationMode::Real;
};

}  // namespace Kavo::Features::Payments
