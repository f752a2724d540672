/*
 * Links gacha power-ups to their rewards when the round data arrives, and opens a capsule when
 * such a cell is daubed. PlayEffectAsync() looks up the rewards, publishes them as granted and
 * only then starts OpenAsync(), which shows the capsule and sends the icons off. Two waits come
 * out of this: _opening ends when the capsule is open, while the task given to _chestRewards also
 * covers the flights.
 */
#include "Kavo/Bingo/Modules/Plugins/GachaPowerUp/GachaPowerUpModule.h"

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Scene/Layers.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/ModifierPowerUpApplier.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/UI/SpaceUtils.h"
#include "Kavo/Core/Utility/SceneObjects.h"

namespace Kavo::Bingo::GachaPowerUp {

using BingoCards::DaubSource;

COMPONENT(GachaPowerUpOnTileView);

// Used both for preloading and for making the capsule, so the two can't drift apart.
static constexpr auto ViewPath = "BingoRoom/Prefabs/RoomBasis/PowerUps/PowerUpFlyingItems/Prefabs/GachaModifierEffect";
// How far the capsule lies in front of the plane on which shadows fall.
static constexpr float Depth = 2;
static constexpr int MaxFlyingIcons = 5;

Task<> GachaPowerUpOnTileView::OpenAsync(const Template<Flying3DObject>& reward, CancellationToken token) {
    if (reward) {
        // Removes the template's own picture, which would otherwise stay beside the reward.
        DestroyAllChildren(_rewardHolder->Owner());
        auto shown = Instantiate(reward, &_rewardHolder->Owner());
        ResetLocalTransformation(shown->OwnTransform());
        shown->SetLayer(Layers::Index("UIShadows"));
    }
    // Made visible only now, so that the old picture is never seen.
    Owner().SetActive(true);
    return Get<ClipPlayer>()->PlayAsync("Open", std::move(token));
}

Task<> GachaPowerUpOnTileView::HideAsync(CancellationToken token) {
    return Get<ClipPlayer>()->PlayAsync("Hide", std::move(token));
}

void GachaPowerUpRoundController::OnStart() {
    ModifierEffectController::OnStart();
    UntilStopped(
        RoomEvents().Subscribe<Room::RoundDataLoadedEvent>(this, &GachaPowerUpRoundController::OnRoundDataLoaded));
}

void GachaPowerUpRoundController::OnRoundDataLoaded(const Room::RoundDataLoadedEvent& event) {
    // Cleared before the checks, so that data without power-ups or modifiers doesn't leave the
    // previous rewards behind.
    _rewards.clear();
    const auto& round = *event.RoundData;
    if (!round.PowerUps || !round.PotentialRewards || !round.PotentialRewards->Modifiers) {
        return;
    }
    for (const auto& powerUp : round.PowerUps->Queue) {
        auto* targets = PowerUps::TargetsOf(*powerUp);
        if (powerUp->PowerUpType != Round::PowerUpType::Gacha || !targets) {
            continue;
        }
        for (const auto& target : *targets) {
            // Matched by the place that the target has at loading. The target itself is kept, so
            // if it moves from card 12, cell 7 to card 13, cell 2, FindRewards() finds the rewards
            // at the new place.
            auto reward = std::ranges::find_if(*round.PotentialRewards->Modifiers, [&](const auto& each) {
                return each.CardId == target->CardId && each.CellIndex == target->CellIndex;
            });
            // A target without an entry is left out, and its cell then opens no capsule and isn't
            // counted.
            if (reward != round.PotentialRewards->Modifiers->end()) {
                _rewards.emplace_back(target, reward->Rewards);
            }
        }
    }
}

const GachaPowerUpRoundController::Rewards* GachaPowerUpRoundController::FindRewards(
    const BingoCards::ICardCell& cell) const {
    // Reads the target's present place, not the one from the round data.
    auto found = std::ranges::find_if(_rewards, [&](const auto& each) {
        return each.first->CardId == cell.CardId() && each.first->CellIndex == cell.Index();
    });
    return found == _rewards.end() ? nullptr : &found->second;
}

Task<> GachaPowerUpRoundController::PlayEffectAsync(Ref<BingoCards::IBingoCard>, Ref<BingoCards::ICardCell> cell,
                                                    CancellationToken token) {
    const auto* found = FindRewards(*cell);
    if (!found) {
        return ReadyTask();
    }
    // Capsules with an empty list of rewards count, too.
    const int index = _openedCount++;
    // Collects the rewards whose amount and SKU could be read. If one of two is invalid, the
    // capsule opens with the other.
    Rewards rewards;
    for (const auto& reward : *found) {
        // If a reward is invalid, that is reported. The others are granted all the same, and the daub goes on.
        RunReporting([&] {
            const Room::InRoundRewardGrantedEvent granted{.Amount = SkuExtensions::GetAmount(reward),
                                                          .SkuId = SkuExtensions::GetSkuId(reward),
                                                          .Source = Room::InRoundRewardSource::Gacha,
                                                          .SourceIndex = index};
            // Stored before the event goes out, so the reward is still shown if publishing fails.
            rewards.push_back(reward);
            RoomEvents().Publish(granted);
        });
    }
    // OpenAsync() takes its picture from the first reward, so it must not get an empty list.
    if (rewards.empty()) {
        return ReadyTask();
    }
    const auto opened = std::make_shared<CompletionSource<>>();
    // MainPart() takes this task out of the field. On the early returns above it isn't set, and
    // MainPart() can fall back on the whole effect.
    _opening = opened->Task();
    return _chestRewards->AddTask(OpenAsync(std::move(rewards), std::move(cell),
                                            Subscription([opened] { opened->TryComplete(); }), std::move(token)));
}

Task<> GachaPowerUpRoundController::OpenAsync(Rewards rewards, Ref<BingoCards::ICardCell> cell, Subscription opening,
                                              CancellationToken token) {
    auto capsule = co_await Assets().InstantiateResourceAsync(ViewPath, nullptr, token);
    // The token may have been cancelled while the capsule was loading, and then it must not be
    // placed or opened.
    token.ThrowIfCancelled();
    // The cell and the capsule lie in different spaces, so the cell's position has to be
    // converted.
    capsule->OwnTransform().SetPosition(
        SpaceUtils::OrthographicToUiShadowSpace(*_cameras, cell->View()->CellTransform()->Position(), Depth));
    auto view = capsule->Get<GachaPowerUpOnTileView>();
    // Only the first reward is pictured, though all of them fly off below.
    co_await view->OpenAsync(_rewardPictures->GetFlying3DPrefab(Enums::Name(SkuExtensions::GetSkuId(rewards.front()))),
                             token);
    token.ThrowIfCancelled();
    // Completes _opening, so whoever waits for that task can go on before the icons have landed.
    opening.Reset();
    std::vector<Task<>> flights;
    for (const auto& reward : rewards) {
        // At most 5 icons fly: an amount of 200 shows 5, an amount of 3 shows 3. The full amount
        // was already published with the grant.
        flights.push_back(_animations->AnimateAsync(
            Room::RewardGrantedAnimation{.Amount = std::min(SkuExtensions::GetAmount(reward), MaxFlyingIcons),
                                         .Origin = view->RewardStartPoint(),
                                         .SkuId = SkuExtensions::GetSkuId(reward)},
            token));
    }
    // The flights are set up before this, since they take their starting point from the open
    // capsule.
    co_await view->HideAsync(token);
    // Keeps the chest's task open until the last icon has arrived.
    co_await WhenAll(std::move(flights));
}

void GachaPowerUpModule::LoadAtBootstrap(ContainerBuilder& builder) {
    PowerUps::Preload(builder, {ViewPath});
    Room::StartWithModule<PowerUps::ModifierModuleController<GachaPowerUpRoundController>,
                          Room::ModuleInfo<GachaPowerUpModule>>(builder);
    // Gacha has no applier of its own. The shared one for modifiers handles the power-up, and the
    // round controller above adds the effect.
    PowerUps::ApplyPowerUpsBy<PowerUps::ModifierPowerUpApplier, Round::PowerUpType::Gacha>(builder);
    PowerUps::DaubWith(builder, {DaubSource::GachaPowerUp, BingoCards::DaubStrategyPriority::GachaPowerUp, false});
}

}  // namespace Kavo::Bingo::GachaPowerUp
