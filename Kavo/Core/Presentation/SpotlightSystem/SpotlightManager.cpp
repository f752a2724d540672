#include "Kavo/Core/Presentation/SpotlightSystem/SpotlightManager.h"

#include "Engine/Scene/Layers.h"

namespace Kavo::Core {

void SpotlightManager::Show(const SpotlightOptions& options) {
    Activate(options);
    _view->Show(_options.OverlayAlpha);
}

Task<> SpotlightManager::ShowAsync(SpotlightOptions options, CancellationToken token) {
    Activate(std::move(options));
    auto activation = _activation;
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
    auto activation = _activation;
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
    Hide();
    _options = std::move(options);
    _isActive = true;
    _activation++;
    try {
        // Targets may be new, and not have their places yet.
        RebuildAllLayouts();
        for (const auto& target : _options.Targets) {
            Promote(target);
        }
        bool hasWorldTargets = false;
        for (const auto& target : _options.WorldTargets) {
            if (target) {
                _promoted.emplace_back(target->Owner()).MoveToLayer(Layers::Index("SpotlightWorldSpace"));
                hasWorldTargets = true;
            }
        }
        LimitInteraction();
        _cameras->SpotlightUI()->SetEnabled(_options.IsUiMovedToSpotlightLayer);
        _cameras->SpotlightWorldSpace()->SetEnabled(hasWorldTargets);
    } catch (...) {
        Hide();
        throw;
    }
}

void SpotlightManager::Promote(const Handle<Component>& target) {
    if (!target) {
        return;
    }
    auto& element = _promoted.emplace_back(target->Owner());
    element.RaiseCanvas();
    if (_options.IsUiMovedToSpotlightLayer) {
        element.MoveToLayer(Layers::Index("SpotlightUi"));
        if (_uiRoot->Root) {
            element.MoveBelow(*_uiRoot->Root);
        }
    }
}

void SpotlightManager::AddTarget(const Handle<Component>& target) {
    if (_isActive && target) {
        Promote(target);
        LimitInteraction();
    }
}

void SpotlightManager::RemoveTarget(const Handle<Component>& target) {
    if (!_isActive || !target) {
        return;
    }
    auto newest = std::find_if(_promoted.rbegin(), _promoted.rend(),
                               [&](const auto& element) { return element.HasRoot(target->Owner()); });
    if (newest != _promoted.rend()) {
        auto element = std::move(*newest);
        _promoted.erase(std::next(newest).base());
        element.Restore();
        LimitInteraction();
    }
}

// Anew whenever the targets change: what is lifted may have raycasters of its own.
void SpotlightManager::LimitInteraction() {
    if (!_options.IsInteractionLimitedToSpotlight) {
        return;
    }
    _inputBlock->UnblockInput(InputBlockSource);
    _view->SetRaycasterEnabled(false);
    Handle<CanvasRaycaster> spotlight;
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

bool SpotlightManager::IsPromoted(const SceneObject& object) const {
    for (const auto* above = &object; above; above = above->Parent()) {
        if (std::ranges::any_of(_promoted, [&](const auto& element) { return element.HasRoot(*above); })) {
            return true;
        }
    }
    return false;
}

void SpotlightManager::Hide() {
    if (!std::exchange(_isActive, false)) {
        return;
    }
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
    builder.Register<SpotlightManager>(Lifetime::Singleton).As<ISpotlightManager>();
    RegisterWidget<SpotlightSystemWidgetInstaller>(builder);
}

}  // namespace Kavo::Core
