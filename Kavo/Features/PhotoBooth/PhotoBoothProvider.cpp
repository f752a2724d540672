/*
 * Keeps a pool of booths that grows on demand. GetAsync() takes the booth released last, or
 * creates one if none is free, and Release() resets it and puts it back. _created holds the
 * resources of all booths, lent or not, until Dispose().
 */
#include "Kavo/Features/PhotoBooth/PhotoBoothProvider.h"

namespace Kavo::Features::PhotoBooth {

static constexpr auto boothKey = "Kavo/Features/PhotoBooth/ModelPhotoBooth";

Task<Handle<PhotoBooth>> PhotoBoothProvider::GetAsync(CancellationToken token) {
    Handle<PhotoBooth> booth;
    if (_available.empty()) {
        booth = co_await CreateAsync();
    } else {
        booth = _available.back();
        _available.pop_back();
    }
    if (!booth) {
        co_return nullptr;
    }
    // Creation doesn't stop on cancellation, so a finished booth is kept for the next caller
    // before this one gets the exception.
    if (token.IsCancelled()) {
        _available.push_back(booth);
        token.ThrowIfCancelled();
    }
    _active.push_back(booth);
    booth->Owner().SetActive(true);
    co_return booth;
}

Task<Handle<PhotoBooth>> PhotoBoothProvider::CreateAsync() {
    auto resource = co_await _assets->InstantiateResourceAsync(boothKey, nullptr);
    if (!resource) {
        co_return nullptr;
    }
    auto booth = resource->Get<PhotoBooth>();
    if (!booth) {
        throw InvalidOperationError(std::string(boothKey) + " does not contain PhotoBooth component.");
    }
    _created.push_back(std::move(resource));
    auto& transform = booth->OwnTransform();
    // The new booth is already counted, so the first is shifted by 100 and the second by 200.
    transform.SetPosition(transform.Position() + Vector3(InstanceOffsetX * static_cast<float>(_created.size()), 0, 0));
    booth->Owner().SetActive(false);
    co_return booth;
}

void PhotoBoothProvider::Release(Handle<PhotoBooth> photoBooth) {
    // Ignores a repeated release, which would otherwise put the booth into _available twice and
    // lend it to two callers.
    if (!photoBooth || std::erase(_active, photoBooth) == 0) {
        return;
    }
    photoBooth->Deactivate();
    photoBooth->Owner().SetActive(false);
    _available.push_back(photoBooth);
}

void PhotoBoothProvider::ToggleActiveCameras(bool isEnabled) {
    for (const auto& booth : _active) {
        if (booth) {
            booth->ToggleCamera(isEnabled);
        }
    }
}

void PhotoBoothProvider::Dispose() {
    _available.clear();
    _active.clear();
    _created.clear();
}

}  // namespace Kavo::Features::PhotoBooth
