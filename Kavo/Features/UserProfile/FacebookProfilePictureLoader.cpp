/*
 * Gets a Facebook picture from the cache or by download, and cuts it to the wanted shape.
 * SourceOf() chooses the address and tells whether the result may be stored. DownloadAsync()
 * fetches and decodes on another thread, but returns to the main thread, where the cache is
 * written and the picture is made.
 */
#include "Kavo/Features/UserProfile/FacebookProfilePictureLoader.h"

#include "Base/Uri.h"

namespace Kavo::Features::UserProfile {

namespace {

constexpr float CornerRadius = 30;

// Makes all outside of a shape transparent. `coverage` gets a pixel's distances from the middle, and returns how much
// of it is seen.
template <class TCoverage>
void Mask(Pixels& pixels, TCoverage coverage) {
    // The middle lies between pixels if the size is even: for a width of 4 it is 1.5, and the
    // distances are 1.5, 0.5, 0.5 and 1.5.
    const auto middleX = static_cast<float>(pixels.Width - 1) / 2;
    const auto middleY = static_cast<float>(pixels.Height - 1) / 2;
    // The fourth byte of each RGBA pixel.
    auto* alpha = pixels.Rgba.data() + 3;
    for (int y = 0; y < pixels.Height; y++) {
        for (int x = 0; x < pixels.Width; x++, alpha += 4) {
            const auto seen = std::clamp(
                coverage(std::abs(static_cast<float>(x) - middleX), std::abs(static_cast<float>(y) - middleY)), 0.0f,
                1.0f);
            *alpha = static_cast<std::uint8_t>(seen * static_cast<float>(*alpha));
        }
    }
}

Ref<const Picture> ToPicture(Pixels pixels, FacebookAvatarMask mask) {
    const Vector2 half(static_cast<float>(pixels.Width) / 2, static_cast<float>(pixels.Height) / 2);
    const auto radius = std::min(half.X, half.Y);
    if (mask == FacebookAvatarMask::Circle) {
        // For 100 x 100 pixels the radius is 50. A corner pixel gives 50 - 70 = -20 and vanishes,
        // and one at the middle of a side gives about 0.5, which makes the edge soft.
        Mask(pixels, [&](float x, float y) { return radius - std::hypot(x, y); });
    } else {
        const auto corner = std::min(CornerRadius, radius);
        Mask(pixels, [&](float x, float y) {
            // How far the pixel lies beyond the centre of the corner's arc. With 100 x 100 pixels
            // and a corner of 30, the outermost pixel has 49.5 + 30 - 50 = 29.5 in both
            // directions, which gives 30 - 41.7 and hides it.
            const auto beyondX = x + corner - half.X;
            const auto beyondY = y + corner - half.Y;
            return corner - std::hypot(std::max(beyondX, 0.0f), std::max(beyondY, 0.0f)) -
                   std::min(std::max(beyondX, beyondY), 0.0f);
        });
    }
    return Picture::FromPixels(std::move(pixels));
}

// Ends on a worker thread.
Task<Pixels> FetchAsync(Ref<HttpTransport> transport, std::string userId, std::string url, CancellationToken token) {
    const auto reply = co_await transport->Send({.Url = std::move(url), .TimeLimit = Seconds(10)}, token);
    if (!reply->IsSuccess()) {
        throw IoError("Facebook gives no picture of " + userId + ": " + std::to_string(reply->Status()));
    }
    co_return ReadPixels(co_await reply->ReadBytes(token));
}

}  // namespace

FacebookProfilePictureLoader::Source FacebookProfilePictureLoader::SourceOf(const std::string& userId) const {
    if (_sdk->IsInitialized()) {
        if (const auto own = _sdk->LimitedProfile(); own && own->UserId == userId && !own->PictureUrl.empty()) {
            return {own->PictureUrl, true};
        }
        if (const auto token = _sdk->AccessToken(); !token.empty()) {
            // The token is added with "&", so the configured address must already have a query.
            return {*_config->PictureUrl(userId) + "&access_token=" + Uri::Encode(token), true};
        }
    }
    return {_config->PictureUrlForGame(userId), false};
}

Task<Ref<const Picture>> FacebookProfilePictureLoader::LoadAsync(std::string userId, FacebookAvatarMask mask,
                                                                 CancellationToken token) {
    if (userId.empty()) {
        co_return nullptr;
    }
    // Another player's picture stored 15 days ago is deleted and downloaded again, and one of 13
    // days is used.
    const auto oldest = _clock->UtcNow() - std::chrono::days(OtherPictureMaxAgeDays);
    if (const auto png = _cache.TryRead(userId, oldest)) {
        try {
            co_return ToPicture(ReadPixels(*png), mask);
        } catch (const IoError&) {
            // The file is damaged, and the download replaces it.
        }
    }
    const auto source = SourceOf(userId);
    auto pixels = co_await DownloadAsync(userId, source.Url, std::move(token));
    if (source.IsStorable) {
        try {
            // Stored before the mask is applied, so one file serves both shapes.
            _cache.Write(userId, ToPng(pixels));
        } catch (const IoError&) {
            // The disk may be full. The picture is downloaded again the next time.
        }
    }
    co_return ToPicture(std::move(pixels), mask);
}

Task<> FacebookProfilePictureLoader::UpdateAsync(std::string userId, CancellationToken token) {
    if (userId.empty() || !_sdk->IsInitialized()) {
        co_return;
    }
    if (const auto source = SourceOf(userId); source.IsStorable) {
        // The download comes first, so if it fails, the former picture stays. Unlike in
        // LoadAsync(), an error in writing reaches the caller.
        _cache.WriteCurrent(userId, ToPng(co_await DownloadAsync(userId, source.Url, std::move(token))));
    }
}

Task<Pixels> FacebookProfilePictureLoader::DownloadAsync(std::string userId, std::string url, CancellationToken token) {
    if (!_transport) {
        _transport = Make<HttpTransport>(_clock, _delays);
    }
    // Keeps the outcome, even a failure, until the main thread is reached; only Value() then
    // passes it on. Without this, a failed download would continue in the caller on the worker
    // thread.
    auto download = co_await Settled(FetchAsync(_transport, std::move(userId), std::move(url), token));
    co_await MainThread();
    token.ThrowIfCancelled();
    co_return download.Value();
}

void FacebookProfilePictureLoader::Dispose() {
    if (_transport) {
        _transport->Dispose();
    }
}

}  // namespace Kavo::Features::UserProfile
