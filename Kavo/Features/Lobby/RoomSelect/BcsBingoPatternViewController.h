/*
 * Shows the room's bingo pattern in two stages: Initialize draws it still, and the animation
 * starts once the popup has appeared.
 */
#pragma once

#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Features/Lobby/RoomSelect/CurrentRoomPattern.h"
#include "Kavo/Features/Lobby/RoomSelect/Views/BcsBingoPatternView.h"

namespace Kavo::Features::Lobby {

// Shows what wins a bingo in the current room.
class BcsBingoPatternViewController final : public ViewController<BcsBingoPatternView>, public IInitializable {
public:
    explicit BcsBingoPatternViewController(Ref<CurrentRoomPattern> pattern) : _pattern(std::move(pattern)) {}

    void Initialize() override {
        AddDisposable(View()->PopupAppeared.Subscribe(this, &BcsBingoPatternViewController::OnAppeared));
        View()->ShowPattern(_pattern->Type());
        // A new pattern waits on its first frame until OnAppeared plays the animation, which is
        // told about the novelty too.
        if (_pattern->IsNew()) {
            View()->ShowFirstFrame();
        }
    }

private:
    void OnAppeared() { View()->PlayAnimation(_pattern->Type(), _pattern->IsNew()); }

    Ref<CurrentRoomPattern> _pattern;
};

}  // namespace Kavo::Features::Lobby
