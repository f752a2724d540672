/*
 * Declares the installer that adds the daily reward to a container.
 */
#pragma once

namespace Kavo::Features::DailyReward {

struct DailyRewardInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::DailyReward
