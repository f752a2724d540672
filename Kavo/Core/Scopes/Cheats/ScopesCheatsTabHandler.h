#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Core/Scopes/ScopeTree.h"

namespace Kavo::Core {

// The scopes that live now, as a tree with their tags.
class ScopesCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    ScopesCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Ref<IScopeTree> tree)
        : BaseCheatsTabHandler(std::move(registry)), _tree(std::move(tree)) {}

    void Activate(SceneObject& content) override;
    void Deactivate() override;

private:
    std::string TabId() const override { return "Scopes"; }
    int TabPriority() const override { return 100; }
    void BuildContent() override;

    Ref<IScopeTree> _tree;
    std::vector<Subscription> _changes;
};

}  // namespace Kavo::Core
