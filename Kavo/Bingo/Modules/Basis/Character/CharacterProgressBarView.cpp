/*
 * Draws the charge bar: its dots, letter, reward and effects. The bar keeps at most one progress
 * animation and one power-up flight, and a new one first ends the one before. A dot takes its new
 * state as soon as its flash begins, so the logic can ask for IsOn() without waiting for the
 * picture. Initialize must come before SetProgress, because progress is limited to the steps set
 * there.
 */
#include "Kavo/Bingo/Modules/Basis/Character/CharacterProgressBarView.h"

#include "Kavo/Bingo/Common/BingoUtils.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Bingo::Character {

COMPONENT(CharacterChargerDotView);
COMPONENT(CharacterProgressBarView);

static const ClassLogger Log("CharacterProgressBarView");

static constexpr double BlinkSeconds = 0.2;
static constexpr double ChargeFlightSeconds = 1;
// The share of the way after which the charge begins to vanish.
static constexpr double ChargeVanishesAt = 0.92;

void CharacterChargerDotView::Set(bool isOn) {
    // Ends a running flash first, as it would otherwise switch the dot and fade its highlight
    // later on.
    _blink.Kill();
    _isOn = isOn;
    Settle();
}

void CharacterChargerDotView::Settle() {
    // A kill can also reach this while the view is going away, so the shapes may be gone.
    if (_on && _highlight) {
        _on->Owner().SetActive(_isOn);
        _highlight->Colour.A = 0;
    }
}

Task<> CharacterChargerDotView::BlinkAsync(bool isOn, CancellationToken token) {
    // A dot that is already on its way to this state isn't started again. The caller gets a
    // finished task, even if the flash is still running.
    if (_isOn == isOn) {
        return ReadyTask();
    }
    // Comes before the new state is stored, so that the old flash settles on the old state.
    _blink.Kill();
    _isOn = isOn;
    // Brightens for 0.1 seconds, switches the dot while the highlight covers it, and fades for
    // another 0.1.
    _blink = Sequence()
                 .Append(Tween::Fade(_highlight, 1, BlinkSeconds / 2))
                 .Call([on = &_on->Owner(), isOn] { on->SetActive(isOn); })
                 .Append(Tween::Fade(_highlight, 0, BlinkSeconds / 2))
                 .LinkTo(this)
                 .OnKill(this, &CharacterChargerDotView::Settle);
    return _blink.Done(std::move(token));
}

void CharacterProgressBarView::Initialize(int steps, const std::string& letter) {
    // Stops an earlier animation, which could otherwise light dots again after they have been
    // emptied.
    _progress.Cancel();
    // With 5 dots, 7 steps become 5 and -1 becomes 0. The cast needs the lower limit, as a
    // negative number would turn into a huge one.
    _steps = std::min(static_cast<std::size_t>(std::max(steps, 0)), _dots.size());
    const auto colour = BingoUtils::GetLetterColour(letter);
    for (std::size_t i = 0; i < _dots.size(); i++) {
        _dots[i]->Owner().SetActive(i < _steps);
        _dots[i]->Paint(colour);
        _dots[i]->Set(false);
    }
    _letter->Text = letter;
    _letterGround->Fill = colour;
    _letterHit->Colour = colour;
    _lastStep->SetActive(false);
    _charge->SetActive(false);
}

void CharacterProgressBarView::SetReward(const std::optional<SkuItemDataModel>& reward) {
    const auto known = _reward->IconSettings->AvailableSkuIds();
    const bool isKnown = reward && std::ranges::find(known, SkuExtensions::GetSkuId(*reward)) != known.end();
    _reward->Owner().SetActive(isKnown);
    if (isKnown) {
        _reward->SetSku(*reward);
    }
}

