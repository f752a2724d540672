#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Kavo/Core/Utility/PoolableObject.h"
#include "Kavo/Features/SkuSystem/Views/SkuViewWorld.h"

namespace Kavo::Bingo::RewardedDaubs {

// Shows what a daub has brought, for a moment above its cell.
class DaubRewardView : public Component, public IPoolableObject {
public:
    float ZOffset() const { return _zOffset; }
    bool ShouldApplyCardScale() const { return _shouldApplyCardScale; }
    Task<> PlayAsync(const SkuItemDataModel& reward, CancellationToken token);

    void OnGetFromPool() override { Owner().SetActive(true); }
    void OnReleaseToPool() override { Owner().SetActive(false); }

private:
    Handle<Features::SkuSystem::SkuViewWorld> _skuView;
    float _zOffset = 2;  // in front of the plane where shadows fall
    bool _shouldApplyCardScale = true;

    BOOST_DESCRIBE_CLASS(DaubRewardView, (Component), (), (), (_skuView, _zOffset, _shouldApplyCardScale))
};

}  // namespace Kavo::Bingo::RewardedDaubs
