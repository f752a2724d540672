/*
 * Brings a chest to life with two independent loops, which start with their components and run
 * until the lifetime token ends them. One plays a random sparkle at random intervals, the other
 * moves a band of light over the coins. Neither starts with an empty list, which the random draw
 * and the search for the outermost coins rely on.
 */
#include "Kavo/Features/Lobby/RoomSelect/Views/BcsPopupChestView.h"

#include "Engine/Animation/Tween.h"

namespace Kavo::Features::Lobby {

COMPONENT(BcsPopupChestView);
COMPONENT(BcsChestCoinSweep);

static const ClassLogger Log("BcsPopupChestView");

void BcsPopupChestView::Start() {
    Component::Start();
    if (!_sparkles.empty()) {
        Forget(SparkleAsync(LifetimeToken()), Log, LifetimeToken());
    }
}

Task<> BcsPopupChestView::PlayBumpAnimation(CancellationToken token) {
    co_await _animation->PlayOrThrow("Bump", token);
    _animation->CrossFade("Idle");
}

Task<> BcsPopupChestView::SparkleAsync(CancellationToken token) {
    Random random;
    const auto count = static_cast<int>(_sparkles.size());
    for (int last = -1;;) {
        const int other = random.Next(count - 1);
        // Draws from one fewer and steps over the last one: with four sparkles and last = 1, the
        // draws 0, 1, 2 give 0, 2, 3. A single sparkle repeats.
        last = count > 1 && other >= last ? other + 1 : other;
        _sparkles[static_cast<std::size_t>(last)]->Play();
        co_await Delay(random.NextFloat(SparkleMinIntervalSeconds, SparkleMaxIntervalSeconds), token);
    }
}

void BcsChestCoinSweep::Start() {
    Component::Start();
    if (!_coins.empty()) {
        Forget(SweepAsync(LifetimeToken()), Log, LifetimeToken());
    }
}

Task<> BcsChestCoinSweep::SweepAsync(CancellationToken token) {
    Random random;
    co_await Delay(FirstSweepDelaySeconds, token);
    while (true) {
        co_await Tween::Value(0, 1, SweepDurationSeconds, this, &BcsChestCoinSweep::ShowAt)
            .Eased(Ease::InOutSine)
            .Done(token);
        co_await Delay(random.NextFloat(MinIntervalSeconds, MaxIntervalSeconds), token);
    }
}

void BcsChestCoinSweep::ShowAt(float progress) {
    std::vector<float> places;
    for (const auto& coin : _coins) {
        const auto place = coin->OwnTransform().AnchoredPosition();
        places.push_back(place.X * SweepDirection.X + place.Y * SweepDirection.Y);
    }
    const auto [first, last] = std::ranges::minmax(places);
    // At least 1, because the distance is divided by it even if all coins share one place.
    const float width = std::max((last - first) * SweepWidthRatio, 1.0f);
    // For places 0 to 100 and a ratio of 0.1, the middle goes from -10 to 110, so all coins are
    // dark at both ends. With the middle at 50, a coin at 45 gets half of the intensity.
    const float middle = Lerp(first - width, last + width, progress);
    for (std::size_t i = 0; i < _coins.size(); i++) {
        const float distance = std::abs(places[i] - middle) / width;
        _coins[i]->TintColor = Colour().WithAlpha(SweepIntensity * std::max(0.0f, 1 - distance));
    }
}

}  // namespace Kavo::Features::Lobby
