/*
 * Fills one lobby button from the interfaces that a feature implements: its icon assets, its
 * progress, the id of its timer and the action for a click. The controller keeps references to
 * these providers and no progress of its own. When the progress changes, it hands the provider to
 * the view, which reads the type and the numbers from it. Whatever the constructor asks for has to
 * be resolvable in the scope where the controller is created.
 */
#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/TimerService/ITimerService.h"
#include "Kavo/Features/NavButtons/NavButtonView.h"
#include "Kavo/Features/SkuSystem/Widgets/FlyingSkuTargetWidgetsRegistry.h"

namespace Kavo::Features::NavButtons {

struct NavButtonAssetsDefinition {
    Ref<const Picture> Icon;
};
BOOST_DESCRIBE_STRUCT(NavButtonAssetsDefinition, (), (Icon))

class INavButtonAssetsProvider {
public:
    virtual ~INavButtonAssetsProvider() = default;
    virtual Task<Ref<const NavButtonAssetsDefinition>> GetLobbyWidgetDefinitionAsync(CancellationToken token) = 0;
};

// The template of the usual button, for NavButtonHostController.
inline constexpr auto WidgetTemplate = "Art/widgets/kavo-ui-lobby-widgets/kavo-ui-lobby-widget-meta";

// The SKU that flies to the button when it is won; Unknown if none does.
struct NavButtonFlyingTarget {
    Core::SkuId SkuId = Core::SkuId::Unknown;
};

// Fills the button of a feature with what that feature registers in its scope.
class NavButtonController final : public ViewController<NavButtonView>, public IInitializable {
public:
    // Copies the SKU and the id out of `target` and `id`, so neither may be null. A feature to
    // which nothing flies still registers a NavButtonFlyingTarget, whose default is Unknown.
    NavButtonController(Ref<INavButtonAssetsProvider> assets, Ref<INavButtonProgressProvider> progress,
                        Ref<INavButtonTimerProvider> timer, Ref<ITimerService> timers, Ref<INavButtonClickAction> click,
                        Ref<SkuSystem::FlyingSkuTargetWidgetsRegistry> targets, Ref<const NavButtonFlyingTarget> target,
                        Ref<const NavButtonId> id, Ref<IUiAnalyticsTracker> analytics)
        : _assets(std::move(assets)),
          _progress(std::move(progress)),
          _timer(std::move(timer)),
          _timers(std::move(timers)),
          _click(std::move(click)),
          _targets(std::move(targets)),
          _flyingTarget(target->SkuId),
          _id(*id),
          _analytics(std::move(analytics)) {}

    void Initialize() override;
    void Dispose() override;

private:
    Task<> SetContentIconAsync(CancellationToken token);
    // Only updates the part that fits the provider's current type. Which part is visible is up to
    // the view's SetProgressType.
    void OnProgressChanged() { View()->UpdateProgress(*_progress); }
    void RefreshTimer();
    void OnTimerValueUpdated(std::int64_t seconds);
    void OnClicked();

    Ref<INavButtonAssetsProvider> _assets;
    Ref<INavButtonProgressProvider> _progress;
    Ref<INavButtonTimerProvider> _timer;
    Ref<ITimerService> _timers;
    Ref<INavButtonClickAction> _click;
    Ref<SkuSystem::FlyingSkuTargetWidgetsRegistry> _targets;
    Core::SkuId _flyingTarget;
    NavButtonId _id;
    Ref<IUiAnalyticsTracker> _analytics;
    CancellationSource _lifetime;
    Ref<Timer> _boundTimer;
    Subscription _timerTicked;
};

}  // namespace Kavo::Features::NavButtons
