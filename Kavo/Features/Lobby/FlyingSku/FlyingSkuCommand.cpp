/*
 * Flies rewards as icons to the views that count them and confirms their pending amounts on the
 * way. The batch command sorts the rewards, scatters their starting points and hands them one by
 * one to the single-flight command, either waiting for each or starting them at intervals. The
 * single flight splits an amount into icons and confirms each share as it lands. Both levels hold
 * a guard whose destructor confirms what is left, so a return, an exception or a cancellation
 * can't skip it.
 */
#include "Kavo/Features/Lobby/FlyingSku/FlyingSkuCommand.h"

#include <numbers>

#include "Engine/Scene/Layers.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/UI/AnimationSkip/MakeSkippable.h"
#include "Kavo/Features/Lobby/FlyingSku/PowerUpExtensions.h"

namespace Kavo::Features::Lobby {

using SkuSystem::FlyingSkuAnimation;

Task<> FlyingSkuCommand::ExecuteAsync(FlyingSkuAnimation animation, CancellationToken token) {
    const auto skuId = SkuExtensions::GetSkuId(animation.CollectedSku);
    const auto amount = SkuExtensions::GetAmount(animation.CollectedSku);
    // The amount that has landed. The rest is confirmed at the end, however the flight goes.
    const auto landed = std::make_shared<int>(0);
    // Set up before the first co_await, so that a cancelled load is covered too. If 4 of 10 have
    // landed, it confirms 6; if all have, nothing.
    const auto rest = Subscription([pending = _pending, rewardId = animation.RewardId, skuId, amount, landed] {
        if (*landed < amount) {
            pending->Confirm(rewardId, skuId, amount - *landed);
        }
    });

    const auto settings =
        co_await _assets->LoadAssetAsync<SkuSystem::FlyingSkuSettings>(SkuSystem::FlyingSkuSettings::Key, token);
    const auto* setting = settings ? settings->GetSkuSetting(skuId) : nullptr;
    const auto target = _targets->TryGetView(skuId);
    // Asks for no more icons than there are units: with a limit of 10, an amount of 3 asks for 3
    // parts and an amount of 99 for 10.
    const auto parts =
        setting ? SkuSystem::SplitIntoBatches(amount, std::min(amount, setting->MaxFlyingItems)) : std::vector<int>();
    // Nothing has landed yet, so leaving here makes the guard above confirm the whole amount at
    // once.
    if (!setting || !setting->Preset || !target || parts.empty()) {
        co_return;
    }

    const auto preset = setting->Preset;
    auto flight = _animations->Create3D(_prefabs->GetFlying3DPrefab(std::string(Enums::Name(skuId))));
    flight->WithPreset(preset)
        .WithRotation(skuId == SkuId::Coins || skuId == SkuId::Stars)
        .WithAmount(static_cast<int>(parts.size()))
        .WithSpawnDelay(setting->SpawnDelayMs)
        .WithSpawnDelayVariation(setting->SpawnDelayVariation)
        .WithStartVariation(setting->StartPositionVariationPixels)
        .WithStartPosition(animation.SourcePosition)
        .WithEndRectTransform(target->SkuAnchor(), true)
        .WithOverrideLayer(Layers::Index("A2B3D"))
        .OnObjectArrived([=, this, rewardId = animation.RewardId](int index, Handle<IFlying3DObject>) {
            // The flight has as many icons as there are parts, so the index fits. An icon counts
            // for its whole share, not for one unit.
            const auto part = parts[static_cast<std::size_t>(index)];
            *landed += part;
            _pending->Confirm(rewardId, skuId, part);
            // The view may go away during the flight. The amount is confirmed before this check,
            // so it doesn't depend on the view.
            if (target) {
                target->PlayItemReceivedReactAnimation();
            }
            if (preset->HasHapticFeedback) {
                _vibration->Vibrate({preset->VibrationType, preset->VibrationIntensity});
            }
        })
        .OnSequenceCompleted([=] {
            if (target && !token.IsCancelled()) {
                target->PlayAllItemsCompletedAnimation();
            }
        });
    MakeSkippable(*flight, {.SkipType = AnimationSkipType::SpeedUp});
    co_await flight->PlayAsync(token);
}

static int PriorityOf(const FlyingSkuAnimation& animation) {
    // Lower numbers fly first. The gap from 8 to 10 belongs to the power-ups, and 13 puts unlisted
    // SKUs last.
    static constexpr std::pair<SkuId, int> Priorities[] = {
        {SkuId::Stars, 0},
        {SkuId::RoomTarget, 1},
        {SkuId::Coins, 2},
        {SkuId::QuestToken, 3},
        {SkuId::MomentumToken, 4},
        {SkuId::FreeRound, 5},
        {SkuId::FreeLastChanceWildDaubs, 6},
        {SkuId::FreeLastChanceCannon, 7},
        {SkuId::PuzzlesToken, 11},
        {SkuId::LeaguesToken, 12},
    };
    const auto skuId = SkuExtensions::GetSkuId(animation.CollectedSku);
    if (PowerUpExtensions::IsPowerUp(skuId)) {
        // Epic is 2, Rare 1 and Common 0, which gives 8, 9 and 10. A fourth rarity would give 7
        // and collide with FreeLastChanceCannon.
        return 10 - static_cast<int>(PowerUpExtensions::GetPowerUpRarity(skuId));
    }
    const auto* known = std::ranges::find(Priorities, skuId, &std::pair<SkuId, int>::first);
    return known == std::end(Priorities) ? 13 : known->second;
}

Task<> FlyingSkuBatchCommand::ExecuteAsync(FlyingSkuAnimationBatch animationBatch, CancellationToken token) {
    // Each id is kept once, and before the batch is moved away below.
    std::vector<std::string> rewardIds;
    for (const auto& animation : animationBatch.Animations) {
        if (std::ranges::find(rewardIds, animation.RewardId) == rewardIds.end()) {
            rewardIds.push_back(animation.RewardId);
        }
    }
    const auto end = Subscription([pending = _pending, rewardIds] { pending->ConfirmAll(rewardIds); });
    co_await FlyAsync(std::move(animationBatch), std::move(token));
}

Task<> FlyingSkuBatchCommand::FlyAsync(FlyingSkuAnimationBatch batch, CancellationToken token) {
    // Stable, so that rewards of equal priority, such as two Epic power-ups, keep the order they
    // came in.
    std::ranges::stable_sort(batch.Animations, {}, &PriorityOf);
    if (const auto radius = batch.SourcePositionScatterRadiusPixels; radius > 0) {
        Random random;
        for (auto& animation : batch.Animations) {
            const auto angle = random.NextFloat(0, 2 * std::numbers::pi_v<float>);
            // The square root spreads the points evenly over the circle; without it they would
            // crowd around the centre. With a radius of 100, a draw of 0.25 gives a distance of
            // 50, and the circle of that radius holds a quarter of the area.
            const auto distance = radius * std::sqrt(random.NextFloat(0, 1));
            animation.SourcePosition += Vector2{std::cos(angle), std::sin(angle)} * distance;
        }
    }

    std::vector<Task<>> flights;
    for (std::size_t i = 0; i < batch.Animations.size(); i++) {
        auto flight = _flight->ExecuteAsync(batch.Animations[i], token);
        if (batch.Kind == FlyingSkuAnimationBatch::Order::Sequential) {
            co_await flight;
            if (token.IsCancelled()) {
                co_return;
            }
            continue;
        }
        flights.push_back(std::move(flight));
        // There is no wait after the last reward, as nothing starts after it.
        if (i + 1 < batch.Animations.size() && batch.StartIntervalSeconds > 0) {
            co_await Quietly(Delay(batch.StartIntervalSeconds, token));
            if (token.IsCancelled()) {
                // The same token also ends the flights that have started.
                co_return;
            }
        }
    }
    // Empty after a sequential batch, whose flights were awaited in the loop.
    co_await WhenAll(std::move(flights));
}

}  // namespace Kavo::Features::Lobby
