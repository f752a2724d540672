#pragma once

#include "Kavo/Core/Navigation/ITransitionHandler.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/Presentation/InputBlockOverlay.h"

namespace Kavo::Core {

// Covers the screen when the animation mediator is asked for a TransitionShowAnimation, and uncovers it for a
// TransitionHideAnimation. From a show until the end of its hide no tap gets through, and further shows are ignored.
// Runs as long as the app scope.
class TransitionScreenController final : public ControllerWithResultBase<> {
public:
    static constexpr auto InputBlockSource = "TransitionScreenController";

    TransitionScreenController(Ref<IAnimationMediator> animations, Ref<IInputBlockOverlay> inputBlock,
                               Ref<TransitionPlaceholder> placeholder, std::vector<Ref<ITransitionHandler>> handlers)
        : _animations(std::move(animations)),
          _inputBlock(std::move(inputBlock)),
          _placeholder(std::move(placeholder)),
          _handlers(std::move(handlers)) {}

private:
    void OnStart() override;
    void OnStop() override;

    Task<> ShowAsync(TransitionShowAnimation animation, CancellationToken token);
    Task<> HideAsync(TransitionHideAnimation animation, CancellationToken token);
    // Returns false if the transition had ended before.
    bool End(int transition);
    void Abandon(int transition);
    void TearDown();

    Ref<IAnimationMediator> _animations;
    Ref<IInputBlockOverlay> _inputBlock;
    Ref<TransitionPlaceholder> _placeholder;
    std::vector<Ref<ITransitionHandler>> _handlers;
    Ref<ITransitionHandler> _active;  // null while nothing is shown
    int _transition = 0;              // counts transitions: the late end of one must not end a newer one
};

}  // namespace Kavo::Core
