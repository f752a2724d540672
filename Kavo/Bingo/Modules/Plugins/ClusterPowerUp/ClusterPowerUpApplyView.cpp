/*
 * Plays the cloud's whole show in one coroutine: it grows, flies, waits for its clip, shoots,
 * burns and shrinks away. CloudPath turns the eased progress of the flight into a position, also
 * for values outside 0 to 1. The callbacks come in a fixed order, first landing, then the daub,
 * then the end of the bolts. The flickering of the rim runs beside this as a task of its own and
 * watches _isShooting to know when to end.
 */
#include "Kavo/Bingo/Modules/Plugins/ClusterPowerUp/ClusterPowerUpApplyView.h"

#include "Engine/Animation/Tween.h"

namespace Kavo::Bingo::ClusterPowerUp {

COMPONENT(ClusterPowerUpApplyView);

static const ClassLogger Log("ClusterPowerUpApplyView");

// Yields a zero vector for a way of almost no length, so that a path whose start and end coincide
// has no bow instead of invalid numbers.
static Vector3 Normalized(Vector3 way) {
    const float length = way.Length();
    return length > 0.00001f ? way * (1 / length) : Vector3();
}

CloudPath::CloudPath(Vector3 start, Vector3 end, float bow, float reach) {
    const auto way = end - start;
    const float length = way.Length();
    // The sign makes the cloud bow downwards whether it flies left or right. For a way of (10, 0)
    // and a bow of 0.35 the side is (0, -3.5), and for (-10, 0) it is the same.
    const auto side = Normalized({way.Y, -way.X, 0}) * (length * bow * (way.X < 0 ? -1.0f : 1.0f));
    // The bow is half a sine wave, given by its points at one third and two thirds of the way.
    _points = {start, start + way * 0.33f + side * 0.86f, start + way * 0.66f + side * 0.876f, end};
    // Prolongs the path straight on, against the direction in which it leaves the start. With a
    // length of 10 and a reach of 0.18, this point lies 1.8 away from the start.
    _beforeStart = start + Normalized(start - _points[1]) * (length * reach);
    _afterEnd = end + Normalized(end - _points[2]) * (length * reach);
}

Vector3 CloudPath::At(float t) const {
    // A Catmull-Rom spline: it runs from b at v = 0 to c at v = 1, while a and d only shape the
    // curve in between. At the ends of the path a point is passed twice, as it has no further
    // neighbour.
    const auto spline = [](Vector3 a, Vector3 b, Vector3 c, Vector3 d, float v) {
        return (b * 2 + (c - a) * v + (a * 2 - b * 5 + c * 4 - d) * (v * v) + (b * 3 - a - c * 3 + d) * (v * v * v)) *
               0.5f;
    };
    const auto& [start, first, second, end] = _points;
    // The four points make three pieces, each a third of t. For t = 0.5 this is 1.5, the middle of
    // the second piece.
    const float local = 3 * t;
    if (t < 0) {
        // For t = -0.1, local is -0.3, so the place is at 0.7 of the piece that leads from
        // _beforeStart to the start.
        return spline(_beforeStart, _beforeStart, start, first, local + 1);
    }
    if (t > 1) {
        // For t = 1.1, local is 3.3, so the place is at 0.3 of the piece behind the end.
        return spline(second, end, _afterEnd, _afterEnd, local - 3);
    }
    return local < 1   ? spline(start, start, first, second, local)
           : local < 2 ? spline(start, first, second, end, local - 1)
                       : spline(first, second, end, end, local - 2);
}

Task<> ClusterPowerUpApplyView::PlayAsync(Vector3 start, Vector3 end, std::vector<Vector3> cells, Moments moments,
                                          CancellationToken token) {
    auto& cloud = _cloud->OwnTransform();
    cloud.SetPosition(start);
    cloud.SetLocalScale(0);
    // Clears the signal of an earlier play, which would let the cloud shoot before its clip says
    // so.
    _isReadyToShoot = false;
    Owner().SetActive(true);
    co_await Tween::Scale(_cloud, 1, _growSeconds).Done(token);
    auto flight = Tween::Value(0, 1, _flightSeconds,
                               [this, path = CloudPath(start, end, _curveStrength, _overshootReach)](float t) {
                                   _cloud->OwnTransform().SetPosition(path.At(t));
                                   // Here t is the eased progress, so the trail depends on the way
                                   // covered and not on the time.
                                   _trail->Emitting = t < _trailShare;
                               });
    flight.Eased(Ease::InOutBack).LinkTo(_cloud);
    co_await flight.Done(token);

    // The clip says when the cloud may shoot. If it ends without doing so, or is stopped by a popup that covers the
    // room, the cloud shoots all the same.
    const auto clips = _cloud->Get<ClipPlayer>();
    clips->Play("Shoot");
    co_await WaitUntil(
        [this, clips] {
            const auto* shoot = clips ? clips->Find("Shoot") : nullptr;
            return _isReadyToShoot || !shoot || !shoot->IsPlaying();
        },
        token);
    // With the default values 0.15 + 1.5 = 1.65 seconds.
    const double burning = _boltFlightSeconds + _burnSeconds;
    Tween::ShakePosition(_cloud, {.Strength = {_shakeStrength, _shakeStrength, 0}, .Seconds = burning, .Vibrato = 60});
    Tween::ShakeScale(_cloud, {.Strength = {_shakeStrength, _shakeStrength, 0}, .Seconds = burning, .Vibrato = 60});
    auto bolts = Shoot(cells);
    _sparks->Play();
    // Has to be set before FlickerAsync starts, since its loop ends as soon as this is false.
    _isShooting = true;
    Forget(FlickerAsync(token), Log, token);
    co_await Delay(_boltFlightSeconds, token);
    moments.OnBoltsLanded();
    // By default the daub comes 1.35 seconds after OnBoltsLanded, and the bolts burn for another
    // 0.15.
    co_await Delay(_burnSeconds * _burnShareBeforeDaub, token);
    moments.OnDaub();
    co_await Delay(_burnSeconds * (1 - _burnShareBeforeDaub), token);
    _sparks->Stop();
    _isShooting = false;
    // All fades are started before any is awaited, so the bolts vanish together.
    std::vector<Task<>> fading;
    for (const auto& bolt : bolts) {
        fading.push_back(bolt->FadeOutAsync(_boltFadeSeconds, token));
    }
    co_await WhenAll(std::move(fading));
    moments.OnBoltsGone();
    _puff->OwnTransform().SetPosition(_cloud->OwnTransform().Position());
    _puff->Play();
    co_await Tween::Scale(_cloud, 0, _shrinkSeconds).Eased(Ease::InBack).Done(token);
}

Task<> ClusterPowerUpApplyView::FlickerAsync(CancellationToken token) {
    const Handle<Graphic> rim(_rim);
    // Checked between two fades, so the rim finishes its current step before it goes dark. The rim
    // itself may be gone by then.
    while (rim && _isShooting) {
        const double seconds = _random.NextFloat(_rimStepSeconds.X, _rimStepSeconds.Y);
        co_await Quietly(Tween::Fade(rim, _random.NextFloat(0.2f, 1), seconds).Done(token));
        token.ThrowIfCancelled();
    }
    if (rim) {
        Tween::Fade(rim, 0, _rimStepSeconds.Y);
    }
}

std::vector<Handle<ClusterLightningBoltView>> ClusterPowerUpApplyView::Shoot(const std::vector<Vector3>& cells) {
    std::vector<Handle<ClusterLightningBoltView>> bolts;
    const auto from = _cloud->OwnTransform().Position();
    for (const auto& cell : cells) {
        auto bolt = Instantiate(_bolt, &Owner());
        // Both ends start at the cloud. The tween below moves only To, and the bolt's own Update
        // draws it growing towards the cell.
        bolt->From = bolt->To = from;
        const float seconds =
            _boltFlightSeconds + _random.NextFloat(_boltFlightExtraSeconds.X, _boltFlightExtraSeconds.Y);
        Tween::Member(bolt, &ClusterLightningBoltView::To, cell, seconds).Eased(Ease::InOutSine);
        bolts.push_back(bolt);
    }
    return bolts;
}

}  // namespace Kavo::Bingo::ClusterPowerUp
