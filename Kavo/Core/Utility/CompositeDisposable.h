#pragma once

namespace Kavo::Core {

// Subscriptions and services that end together. Unlike ControllerCompositeDisposable it can be filled again afterwards,
// as by a view that is bound to one thing after the other.
class CompositeDisposable final : public Object {
public:
    template <class T>
    void Add(T disposable) {
        _disposables.Add(std::move(disposable));
    }
    // Disposes all of them in the order of adding. An error stops nothing and is thrown at the end.
    void Dispose() override { std::exchange(_disposables, {}).Dispose(); }

private:
    ControllerCompositeDisposable _disposables;
};

}  // namespace Kavo::Core
