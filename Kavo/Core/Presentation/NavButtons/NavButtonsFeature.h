#pragma once

#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Core/FeatureManager/FeatureState.h"

// Which buttons of running features stand beside the lobby, where, and in which order: the server decides.
namespace Kavo::Core {

// The server's configuration uses these names.
enum class NavButtonId : std::int32_t { puzzles, momentum, offer };
BOOST_DESCRIBE_ENUM(NavButtonId, puzzles, momentum, offer)

enum class NavButtonsPanelLocation : std::int32_t { left, right };
BOOST_DESCRIBE_ENUM(NavButtonsPanelLocation, left, right)

struct NavButtonsPanelConfig {
    std::vector<std::string> Buttons;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&NavButtonsPanelConfig::Buttons, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(NavButtonsPanelConfig, (), (Buttons))

struct NavButtonsRunConfig {
    std::map<std::string, NavButtonsPanelConfig> Panels;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&NavButtonsRunConfig::Panels, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(NavButtonsRunConfig, (), (Panels))

class NavButtonsFeatureConfiguration final : public FeatureConfiguration<NavButtonsRunConfig> {
public:
    std::string Key() const override { return "nav_buttons"; }
    // The panel's buttons in their order. Those that this version doesn't know are left out; empty without a
    // configuration.
    std::vector<NavButtonId> ButtonsOf(NavButtonsPanelLocation location) const;
};

struct NavButtonsRunState {};
BOOST_DESCRIBE_STRUCT(NavButtonsRunState, (), ())

class NavButtonsFeatureState final : public FeatureState<NavButtonsRunState> {
public:
    std::string Key() const override { return "nav_buttons"; }
};

}  // namespace Kavo::Core
