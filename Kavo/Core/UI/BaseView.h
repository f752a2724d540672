#pragma once

#include "Kavo/Core/UI/Construct/BaseConstructAnimator.h"
#include "Kavo/Core/UI/IView.h"

namespace Kavo::Core {

// The base of the views of screens and popups. Its object is switched off when it is made, and switched on by
// ShowAsync, which ends when the view has built itself up. Cancelling a HideAsync leaves it switched on, and so does
// showing it meanwhile.
class BaseView : public Component, public virtual IBaseView {
public:
    Task<> ShowAsync(CancellationToken token = {}) override;
    Task<> HideAsync(CancellationToken token = {}) override;

    void OnCreated() override;

private:
    // On the view's own object; without one it appears at once.
    Handle<BaseConstructAnimator> _baseConstructAnimator;
    int _latestCall = 0;

    BOOST_DESCRIBE_CLASS(BaseView, (Component), (), (), (_baseConstructAnimator))
};

// Tells its subclasses whether the view is being shown or hidden.
class BaseAnimatedView : public BaseView {
public:
    Task<> ShowAsync(CancellationToken token = {}) override;
    Task<> HideAsync(CancellationToken token = {}) override;

protected:
    bool IsAnimationPlaying = false;

private:
    void Begin();
    Task<> EndAfterAsync(Task<> animation);

    int _playing = 0;

    BOOST_DESCRIBE_CLASS(BaseAnimatedView, (BaseView), (), (), ())
};

}  // namespace Kavo::Core
