#pragma once

#include "Kavo/Core/FeatureManager/FeatureEligibilityTracker.h"
#include "Kavo/Core/Presentation/NavButtons/NavButtonsService.h"

// What a feature tells of its nav button. Each feature registers its own providers in its scope. Without them, a button
// shows neither progress nor a timer.
namespace Kavo::Core {

// Click actions publish this on the app's event bus if others need to know of the click.
struct NavButtonClickedEvent {
    NavButtonId Id = NavButtonId::puzzles;
};

class INavButtonClickAction {
public:
    virtual ~INavButtonClickAction() = default;
    virtual void Execute(CancellationToken token) = 0;
};

enum class NavButtonProgressType : std::int32_t { ProgressBar, RedDotNotification, None };
BOOST_DESCRIBE_ENUM(NavButtonProgressType, ProgressBar, RedDotNotification, None)

class INavButtonProgressProvider {
public:
    virtual ~INavButtonProgressProvider() = default;
    virtual NavButtonProgressType ProgressType() const = 0;
    virtual float Progress() const = 0;
    virtual float Capacity() const = 0;
    virtual Event<>& ProgressChanged() = 0;
};

class INavButtonTimerProvider {
public:
    virtual ~INavButtonTimerProvider() = default;
    // The id of a timer of the timer service; empty for no timer.
    virtual std::string TimerId() const = 0;
    virtual Event<>& Changed() = 0;
};

class NavButtonNoProgressProvider final : public Object, public INavButtonProgressProvider {
public:
    NavButtonProgressType ProgressType() const override { return NavButtonProgressType::None; }
    float Progress() const override { return 0; }
    float Capacity() const override { return 0; }
    Event<>& ProgressChanged() override { return _never; }

private:
    Event<> _never;
};

class NavButtonNoTimerProvider final : public Object, public INavButtonTimerProvider {
public:
    std::string TimerId() const override { return {}; }
    Event<>& Changed() override { return _never; }

private:
    Event<> _never;
};

// The base of features that show their button while they may run, with the time that is left.
class EligibilityNavButtonAvailabilityProvider : public Object,
                                                 public INavButtonAvailabilityProvider,
                                                 public INavButtonTimerProvider,
                                                 public IInitializable {
public:
    explicit EligibilityNavButtonAvailabilityProvider(Ref<FeatureEligibilityTracker> tracker)
        : _tracker(std::move(tracker)) {}

    IReadonlyReactiveProperty<bool>& IsAvailable() override { return _isAvailable; }
    Event<>& Changed() override { return _changed; }
    void Initialize() override;
    void Dispose() override { _trackerChanged.Reset(); }

protected:
    virtual bool CanShow() const { return _tracker->CanRun(); }

private:
    void Refresh();

    Ref<FeatureEligibilityTracker> _tracker;
    ReactiveProperty<bool> _isAvailable;
    Event<> _changed;
    Subscription _trackerChanged;
};

}  // namespace Kavo::Core
