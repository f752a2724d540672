/*
 * Declares the entry point that installs this feature through a container builder.
 */
#pragma once

namespace Kavo::Features::HourlyReward {

struct HourlyRewardInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::HourlyReward
