#pragma once

#include "Kavo/Core/Navigation/ITransitionHandler.h"
#include "Kavo/Core/UI/Transitions/TransitionView.h"
#include "Kavo/Core/UI/UIPlaceholder.h"

namespace Kavo::Core {

// Plays the view of a transition, Resources/Transitions/<type>. A missing one is reported, and covers nothing.
class ITransitionWipeAnimator {
public:
    virtual ~ITransitionWipeAnimator() = default;
    virtual Task<> ShowAsync(TransitionType type, bool showImmediately, CancellationToken token) = 0;
    // Hides the view that was shown last.
    virtual Task<> HideAsync(CancellationToken token) = 0;
    virtual void Reset() = 0;
};

// Makes each view at its first use and keeps it.
class TransitionWipeAnimator final : public Object, public ITransitionWipeAnimator {
public:
    explicit TransitionWipeAnimator(Ref<TransitionPlaceholder> placeholder) : _placeholder(std::move(placeholder)) {}

    Task<> ShowAsync(TransitionType type, bool showImmediately, CancellationToken token) override;
    Task<> HideAsync(CancellationToken token) override;
    void Reset() override;

private:
    Handle<TransitionView> ViewOf(TransitionType type);

    Ref<TransitionPlaceholder> _placeholder;
    std::map<TransitionType, Handle<TransitionView>> _views;
    Handle<TransitionView> _current;
};

// Handles all transitions that are nothing but a wipe.
class DefaultTransitionHandler final : public Object, public ITransitionHandler {
public:
    explicit DefaultTransitionHandler(Ref<ITransitionWipeAnimator> wipes) : _wipes(std::move(wipes)) {}

    bool CanHandle(const TransitionShowAnimation& animation) const override {
        return animation.TransitionType != TransitionType::RoomBingoPattern;
    }
    Task<> ShowAsync(TransitionShowAnimation animation, CancellationToken token) override {
        return _wipes->ShowAsync(animation.TransitionType, animation.ShowImmediately, std::move(token));
    }
    Task<> HideAsync(CancellationToken token) override { return _wipes->HideAsync(std::move(token)); }
    void Reset() override { _wipes->Reset(); }

private:
    Ref<ITransitionWipeAnimator> _wipes;
};

}  // namespace Kavo::Core
