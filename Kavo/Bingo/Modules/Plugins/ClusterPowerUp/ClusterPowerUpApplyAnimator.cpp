/*
 * Prepares the cloud's show and shakes the card and its cells while the bolts burn. PlayApplyAsync
 * brings the charger, the card and the cells into one plane, loads the view and lets it play; the
 * view's moments then start and end the shaking. All shows of one animator share a single Tremor,
 * which counts the users of each shaken thing, so shows that overlap on a card don't disturb each
 * other's idea of where it belongs.
 */
#include "Kavo/Bingo/Modules/Plugins/ClusterPowerUp/ClusterPowerUpApplyAnimator.h"

#include "Kavo/Bingo/Modules/Basis/PowerUps/IPowerUpChargerWidgetView.h"
#include "Kavo/Bingo/Modules/Plugins/ClusterPowerUp/ClusterPowerUpModule.h"
#include "Kavo/Core/UI/SpaceUtils.h"

namespace Kavo::Bingo::ClusterPowerUp {

// How far the cloud flies in front of the plane on which shadows fall.
static constexpr float Depth = 1;

// Only the first user of a thing notes its place and starts the tween; later ones are just
// counted, and their settings have no effect on the running shake. Noting the place again would
// take a shaken position for the resting one. If two clouds hit the same card, Users goes 1, 2,
// then 1, 0, and the card is put back at the last step.
Subscription Tremor::Shake(std::vector<Handle<RectTransform>> things,
                           const ClusterPowerUpCardShakeAnimationData& settings, float multiplier) {
    std::vector<const RectTransform*> held;
    for (const auto& thing : things) {
        auto& shaken = _shaken[thing.Get()];
        // These pointers serve as keys only, so Release can still use them after the thing itself
        // is gone.
        held.push_back(thing.Get());
        if (shaken.Users++ == 0) {
            shaken.Thing = thing;
            shaken.Place = thing->LocalPosition();
            const float strength = settings.Strength * multiplier;
            shaken.Shaking = Tween::ShakePosition(thing, {.Strength = {strength, strength, 0},
                                                          .Seconds = settings.SegmentSeconds,
                                                          .Vibrato = settings.Vibrato,
                                                          .Randomness = settings.Randomness,
                                                          .FadeOut = false})
                                 .Eased(Ease::Linear)
                                 .Loops(Tween::Forever);
        }
    }
    // Holds a reference to the tremor, which the release needs whenever the subscription ends.
    return Subscription([self = Self(this), held = std::move(held)] {
        for (const auto* thing : held) {
            self->Release(thing);
        }
    });
}

void Tremor::Release(const RectTransform* thing) {
    auto found = _shaken.find(thing);
    if (--found->second.Users > 0) {
        return;
    }
    auto shaken = std::move(found->second);
    // Forgets the thing, so that the next shake notes its place afresh.
    _shaken.erase(found);
    // The tween has to end before the place is restored, or it could move the thing once more.
    shaken.Shaking.Kill();
    // The thing may have been destroyed while it shook; then there is nothing to put back.
    if (shaken.Thing) {
        shaken.Thing->SetLocalPosition(shaken.Place);
    }
}

Task<> ClusterPowerUpApplyAnimator::PlayApplyAsync(Handle<RectTransform> card, std::vector<Handle<RectTransform>> cells,
                                                   std::function<void()> daub, CancellationToken token) {
    auto start = SpaceUtils::UiToUiShadowSpace(
        *_cameras, _views->Get<PowerUps::IPowerUpChargerWidgetView>()->WidgetTransform()->Position(), Depth);
    // The charger is converted from UI space, the card and cells from the orthographic camera's.
    // Taking the Z of the start puts all points into the one plane that PlayAsync expects.
    auto inPlane = [&](const Handle<RectTransform>& thing) {
        auto place = SpaceUtils::OrthographicToUiShadowSpace(*_cameras, thing->Position(), Depth);
        return Vector3(place.X, place.Y, start.Z);
    };
    // The places are taken before the view is loaded, so the cloud doesn't follow a card that
    // moves later.
    std::vector<Vector3> places;
    std::ranges::transform(cells, std::back_inserter(places), inPlane);
    auto end = inPlane(card);
    auto cloud = co_await _assetLoader->InstantiateResourceAsync(ClusterPowerUpModule::ApplyView,
                                                                 _containers->A2BAnimation3D(), token);
    token.ThrowIfCancelled();
    auto view = cloud->Get<ClusterPowerUpApplyView>();
    // Declared outside the callbacks, because one callback fills them and another empties them;
    // they live as long as this coroutine waits for the show.
    Subscription cardShake;
    Subscription cellsShake;
    co_await view->PlayAsync(start, end, std::move(places),
                             {.OnBoltsLanded =
                                  [&] {
                                      const auto& settings = view->CardShake();
                                      cardShake = _tremor->Shake({card}, settings, 1);
                                      cellsShake = _tremor->Shake(cells, settings, settings.CellsStrengthMultiplier);
                                  },
                              .OnDaub = std::move(daub),
                              .OnBoltsGone =
                                  [&] {
                                      cardShake.Reset();
                                      cellsShake.Reset();
                                  }},
                             token);
}

}  // namespace Kavo::Bingo::ClusterPowerUp
