#pragma once

#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/Room/IRoomProgressService.h"

namespace Kavo::Features::Room {

// Keeps the next two rooms ready, one after the other, whatever room the player is in.
class RoomConfigsPreloadService final : public Object {
public:
    static constexpr int PreloadRoomsCount = 2;

    RoomConfigsPreloadService(Ref<IRoomProgressService> progress, Ref<IRoomConfigsService> configs)
        : _progress(std::move(progress)), _configs(std::move(configs)) {}
    void Start();
    void Dispose() override;

private:
    void Preload();
    Task<> PreloadAsync(CancellationToken token);

    Ref<IRoomProgressService> _progress;
    Ref<IRoomConfigsService> _configs;
    Subscription _roomChanged;
    CancellationSource _preloading;
};

// A step of the start of the game, once the features have their data.
class IRoomDataInitializer {
public:
    virtual ~IRoomDataInitializer() = default;
    virtual Task<> InitAsync(CancellationToken token) = 0;
};

class RoomDataInitializer final : public Object, public IRoomDataInitializer {
public:
    RoomDataInitializer(Ref<IRoomConfigsService> configs, Ref<IRoomProgressService> progress,
                        Ref<RoomConfigsPreloadService> preloading)
        : _configs(std::move(configs)), _progress(std::move(progress)), _preloading(std::move(preloading)) {}
    Task<> InitAsync(CancellationToken token) override;

private:
    Ref<IRoomConfigsService> _configs;
    Ref<IRoomProgressService> _progress;
    Ref<RoomConfigsPreloadService> _preloading;
};

}  // namespace Kavo::Features::Room
