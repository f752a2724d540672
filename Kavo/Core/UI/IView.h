#pragma once

namespace Kavo::Core {

// A component that shows something and may have a view controller. Views derive from it virtually, as a class may come
// to it on several ways.
class IView {
public:
    virtual ~IView() = default;
};

// A view that comes and goes; its content stays hidden until it is shown. The interfaces of popup views derive from it
// virtually.
class IBaseView : public virtual IView {
public:
    virtual Task<> ShowAsync(CancellationToken token = {}) = 0;
    virtual Task<> HideAsync(CancellationToken token = {}) = 0;
};

}  // namespace Kavo::Core
