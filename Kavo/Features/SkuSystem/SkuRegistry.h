#pragma once

#include "Kavo/Core/SkuSystem/SkuId.h"

namespace Kavo::Features::SkuSystem {

// Knows which feature owns an item: the item's balance lies in that feature's partition of the store. Tokens of live
// events have an owner only while their feature runs.
class SkuRegistry final : public Object {
public:
    // The item has this owner until the subscription ends; from then on its balance counts as 0. Throws an
    // InvalidOperationError for an item that has an owner already.
    [[nodiscard]] Subscription RegisterSku(SkuId skuId, std::string partition);
    bool IsRegistered(SkuId skuId) const { return _partitions.contains(skuId); }
    // Throws an ArgumentError for an item without an owner.
    const std::string& GetStatePrefix(SkuId skuId) const;
    Event<SkuId>& SkuUnregistered() { return _unregistered; }

    // For installers: the item has this owner as long as the scope that they build. SkuUnregistered isn't raised at its
    // end, because the counters, which still listen then, would fall to 0.
    static void RegisterIn(ContainerBuilder& builder, SkuId skuId, std::string partition);

private:
    void Add(SkuId skuId, std::string partition);

    std::map<SkuId, std::string> _partitions;
    Event<SkuId> _unregistered;
};

}  // namespace Kavo::Features::SkuSystem
