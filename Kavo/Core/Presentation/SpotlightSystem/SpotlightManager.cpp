/*
 * Runs the one spotlight. Both ways of showing it go through Activate(), which hides the old one,
 * promotes the targets, limits the input and sets the cameras; Hide() undoes this, newest target
 * first. The asynchronous methods compare _activation before and after their fade, and leave a
 * newer spotlight alone. Adding or removing a target changes the same list and then renews the
 * input block. The widget controller must have handed over the view before anything is shown.
 */
#include "Kavo/Core/Presentation/SpotlightSystem/SpotlightManager.h"

#include "Engine/Scene/Layers.h"

namespace Kavo::Core {

void SpotlightManager::Show(const SpotlightOptions& options) {
    Activate(options);
    _view->Show(_options.OverlayAlpha);
}

Task<> SpotlightManager::ShowAsync(SpotlightOptions options, CancellationToken token) {
    Activate(std::move(options));
    // Taken after Activate() has raised the counter. If the number has changed when the fade ends,
    // the spotlight belongs to a later call, and cancelling this one must not hide it.
    auto activation = _activation;
    // The outcome is kept rather than thrown at once, so that the spotlight can be hidden before
    // Rethrow() passes a cancellation on.
    auto fade =
        co_await Settled(_view->FadeInAsync(_options.OverlayAlpha, _options.FadeInDuration, _options.FadeEase, token));
    if (token.IsCancelled() && activation == _activation) {
        Hide();
    }
    fade.Rethrow();
}

Task<> SpotlightManager::HideAsync(CancellationToken token) {
    if (!_isActive) {
        co_return;
    }
    // Takes the spotlight over from a fade that still runs. If a spotlight was shown as 1, a first
    // hide waits with 2 and a second with 3; when the first ends, 2 no longer matches, and the
    // second finishes the job.
    auto activation = ++_activation;
    auto fade = co_await Settled(
        _view ? _view->FadeOutAsync(_options.FadeOutDuration, _options.FadeEase, std::move(token)) : ReadyTask());
    if (activation == _activation) {
        Hide();
    }
    fade.Rethrow();
}

void SpotlightManager::Activate(SpotlightOptions options) {
    if (!_view) {
        throw InvalidOperationError("The spotlight has no view.");
    }
    // Old targets have to be back before new ones are lifted, or a target in both spotlights would
    // have its lifted state noted as its own.
    Hide();
    _options = std::move(options);
    // Set before anything that may throw: Hide() does nothing while this is false, and the catch
    // block relies on it to undo a half-made spotlight.
    _isActive = true;
    _activation++;
    try {
        // Targets may be new, and not have their places yet.
        RebuildAllLayouts();
        for (const auto* targets : {&_options.Targets, &_options.WorldTargets}) {
            for (const auto& target : *targets) {
                if (target) {
                    Promote(target->Owner(), targets == &_options.WorldTargets);
                }
            }
        }
        LimitInteraction();
        _cameras->SpotlightUI()->SetEnabled(_options.IsUiMovedToSpotlightLayer);
        // Asks what was promoted, not what was requested: a list with nothing but empty handles
        // leaves this camera off.
        _cameras->SpotlightWorldSpace()->SetEnabled(std::ranges::any_of(_promoted, &PromotedElement::IsInWorld));
    } catch (...) {
        Hide();
        throw;
    }
}

void SpotlightManager::Promote(SceneObject& target, bool isInWorld) {
    auto& element = _promoted.emplace_back(target, isInWorld);
    if (isInWorld) {
        // Another camera only sees a part of a canvas if that part has a canvas of its own.
        if (const auto canvas = CanvasOf(target); canvas && &canvas->Owner() != &target) {
            element.RaiseCanvas();
        }
        element.MoveToLayer(Layers::Index("SpotlightWorldSpace"));
        return;
    }
    // Needed with or without the spotlight layer, since the sorting order is what puts the target
    // above the overlay.
    element.RaiseCanvas();
    if (_options.IsUiMovedToSpotlightLayer) {
        element.MoveToLayer(Layers::Index("SpotlightUi"));
        if (_uiRoot->Root) {
            element.MoveBelow(*_uiRoot->Root);
        }
    }
}

void SpotlightManager::AddTarget(const Handle<Component>& target) {
    // The options of the running spotlight still hold, so a late target is lifted in the same way
    // as the first ones.
    if (_isActive && target) {
        Promote(target->Owner(), false);
        LimitInteraction();
    }
}

void SpotlightManager::RemoveTarget(const Handle<Component>& target) {
    if (!_isActive || !target) {
        return;
    }
    Handle root(&target->Owner());
    if (std::ranges::find(_promoted, root, &PromotedElement::Root) == _promoted.end()) {
        return;
    }
    // Newer targets may remember a place beside this one or below it: they go back first, and are lifted anew.
    std::vector<PromotedElement> returned;
    // Ends for certain, because the target was found above. With own, a and b lifted, removing a
    // takes back b and then a; a is dropped, b is lifted again, and own was not touched.
    do {
        returned.push_back(std::move(_promoted.back()));
        _promoted.pop_back();
        returned.back().Restore();
    } while (returned.back().Root() != root);
    returned.pop_back();
    // The newest is at the front of this list, so going from the back lifts the older ones first
    // and keeps their order. One that was destroyed meanwhile has an empty root and is left out.
    for (; !returned.empty(); returned.pop_back()) {
        if (const auto& newer = returned.back(); newer.Root()) {
            Promote(*newer.Root(), newer.IsInWorld());
        }
    }
    LimitInteraction();
}

// Called whenever the targets change, because they may have raycasters of their own.
void SpotlightManager::LimitInteraction() {
    if (!_options.IsInteractionLimitedToSpotlight) {
        return;
    }
    _inputBlock->UnblockInput(InputBlockSource);
    // The block below now keeps taps from what is not lit, so the overlay need not catch them.
    // Hide() switches its raycaster on again for the next spotlight.
    _view->SetRaycasterEnabled(false);
    Handle<CanvasRaycaster> spotlight;
    // Targets may have been moved under this root, so the raycaster above it is spared by the
    // block.
    if (_uiRoot->Root) {
        spotlight = _uiRoot->Root->FindInParents<CanvasRaycaster>(true);
    }
    _inputBlock->BlockInput(InputBlockSource,
                            {.ShouldBlockCanvasRaycaster =
                                 [&](const CanvasRaycaster& raycaster) {
                                     return spotlight != Handle(&raycaster) && !IsPromoted(raycaster.Owner());
                                 },
                             .ShouldBlockWorldRaycaster =
                                 [](const WorldRaycaster& raycaster) {
                                     return (raycaster.Layers & Layers::Bit("SpotlightWorldSpace")) == 0;
                                 }});
}

// Looks at the object and all its parents, because a raycaster somewhere inside a target belongs
// to the target.
bool SpotlightManager::IsPromoted(const SceneObject& object) const {
    for (const auto* above = &object; above; above = above->Parent()) {
        if (std::ranges::find(_promoted, Handle(above), &PromotedElement::Root) != _promoted.end()) {
            return true;
        }
    }
    return false;
}

void SpotlightManager::Hide() {
    // Cleared first, so that a second call, for instance from Dispose(), returns at once.
    if (!std::exchange(_isActive, false)) {
        return;
    }
    // Newest first, as a later target may have been lifted out of an earlier one, like an icon out
    // of its button.
    for (auto promoted = std::exchange(_promoted, {}); !promoted.empty(); promoted.pop_back()) {
        promoted.back().Restore();
    }
    _inputBlock->UnblockInput(InputBlockSource);
    if (_view) {
        _view->SetRaycasterEnabled(true);
        _view->Hide();
    }
    for (const auto& camera : {_cameras->SpotlightUI(), _cameras->SpotlightWorldSpace()}) {
        if (camera) {
            camera->SetEnabled(false);
        }
    }
}

namespace {

// Brings the widget's view to the manager when the widget is initialized. Until then showing a
// spotlight throws.
class SpotlightOverlayWidgetController final : public Object, public IInitializable {
public:
    SpotlightOverlayWidgetController(Ref<SpotlightManager> spotlight, Ref<SpotlightOverlayView> view)
        : _spotlight(std::move(spotlight)), _view(std::move(view)) {}
    void Initialize() override { _spotlight->SetView(_view.get()); }

private:
    Ref<SpotlightManager> _spotlight;
    Ref<SpotlightOverlayView> _view;
};

class SpotlightSystemWidgetInstaller final : public WidgetInstaller {
public:
    std::string GetWidgetId() const override { return WidgetIds::SpotlightRoot; }

private:
    void Build(ContainerBuilder& builder) const override {
        builder.Register<SpotlightOverlayWidgetController>(Lifetime::Singleton).As<IInitializable>();
    }
};

}  // namespace

void SpotlightSystemInstaller::Install(ContainerBuilder& builder) {
    // There must be one manager for all users: two would lift the same objects without knowing of
    // each other's notes.
    builder.Register<SpotlightManager>(Lifetime::Singleton).As<ISpotlightManager>();
    RegisterWidget<SpotlightSystemWidgetInstaller>(builder);
}

}  // namespace Kavo::Core
