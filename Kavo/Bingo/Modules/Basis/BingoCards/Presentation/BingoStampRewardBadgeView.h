/*
 * Declares the badge with the reward of a bingo. A caller sets the reward first, then shows the
 * badge and at last fades it out.
 */
#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/UI/CanvasGroup.h"
#include "Kavo/Features/SkuSystem/Views/SkuViewWorld.h"

namespace Kavo::Bingo::BingoCards {

// Shows what a bingo paid, beside its stamp.
class BingoStampRewardBadgeView : public Component {
public:
    // Public and described below, so it can be set per badge.
    float FadeOutDurationSeconds = 0.2f;

    // Passes the reward on with an empty second text.
    void SetSku(const SkuItemDataModel& sku) { _skuView->SetSku(sku, ""); }
    Task<> ShowAsync(CancellationToken token);
    Task<> FadeOutAsync(CancellationToken token);
    void OnCreated() override;

private:
    Handle<Features::SkuSystem::SkuViewWorld> _skuView;
    Handle<ClipPlayer> _clips;
    Handle<CanvasGroup> _group;

    BOOST_DESCRIBE_CLASS(BingoStampRewardBadgeView, (Component), (FadeOutDurationSeconds), (),
                         (_skuView, _clips, _group))
};

}  // namespace Kavo::Bingo::BingoCards
