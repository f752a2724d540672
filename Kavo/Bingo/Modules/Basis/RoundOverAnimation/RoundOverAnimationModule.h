#pragma once

#include "Kavo/Bingo/Modules/Basis/RoundOverAnimation/RoundOverAnimator.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndPhase.h"

namespace Kavo::Bingo::RoundOverAnimation {

class RoundOverAnimationInfoProvider final : public Object,
                                             public Room::IModuleInfoProvider,
                                             public Room::IModuleCollector {
public:
    bool IsLastChanceAvailable() const { return _isLastChanceAvailable; }
    // Whether a round with a bingo ends with the stars of the round.
    bool HasHighlights() const { return _hasHighlights; }
    bool IsActive() const override { return true; }
    std::string Id() const override { return "RoundOverAnimationInfoProvider"; }
    Room::ModuleType Type() const override { return Room::ModuleType::Basis; }
    Room::CollectResult Collect(const Room::RoomModulesDataModel& modules, Room::ModuleUpdateSource) override {
        _isLastChanceAvailable = modules.WildDaub || modules.Cannon;
        _hasHighlights = modules.RoundHighlights.has_value();
        return {Id(), Type(), IsActive()};
    }

private:
    bool _isLastChanceAvailable = false;
    bool _hasHighlights = false;
};

// Shows a banner that the round is over, unless a last chance follows.
class RoundOverAnimationPhase final : public Object, public Room::IRoundEndPhase {
public:
    RoundOverAnimationPhase(Ref<RoundOverAnimationInfoProvider> infoProvider,
                            Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<RoundOverAnimator> animator,
                            Ref<IRoundOverAnimationAssetPathProvider> assetPathProvider)
        : _infoProvider(std::move(infoProvider)),
          _roomEventBus(std::move(roomEventBus)),
          _animator(std::move(animator)),
          _assetPathProvider(std::move(assetPathProvider)) {}

    void Created() override;
    void Dispose() override {
        _cardsReady.Reset();
        _banner = {};
    }
    int Order() const override { return Room::RoundEndPhaseOrder::RoundOverAnimation; }
    Task<bool> ExecuteAsync(CancellationToken token) override;

private:
    bool HasLastChance() const;

    Ref<RoundOverAnimationInfoProvider> _infoProvider;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<RoundOverAnimator> _animator;
    Ref<IRoundOverAnimationAssetPathProvider> _assetPathProvider;
    std::vector<Ref<BingoCards::IBingoCard>> _cards;
    Subscription _cardsReady;
    // Kept until the room is left if the stars of the round follow: its shade lies over the round until they cover it.
    InstanceResource _banner;
};

class RoundOverAnimationModule final
    : public Room::ModuleBase<RoundOverAnimationModule, RoundOverAnimationInfoProvider> {
public:
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::RoundOverAnimation
