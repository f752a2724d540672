#pragma once

#include <vector>

#include "Base/Subscription.h"

namespace Veltrano::Controllers {

using namespace Base;

// What a controller disposes when it is disposed itself, in the order of adding. Anything added after that is disposed
// at once.
class ControllerCompositeDisposable {
public:
    void Add(Subscription disposable);
    template <class T>
        requires requires(T& object) { object.Dispose(); }
    void Add(Ref<T> disposable) {
        if (disposable) {
            Add(Subscription([disposable = std::move(disposable)] { disposable->Dispose(); }));
        }
    }
    // Disposes everything, once. An error doesn't keep the rest from being disposed, and is thrown at the end.
    void Dispose();

private:
    std::vector<Subscription> _disposables;
    bool _isDisposed = false;
};

}  // namespace Veltrano::Controllers
