#pragma once

#include "App/Testing/TestApp.h"
#include "Engine/UI/Label.h"
#include "Engine/UI/Screen.h"
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallerView.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Cell/CardCellView.h"
#include "Kavo/Features/Ftue/IFtueProgressService.h"
#include "Kavo/Features/Room/Events/GlobalRoundEvents.h"

namespace App {

using Kavo::Bingo::BallCaller::BallCallerView;
using Kavo::Bingo::BingoCards::CardCellView;
using Kavo::Bingo::BingoCards::RegularDauberView;

// Plays in the whole program by taps on the picture, as a player does.
class PlayerFixture : public testing::Test {
protected:
    explicit PlayerFixture(TestPlayer player = TestPlayer::Regular, std::vector<std::string> features = {})
        : _app(player, "", std::move(features)) {
        _game.Step(2);
        _powerUpUsed = _app.Resolve<IEventBus>()->Subscribe<Kavo::Features::Room::GlobalPowerUpUsedEvent>(
            [this](const auto& event) { _usedPowerUps.insert(event.PowerUpType); });
        _daubed = _app.Resolve<IEventBus>()->Subscribe<Kavo::Features::Room::GlobalDaubEvent>(
            [this](const auto& event) { _wasHelped |= event.Source.ends_with("PowerUp"); });
    }

    template <class T>
    std::vector<Handle<T>> All() const {
        return _app.All<T>();
    }
    // Runs frames until the condition holds or the time is over. Returns whether the condition holds.
    template <class Condition>
    bool StepUntil(Condition condition, double seconds) {
        for (double time = 0; time < seconds && !condition(); time += 0.2) {
            _game.StepFrame(0.2);
        }
        return condition();
    }
    bool IsInLobby() const { return _app.IsInLobby(); }
    int Coins() const { return _app.Coins(); }
    // Daubs what was called on the first cards, and collects what that brings, until the room is left or the time is
    // over.
    void Play(std::size_t cardCount = 2, double seconds = 150) {
        std::set<std::string> called;
        StepUntil(
            [&] {
                auto ball = CalledNumber();
                if (called.insert(ball).second) {
                    StepUntil([] { return false; }, 0.7);  // the first ball comes before the cards are in their places
                    auto cells = All<CardCellView>();
                    cells.resize(std::min(cells.size(), cardCount * 25));
                    for (const auto& cell : cells) {
                        if (cell->IsTappable() && called.contains(cell->NumberText()->Text)) {
                            _game.Tap(cell);
                        }
                    }
                }
                if (IsShown("_clickPrompt")) {
                    _game.Tap("_clickPrompt/_continueButton");
                    StepUntil([] { return false; }, 1);  // two taps in a row would hurry the summary
                }
                if (IsShown("_exitButton")) {
                    StepUntil([] { return false; }, 1);  // the button's panel may be on its way in or out
                    if (IsShown("_exitButton")) {
                        _game.Tap("_exitButton");
                        _hadLastChance = true;
                    }
                }
                return IsInLobby();
            },
            seconds);
    }
    std::string CalledNumber() {
        if (!_called) {
            auto callers = All<BallCallerView>();
            _called = callers.empty() ? Handle<Label>() : callers[0]->Owner().Find("Window/_ball/Number")->Get<Label>();
        }
        return _called ? _called->Text : "";
    }

    bool IsShown(const std::string& path) const {
        const auto object = _game.World->Find(path);
        return object && object->IsActiveInHierarchy() && Screen::Current().PointOf(*object).Y > 0;
    }
    // Completes all tutorials and moves the player to that room.
    void SetRoom(int number) {
        for (const auto* step : Kavo::Features::Ftue::FtueStepKey::All) {
            _app.Resolve<Kavo::Features::Ftue::IFtueProgressService>()->CompleteStep(step);
        }
        EXPECT_TRUE(RunCommand(*_app.Commands, "setRoom", "{\"room\":" + std::to_string(number) + "}"));
        _game.Step(1);
    }
    std::vector<Handle<CardCellView>> TappableCells() const {
        auto cells = All<CardCellView>();
        std::erase_if(cells, [](const auto& cell) { return !cell->IsTappable(); });
        return cells;
    }

    Handle<Label> _called;
    bool _wasHelped = false;
    bool _hadLastChance = false;
    std::set<std::string> _usedPowerUps;
    TestApp _app;
    TestGame& _game = _app.Game;
    Subscription _powerUpUsed;
    Subscription _daubed;
};

}  // namespace App
