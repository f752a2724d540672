#pragma once

#include "Kavo/Core/SkuSystem/SkuId.h"

namespace Kavo::Features::SkuSystem {

// Which feature owns an item: its balance lies in that feature's partition of the store. Tokens of live events have an
// owner only while their feature runs.
class SkuRegistry final : public Object {
public:
    // Until the subscription ends; then the player has none of it any more. Throws an InvalidOperationError for an item
    // that has an owner.
    [[nodiscard]] Subscription RegisterSku(SkuId skuId, std::string partition);
    bool IsRegistered(SkuId skuId) const { return _partitions.contains(skuId); }
    // Throws an ArgumentError for an item that nobody owns.
    const std::string& GetStatePrefix(SkuId skuId) const;
    Event<SkuId>& SkuUnregistered() { return _unregistered; }

    // For installers: the item has this owner as long as the scope that they build. It goes with the registry and tells
    // nobody: the counters still listen then, and would fall to 0.
    static void RegisterIn(ContainerBuilder& builder, SkuId skuId, std::string partition);

private:
    void Add(SkuId skuId, std::string partition);

    std::map<SkuId, std::string> _partitions;
    Event<SkuId> _unregistered;
};

}  // namespace Kavo::Features::SkuSystem
