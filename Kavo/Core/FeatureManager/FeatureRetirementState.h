#pragma once

#include "Kavo/Core/FeatureManager/FeatureState.h"

namespace Kavo::Core {

// Which events of a feature are finished for this player.
class IFeatureRetirement {
public:
    virtual ~IFeatureRetirement() = default;
    virtual std::string Key() const = 0;
    virtual Event<>& Changed() = 0;
    virtual bool IsRetired(const std::string& eventId) const = 0;
    virtual void AddRetired(const std::string& eventId) = 0;
    virtual void ClearRetired() = 0;
};

// What is stored; features that remember more derive their data from it.
struct FeatureRetirementDto {
    std::vector<std::string> RetiredEventIds;

    static constexpr auto JsonRules =
        Json::Stored(Json::Member(&FeatureRetirementDto::RetiredEventIds, Json::Name("retired_event_ids")));
};
BOOST_DESCRIBE_STRUCT(FeatureRetirementDto, (), (RetiredEventIds))

// A feature state that also remembers which events are finished. A new run of an event brings it back.
template <std::derived_from<FeatureRetirementDto> TData = FeatureRetirementDto>
class FeatureRetirementState : public FeatureState<TData>, public IFeatureRetirement {
public:
    Event<>& Changed() override { return FeatureStateBase::Changed(); }

    bool IsRetired(const std::string& eventId) const override {
        const auto data = this->Data();
        return data && std::ranges::find(data->RetiredEventIds, eventId) != data->RetiredEventIds.end();
    }
    void AddRetired(const std::string& eventId) override {
        if (!IsRetired(eventId)) {
            this->Data()->RetiredEventIds.push_back(eventId);
            this->Save(eventId);
            this->RaiseChanged();
        }
    }
    void ClearRetired() override {
        if (!std::exchange(this->RunningData()->RetiredEventIds, {}).empty()) {
            this->Save();
            this->RaiseChanged();
        }
    }
    void ResetEvent(const std::string& eventId) override {
        if (TryRemoveEventData(eventId)) {
            this->Save(eventId);
            this->RaiseChanged();
        }
    }

protected:
    void Initialize(Ref<TData> data) override { this->SetData(data ? std::move(data) : std::make_shared<TData>()); }
    // Returns whether there was anything to remove. Subclasses drop what they know of the event, too.
    virtual bool TryRemoveEventData(const std::string& eventId) {
        return this->Data() && std::erase(this->Data()->RetiredEventIds, eventId) > 0;
    }
};

// Lets the scope that shows one event of a feature finish that event.
class IFeatureEntryRetirementHandle {
public:
    virtual ~IFeatureEntryRetirementHandle() = default;
    virtual void MarkRetired() = 0;
};

class FeatureEntryRetirementHandle final : public Object, public IFeatureEntryRetirementHandle {
public:
    FeatureEntryRetirementHandle(Ref<IFeatureRetirement> retirement, std::string eventId)
        : _retirement(std::move(retirement)), _eventId(std::move(eventId)) {}

    void MarkRetired() override { _retirement->AddRetired(_eventId); }

private:
    Ref<IFeatureRetirement> _retirement;
    std::string _eventId;
};

}  // namespace Kavo::Core
