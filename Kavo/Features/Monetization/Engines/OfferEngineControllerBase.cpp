/*
 * Gives the views below a node their controllers for one entry, and disposes of them when the node
 * is bound again or the engine goes away.
 */
#include "Kavo/Features/Monetization/Engines/OfferEngineControllerBase.h"

namespace Kavo::Features::Monetization {

void OfferEntryNodes::Bind(const Handle<SceneObject>& node, int entryId) {
    auto& controllers = _controllers[&*node];
    for (const auto& controller : std::exchange(controllers, {})) {
        controller->Dispose();
    }
    // Set before any controller is created, so that they find the new entry and not the previous
    // one.
    node->Get<OfferEntryView>()->EntryId = entryId;
    for (const auto& view : node->AllInChildren<IView>(true)) {
        const auto& shown = *view;
        // Looked up by the view's runtime type. Views without a registered controller are skipped.
        if (auto controller = _scope->TryResolve<IViewController>(typeid(shown).name())) {
            controllers.push_back(controller);
            // The view has to be there before Initialize, which may already use it.
            controller->SetView(view);
            if (auto* initializable = dynamic_cast<IInitializable*>(controller.get())) {
                initializable->Initialize();
            }
        }
    }
}

void OfferEntryNodes::Dispose() {
    for (const auto& [node, controllers] : std::exchange(_controllers, {})) {
        for (const auto& controller : controllers) {
            controller->Dispose();
        }
    }
}

}  // namespace Kavo::Features::Monetization
