#pragma once

#include "Base/Event.h"

namespace Base {

template <class T>
class IReadonlyReactiveProperty {
public:
    virtual ~IReadonlyReactiveProperty() = default;
    virtual T Value() const = 0;
    virtual Event<T>& Changed() = 0;
};

// A value that views follow. Setting it always raises Changed, for an equal value too.
template <class T>
class ReactiveProperty : public IReadonlyReactiveProperty<T> {
public:
    explicit ReactiveProperty(T value = T()) : _value(std::move(value)) {}

    T Value() const override { return _value; }
    void SetValue(T value) {
        _value = value;
        _changed.Raise(value);
    }
    Event<T>& Changed() override { return _changed; }

private:
    T _value;
    Event<T> _changed;
};

// The event of a model. If the model is already initialized, a new subscriber is called at once.
class ModelEvent {
public:
    template <class TObject, class TFunction>
        requires std::invocable<TFunction&, TObject*>
    [[nodiscard]] Subscription Subscribe(TObject* object, TFunction function) {
        auto subscription = _raised.Subscribe(object, function);
        if (_isInitialized) {
            std::invoke(function, object);
        }
        return subscription;
    }
    // For main and tests: lives as long as its subscription.
    template <class TFunction>
        requires std::invocable<TFunction&>
    [[nodiscard]] Subscription Subscribe(TFunction function) {
        auto subscription = _raised.Subscribe(function);
        if (_isInitialized) {
            function();
        }
        return subscription;
    }

private:
    friend class ReactiveModel;
    Event<> _raised;
    bool _isInitialized = false;
};

class IReactiveModel {
public:
    virtual ~IReactiveModel() = default;
    virtual bool IsInitialized() const = 0;
    virtual ModelEvent& Changed() = 0;
};

// The base of models whose data arrives later.
class ReactiveModel : public Object, public virtual IReactiveModel {
public:
    bool IsInitialized() const override { return _changed._isInitialized; }
    ModelEvent& Changed() override { return _changed; }

protected:
    // Call this when the data has arrived, before the first ModelChanged(), and with false when the data is gone again.
    void SetInitialized(bool isInitialized = true) { _changed._isInitialized = isInitialized; }
    void ModelChanged() { _changed._raised.Raise(); }

private:
    ModelEvent _changed;
};

}  // namespace Base
