/*
 * Releases free boosters from the chest. Boosters whose SKU has a registered button are collected
 * first, and if there are none the chest isn't even revealed. The flights are then launched with a
 * pause between them and awaited together, and the chest closes after the last one.
 */
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceFreeBoosterReleaseAnimator.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Bingo::RoundLastChance {

Task<> LastChanceFreeBoosterReleaseAnimator::PlayAsync(Room::LastChanceFreeBoostersReleaseAnimation animation,
                                                       CancellationToken token) {
    auto flight = animation.FlightHandle;
    // Works as a scope guard, so the early return and exceptions dispose the handle too.
    Subscription flightEnd([flight] { flight->Dispose(); });
    std::vector<Release> releases;
    for (const auto& booster : animation.Boosters.Skus) {
        if (auto button = _buttons->TryGetView(SkuExtensions::GetSkuId(booster))) {
            releases.push_back({booster, button});
        }
    }
    if (releases.empty()) {
        co_return;
    }
    _reveal(token);
    std::vector<Task<>> flights;
    for (const auto& release : releases) {
        // The first release doesn't wait: three boosters add 2 * 0.2 = 0.4 seconds of delay in
        // all.
        if (!flights.empty()) {
            co_await Delay(DelayBetweenReleasesSeconds, token);
        }
        co_await _chest->PlayRewardEnteringAnimationAsync(token);
        token.ThrowIfCancelled();
        flights.push_back(FlyAsync(release, flight, token));
    }
    co_await WhenAll(std::move(flights));
    // Ends the handle as soon as the flights are over, not after the chest has closed.
    flightEnd.Reset();
    token.ThrowIfCancelled();
    co_await _chest->CloseAfterReleaseAsync(token);
}

Task<> LastChanceFreeBoosterReleaseAnimator::FlyAsync(Release release, Ref<Room::IFreeBoosterFlightHandle> flight,
                                                      CancellationToken token) const {
    const auto skuId = SkuExtensions::GetSkuId(release.Booster);
    // Confirms the arrival before looking at the button, which may have gone during the flight.
    auto onArrived = [flight, skuId, button = release.Button] {
        flight->ConfirmOne(skuId);
        if (button) {
            button->PlayItemReceivedReactAnimation();
        }
    };
    co_await Room::RewardFlightAnimator::PlayChestReleaseAsync(skuId, SkuExtensions::GetAmount(release.Booster),
                                                               _chest->RewardsOrigin(), release.Button->SkuAnchor(),
                                                               onArrived, {*_presets, *_prefabs, *_cameras}, token);
    token.ThrowIfCancelled();
    if (release.Button) {
        release.Button->PlayAllItemsCompletedAnimation();
    }
}

}  // namespace Kavo::Bingo::RoundLastChance
