/*
 * Maps each item to the partition of its one owner. RegisterSku() undoes the entry when its
 * subscription ends, while RegisterIn() adds it once the container is built.
 */
#include "Kavo/Features/SkuSystem/SkuRegistry.h"

namespace Kavo::Features::SkuSystem {

void SkuRegistry::Add(SkuId skuId, std::string partition) {
    if (!_partitions.emplace(skuId, std::move(partition)).second) {
        throw InvalidOperationError("SKU " + Enums::Name(skuId) + " has an owner already.");
    }
}

Subscription SkuRegistry::RegisterSku(SkuId skuId, std::string partition) {
    Add(skuId, std::move(partition));
    return Subscription([weak = Weak<SkuRegistry>(Self(this)), skuId] {
        if (auto self = weak.lock()) {
            // Erased before the event, so listeners who ask already find the item without an
            // owner.
            self->_partitions.erase(skuId);
            self->_unregistered.Raise(skuId);
        }
    });
}

const std::string& SkuRegistry::GetStatePrefix(SkuId skuId) const {
    const auto partition = _partitions.find(skuId);
    if (partition == _partitions.end()) {
        throw ArgumentError("skuId", Text::Format("SKU with id {0} not found in registry.", skuId));
    }
    // The reference is valid only while the item keeps its owner.
    return partition->second;
}

void SkuRegistry::RegisterIn(ContainerBuilder& builder, SkuId skuId, std::string partition) {
    builder.OnBuilt([skuId, partition = std::move(partition)](Resolver& scope) {
        scope.Resolve<SkuRegistry>()->Add(skuId, partition);
    });
}

}  // namespace Kavo::Features::SkuSystem
