#pragma once

#include "Base/Reactive.h"
#include "Kavo/Features/Saga/Models/SagaSceneData.h"

namespace Kavo::Features::Saga {

// The islands, in the order of the map. When an island changes, a new object replaces it, so whoever holds the old one
// keeps it as it was.
using SagaScenes = std::vector<Ref<const SagaSceneData>>;

// The islands that there are. Main thread only.
class ISagaModel : public virtual IReactiveModel {
public:
    virtual void Init(SagaScenes scenes) = 0;
    // Takes over a new map. If an island comes without its items, the known ones stay.
    virtual void Update(SagaScenes scenes) = 0;
    virtual const SagaScenes& Scenes() const = 0;
    // Null for one that is not on the map. Throws before Init.
    virtual Ref<const SagaSceneData> GetSagaSceneData(std::string_view id) const = 0;
    int ScenesCount() const { return static_cast<int>(Scenes().size()); }
};

}  // namespace Kavo::Features::Saga
