/*
 * Turns feelings into triggers and values of the state animator, and fills idle time with
 * pastimes. The animator reports back: entering Idle sets a time for the next pastime, and the
 * updates that follow start it once that time has come.
 */
#include "Kavo/Bingo/Modules/Basis/Character/CharacterFigure.h"

namespace Kavo::Bingo::Character {

COMPONENT(CharacterFigure);

static constexpr auto IdleState = "Idle";

void CharacterFigure::OnCreated() {
    Component::OnCreated();
    _stateEntered = _animator->StateEntered.Subscribe(this, &CharacterFigure::OnStateEntered);
    _stateUpdated = _animator->StateUpdated.Subscribe(this, &CharacterFigure::OnStateUpdated);
}

void CharacterFigure::Show(CharacterAnimationState state) {
    using enum CharacterAnimationState;
    // The two outcomes of a last chance mean nothing without one, so they are dropped here. All
    // other states pass.
    if (_isOptimistic || (state != Satisfied && state != Disappointed)) {
        _animator->SetTrigger(Enums::Name(state));
    }
}

void CharacterFigure::SetOptimistic(bool isOptimistic) {
    _isOptimistic = isOptimistic;
    _animator->SetValue("isOptimistic", isOptimistic);
}

void CharacterFigure::Restart() {
    // Cleared together with the animator, so that outcomes are held back again until the next
    // SetOptimistic(true).
    _isOptimistic = false;
    _animator->Rebind();
}

void CharacterFigure::OnStateEntered(const std::string& state) {
    // Any new state calls off the planned pastime, so a feeling that interrupts Idle starts the
    // wait anew. If Idle is entered at second 10 and the draw is 5, the pastime is due at second
    // 15.
    _nextPastimeAt.reset();
    if (state == IdleState && !_pastimes.empty()) {
        _nextPastimeAt = FrameClockOfProcess().Scaled() + _random.NextFloat(_idleSeconds.X, _idleSeconds.Y);
    }
}

// Plays a pastime when it is due, never the same one twice in a row.
void CharacterFigure::OnStateUpdated(const std::string&) {
    if (!_isLively || !_nextPastimeAt || FrameClockOfProcess().Scaled() < *_nextPastimeAt) {
        return;
    }
    // Keeps the trigger from being set again in each update until the animator has left Idle.
    _nextPastimeAt.reset();
    auto others = _pastimes;
    // A single pastime has to repeat, since nothing would be left to draw from without it.
    if (others.size() > 1) {
        std::erase(others, _lastPastime);
    }
    _lastPastime = others[static_cast<std::size_t>(_random.Next(static_cast<int>(others.size())))];
    _animator->SetTrigger(_lastPastime);
}

}  // namespace Kavo::Bingo::Character
