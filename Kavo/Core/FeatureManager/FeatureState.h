#pragma once

#include "Kavo/Core/FeatureManager/FeatureDataType.h"
#include "Kavo/Core/FeatureManager/IFeatureState.h"

namespace Kavo::Core {

// The part of FeatureState that doesn't depend on its data.
class FeatureStateBase : public Object, public IFeatureState {
public:
    std::string FeatureKey() const override { return Key(); }
    std::string Serialize() const override { return _type.Write(AnyData().get()); }
    void Restore(const JsonValue& saved) override;

    Event<std::string>& OnSaveTriggered() override { return _saveTriggered; }
    Event<std::string, std::string>& OnAuxiliarySaveTriggered() override { return _auxiliarySaveTriggered; }
    Event<>& Changed() override { return _changed; }
    void RaiseChanged() override { _changed.RaiseReporting(); }
    void ResetEvent(const std::string& eventId) override;
    Subscription Isolate() override;
    void ChangeOwnData(const std::function<void()>& change) final;

    // Features call it after every change that they want to keep, with the event that it belongs to.
    void Save(const std::string& eventId = FeatureEventIds::Default);

protected:
    explicit FeatureStateBase(const FeatureDataType& type) : _type(type) {}

    const Ref<void>& AnyData() const { return IsTryingOut() ? _isolatedData : _data; }
    // Like AnyData(), but throws an InvalidOperationError if there is no data.
    const Ref<void>& AnyRunningData() const;
    void SetAnyData(Ref<void> data) { (IsTryingOut() ? _isolatedData : _data) = std::move(data); }

private:
    bool IsTryingOut() const { return _isIsolated && !_changesOwnData; }
    virtual void InitializeAny(Ref<void> data) = 0;

    const FeatureDataType& _type;
    Ref<void> _data;
    Ref<void> _isolatedData;
    bool _isIsolated = false;
    bool _changesOwnData = false;
    int _isolationId = 0;
    Event<std::string> _saveTriggered;
    Event<std::string, std::string> _auxiliarySaveTriggered;
    Event<> _changed;
};

// What one feature remembers of the player. It never touches the store itself:
//
//     class StoreFeatureState final : public FeatureState<StoreStateDto> {
//     public:
//         std::string Key() const override { return "store"; }
//     };
//
//     _state->Data()->LastPurchase = now;
//     _state->Save(eventId);
//
// There is no data before the feature manager has initialized it, nor afterwards when nothing was stored, unless
// Initialize is overridden.
template <class TData>
class FeatureState : public FeatureStateBase {
public:
    FeatureState() : FeatureStateBase(FeatureDataTypeOf<TData>) {}

    Ref<TData> Data() const { return std::static_pointer_cast<TData>(AnyData()); }
    // For developers' tools, which can be used before a game runs: throws an InvalidOperationError then.
    Ref<TData> RunningData() const { return std::static_pointer_cast<TData>(AnyRunningData()); }
    void SetData(Ref<TData> data) { SetAnyData(std::move(data)); }

protected:
    // Called with what was stored, or null; also with null when an event is reset.
    virtual void Initialize(Ref<TData> data) { SetData(std::move(data)); }

private:
    void InitializeAny(Ref<void> data) final { Initialize(std::static_pointer_cast<TData>(std::move(data))); }
};

}  // namespace Kavo::Core