void CharacterProgressBarView::SetProgress(int progress, bool isCompleted, const CancellationToken& token) {
    _progress.Cancel();
    // Tied to the caller's token, so the animation ends with the caller as well as with the next
    // call.
    _progress = CancellationSource(token);
    const auto steps = std::min(static_cast<std::size_t>(std::max(progress, 0)), _steps);
    auto running = _progress.Token();
    Forget(isCompleted ? ShowCompletionAsync(steps, running) : ShowProgressAsync(steps, running), Log, running);
}

Task<> CharacterProgressBarView::ShowProgressAsync(std::size_t progress, CancellationToken token) {
    std::vector<Task<>> blinks;
    for (std::size_t i = 0; i < _steps; i++) {
        if (i < progress) {
            // All flashes start in this loop and run together. Dots beyond the progress go out at
            // once, without a flash.
            blinks.push_back(_dots[i]->BlinkAsync(true, token));
        } else {
            _dots[i]->Set(false);
        }
    }
    co_await WhenAll(std::move(blinks));
    // Waits for the flashes, so the mark for the last step appears after the dots. With 5 steps it
    // is shown at progress 4 only.
    ShowLastStep(progress);
}

Task<> CharacterProgressBarView::ShowCompletionAsync(std::size_t remainder, CancellationToken token) {
    _lastStep->SetActive(false);
    co_await ShowProgressAsync(_steps, token);
    co_await Delay(_fullSeconds, token);
    for (std::size_t i = 0; i < _steps; i++) {
        // Dots below the remainder are lit already and stay so. With 5 steps and a remainder of 2,
        // all five light up, and then the last three go out.
        Forget(_dots[i]->BlinkAsync(i < remainder, token), Log, token);
    }
    ShowLastStep(remainder);
}

void CharacterProgressBarView::ReactToHit() {
    // Stopped first, so that marks landing in quick succession each start the reaction from its
    // beginning.
    _reaction->Stop();
    _reaction->Play();
    _letterHit->Clear();
    _letterHit->Stop();
    _letterHit->Play();
}

Task<> CharacterProgressBarView::PlayRewardReleaseAsync(SkuItemDataModel reward, CancellationToken token) {
    _rewardRelease->SetSku(reward);
    co_await _rewardRelease->PlayAsync(std::move(token));
}

Task<> CharacterProgressBarView::PlayPowerUpChargeAsync(CancellationToken token) {
    _flight.Kill();
    // Switched off and on again, so that its trail begins anew.
    _charge->SetActive(false);
    _charge->OwnTransform().SetLocalScale(0);
    _chargePath->Initialize();
    _charge->SetActive(true);
    constexpr double scaleInSeconds = 0.1;
    // The path is eased with InQuad, where the way covered is the square of the time. 0.92 of the
    // way is thus reached after about 0.959 of the flight, which is 1.059 seconds with the 0.1 for
    // growing.
    const double vanishing = scaleInSeconds + ChargeFlightSeconds * std::sqrt(ChargeVanishesAt);
    _flight = Sequence()
                  .Append(Tween::Scale(_charge, 1, scaleInSeconds).Eased(Ease::InOutBack))
                  .Append(Tween::Member(_chargePath, &MultiPointsPathTweener::Progress, 1, ChargeFlightSeconds)
                              .Eased(Ease::InQuad))
                  .Insert(vanishing, Tween::Scale(_charge, 0, 0.075).Eased(Ease::OutSine))
                  .LinkTo(this);
    co_await _flight.Done(std::move(token));
    auto next = std::ranges::find_if(_dots, [](const auto& dot) { return !dot->IsOn(); });
    // When the bar is full, the first unlit dot may be a hidden one beyond its steps, or there may
    // be none. No hit is shown then.
    if (next != _dots.end() && (*next)->Owner().IsActiveSelf()) {
        _dotHit->OwnTransform().SetPosition((*next)->OwnTransform().Position());
        _dotHit->Stop();
        _dotHit->Play();
    }
}

}  // namespace Kavo::Bingo::Character
