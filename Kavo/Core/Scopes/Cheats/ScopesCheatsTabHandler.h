#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Core/Scopes/Cheats/ScopeCheatsRegistry.h"
#include "Kavo/Core/Scopes/ScopeTree.h"

namespace Kavo::Core {

// The scopes that live now, as a tree with their tags, and what each of them offers to developers.
class ScopesCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    ScopesCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Ref<IScopeTree> tree, Ref<ScopeCheatsRegistry> cheats)
        : BaseCheatsTabHandler(std::move(registry)), _tree(std::move(tree)), _cheats(std::move(cheats)) {}

    void Activate(SceneObject& content) override;
    void Deactivate() override;

private:
    std::string TabId() const override { return "Scopes"; }
    int TabPriority() const override { return 100; }
    void BuildContent() override;
    void ShowCheats(const ScopeCheatsHandler& cheats);

    Ref<IScopeTree> _tree;
    Ref<ScopeCheatsRegistry> _cheats;
    std::string _selectedSubTabId;
    std::vector<Subscription> _changes;
    bool _hasChanged = false;
};

}  // namespace Kavo::Core
