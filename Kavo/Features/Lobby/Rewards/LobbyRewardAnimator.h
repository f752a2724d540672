/*
 * Offers the flight of a quest reward as a single awaitable call. The implementation takes the
 * look of the flight from two providers, has the factory build it and keeps no state between
 * calls, so each call gets a flight of its own.
 */
#pragma once

#include "Kavo/Core/A2BAnimation/A2BAnimationFactory.h"
#include "Kavo/Core/A2BAnimation/A2BProviders.h"

namespace Kavo::Features::Lobby {

class ILobbyRewardAnimator {
public:
    virtual ~ILobbyRewardAnimator() = default;
    // The task ends with the flight, so a caller can await it before showing the reward as
    // arrived.
    virtual Task<> PlayAsync(Handle<RectTransform> startRect, Handle<RectTransform> endRect, int amount,
                             CancellationToken token) = 0;
};

// Flies the rewards of quests from one place of the lobby to another, which may move meanwhile.
class LobbyRewardAnimator final : public Object, public ILobbyRewardAnimator {
public:
    LobbyRewardAnimator(Ref<IA2BPresetProvider> presets, Ref<IA2BFlyingPrefabProvider> prefabs,
                        Ref<IA2BAnimationFactory> animations)
        : _presets(std::move(presets)), _prefabs(std::move(prefabs)), _animations(std::move(animations)) {}

    Task<> PlayAsync(Handle<RectTransform> startRect, Handle<RectTransform> endRect, int amount,
                     CancellationToken token) override;

private:
    Ref<IA2BPresetProvider> _presets;
    Ref<IA2BFlyingPrefabProvider> _prefabs;
    Ref<IA2BAnimationFactory> _animations;
};

}  // namespace Kavo::Features::Lobby
