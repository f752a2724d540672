/*
 * Plays wipes with views that are loaded at their first use and kept by type. A show makes its
 * view the current one, and the next hide acts on that view.
 */
#include "Kavo/Core/Navigation/TransitionWipeAnimator.h"

#include "Engine/Assets/Template.h"

namespace Kavo::Core {

Task<> TransitionWipeAnimator::ShowAsync(TransitionType type, bool showImmediately, CancellationToken token) {
    // Replaced even if the view is missing, so that the following hide does nothing instead of
    // hiding an earlier view.
    _current = ViewOf(type);
    if (!_current) {
        return ReadyTask();
    }
    if (!showImmediately) {
        return _current->ShowAsync(std::move(token));
    }
    _current->ShowImmediate();
    return ReadyTask();
}

Task<> TransitionWipeAnimator::HideAsync(CancellationToken token) {
    return _current ? _current->HideAsync(std::move(token)) : ReadyTask();
}

void TransitionWipeAnimator::Reset() {
    _current = nullptr;
    _views.clear();
}

Handle<TransitionView> TransitionWipeAnimator::ViewOf(TransitionType type) {
    // A failed load leaves an empty entry, so the next show of this type tries again, and reports
    // again if it fails.
    auto& view = _views[type];
    if (!view) {
        auto key = "Transitions/" + Enums::Name(type);
        try {
            view = Instantiate(Resources::Load<Template<TransitionView>>(key), &_placeholder->Owner());
        } catch (const AssetError&) {
            ErrorHandler::Report(Errors::Navigation::RoundDataLoadFailedError, "Transition view failed to load: " + key,
                                 std::current_exception());
        }
    }
    return view;
}

}  // namespace Kavo::Core
