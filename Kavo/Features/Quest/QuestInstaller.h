/*
 * Adds the quest feature's classes to a container builder.
 */
#pragma once

namespace Kavo::Features::Quest {

struct QuestInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::Quest
