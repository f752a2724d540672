#pragma once

#include "Kavo/Core/FeatureManager/IFeatureState.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"

namespace Kavo::Core {

// Which run of each event a feature's state is about. Stored beside the state, to go to other devices with it. The
// configuration can't tell: it forgets an event that is over, and on a new device there is none yet.
class FeatureRuns final : public Object {
public:
    using RunId = std::optional<std::string>;

    explicit FeatureRuns(Ref<IKeyValueStorage> storage) : _storage(std::move(storage)) {}

    RunId Find(const IFeatureState& state, const std::string& eventId) const;
    // Empty for an event without runs.
    void Set(const IFeatureState& state, const std::string& eventId, const RunId& runId);

private:
    const Ref<IKeyValueStorage> _storage;
};

}  // namespace Kavo::Core
