/*
 * Chooses the extra behaviour that goes with a daub by the type of the power-up. The provider
 * keeps the actions in the order in which it got them, asks them one after another whether they
 * accept the type, and returns the first that does, ready to be run with a card and a cell. A type
 * that nobody accepts is reported and still yields an action, whose task is already complete, so
 * callers need no null check.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/PowerUpType.h"

namespace Kavo::Bingo::PowerUps {

// What a plug-in does with a cell besides daubing it, for the power-ups that it names.
class IDaubAction {
public:
    virtual ~IDaubAction() = default;
    virtual bool IsApplicable(Round::PowerUpType powerUpType) const = 0;
    virtual Task<> ExecuteAsync(Ref<BingoCards::IBingoCard> card, Ref<BingoCards::ICardCell> cell,
                                CancellationToken token) = 0;
};

class NullDaubAction final : public Object, public IDaubAction {
public:
    bool IsApplicable(Round::PowerUpType) const override { return false; }
    Task<> ExecuteAsync(Ref<BingoCards::IBingoCard>, Ref<BingoCards::ICardCell>, CancellationToken) override {
        return ReadyTask();
    }
};

class IDaubActionProvider {
public:
    virtual ~IDaubActionProvider() = default;
    // Returns the first action that is applicable, else one that does nothing.
    virtual Ref<IDaubAction> GetAction(Round::PowerUpType powerUpType) const = 0;
};

class DaubActionProvider final : public Object, public IDaubActionProvider {
public:
    explicit DaubActionProvider(std::vector<Ref<IDaubAction>> actions) : _actions(std::move(actions)) {}
    Ref<IDaubAction> GetAction(Round::PowerUpType powerUpType) const override {
        // The order of the list settles overlaps: if the second and the third action both accept
        // the type, the second is returned and the third isn't asked.
        auto found =
            std::ranges::find_if(_actions, [&](const auto& action) { return action->IsApplicable(powerUpType); });
        if (found != _actions.end()) {
            return *found;
        }
        // An empty list ends here too. The action that the message calls EmptyDaubAction is the
        // NullDaubAction made below.
        ErrorHandler::Report(Errors::Bingo::PowerUps::DaubActionNotFoundWarning,
                             Text::Format("Can not find applicable DaubAction for PowerUpType: {0}. EmptyDaubAction "
                                          "will be used.",
                                          powerUpType));
        return Make<NullDaubAction>();
    }

private:
    std::vector<Ref<IDaubAction>> _actions;
};

}  // namespace Kavo::Bingo::PowerUps
