/*
 * Builds one flight for a quest reward, with prefab and preset looked up under the same id, and
 * plays it.
 */
#include "Kavo/Features/Lobby/Rewards/LobbyRewardAnimator.h"

namespace Kavo::Features::Lobby {

Task<> LobbyRewardAnimator::PlayAsync(Handle<RectTransform> startRect, Handle<RectTransform> endRect, int amount,
                                      CancellationToken token) {
    const auto flight = _animations->Create3D(_prefabs->GetFlying3DPrefab(PresetIds::QuestReward3D));
    flight->WithPreset(_presets->GetPresetById(PresetIds::QuestReward3D))
        .WithAmount(amount)
        .WithStartRectTransform(startRect)
        .WithEndRectTransform(endRect, true);
    // Awaited here instead of returned, so that flight stays in the coroutine's frame until the
    // animation ends.
    co_await flight->PlayAsync(std::move(token));
}

}  // namespace Kavo::Features::Lobby
