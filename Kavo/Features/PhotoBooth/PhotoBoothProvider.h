#pragma once

#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Features/PhotoBooth/PhotoBooth.h"

namespace Kavo::Features::PhotoBooth {

class IPhotoBoothProvider {
public:
    virtual ~IPhotoBoothProvider() = default;
    // Null if the booth can't be created.
    virtual Task<Handle<PhotoBooth>> GetAsync(CancellationToken token) = 0;
    virtual void Release(Handle<PhotoBooth> photoBooth) = 0;
    // Switches the cameras of all booths that are lent out.
    virtual void ToggleActiveCameras(bool isEnabled) = 0;
};

// Lends released booths again. All are destroyed with the app scope.
class PhotoBoothProvider final : public Object, public IPhotoBoothProvider {
public:
    // The distance from one booth to the next.
    static constexpr float InstanceOffsetX = 100;

    explicit PhotoBoothProvider(Ref<IAssetLoader> assets) : _assets(std::move(assets)) {}

    Task<Handle<PhotoBooth>> GetAsync(CancellationToken token) override;
    void Release(Handle<PhotoBooth> photoBooth) override;
    void ToggleActiveCameras(bool isEnabled) override;
    void Dispose() override;

private:
    Task<Handle<PhotoBooth>> CreateAsync();

    Ref<IAssetLoader> _assets;
    std::vector<InstanceResource> _created;
    std::vector<Handle<PhotoBooth>> _available;
    std::vector<Handle<PhotoBooth>> _active;
};

}  // namespace Kavo::Features::PhotoBooth
