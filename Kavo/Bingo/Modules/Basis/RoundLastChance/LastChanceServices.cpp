/*
 * Keeps what the activities of one last chance share: who takes part, who may play right now, how
 * long the player may stay idle, and which shots the round has. ToShots turns the round's cannon
 * data into the list that SetShots stores, and RecordSelectedOutcome then notes what became of
 * each shot. Apart from that, the candies still active on the cards have their targets resolved
 * anew by the power-up resolver.
 */
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceServices.h"

namespace Kavo::Bingo::RoundLastChance {

Subscription RoundLastChanceActivitiesRegistry::Register(RoundLastChanceActivitySlotId slotId,
                                                         RoundLastChanceActivity activity) {
    // A taken slot keeps its first activity: emplace changes nothing then, and the caller gets an
    // exception instead of a subscription.
    if (!_activities.emplace(slotId, std::move(activity)).second) {
        throw ArgumentError("slotId", Text::Format("{0} has an activity already.", Enums::Name(slotId)));
    }
    // The weak reference lets the subscription outlive the registry; ending it then does nothing.
    return Subscription([weak = Weak<RoundLastChanceActivitiesRegistry>(Self(this)), slotId] {
        if (auto self = weak.lock()) {
            self->_activities.erase(slotId);
        }
    });
}

Subscription LastChanceActivityLocksHandler::TryLockActivity(RoundLastChanceActivitySlotId) {
    // The exchange returns the old value: a first caller finds false, sets true and gets the
    // subscription that unlocks, while a second finds true and gets an empty one.
    return std::exchange(*_isLocked, true) ? Subscription()
                                           : Subscription([isLocked = _isLocked] { *isLocked = false; });
}

Task<> LastChanceAutoCloseTimer::WaitForTimeoutAsync(CancellationToken token) {
    Reset();
    // A reset during the delay only moves _end, so the rest is computed again after each wait.
    // Reset at second 298, the first delay still ends at 300, finds _end at 598 and waits 298
    // more.
    for (double left = AutoCloseTimeSeconds; left > 0; left = _end - FrameClockOfProcess().Scaled()) {
        co_await Delay(left, token);
    }
}

std::vector<Round::CannonShotDataModel> ToShots(const std::optional<Round::CannonDataModel>& cannon) {
    auto shots = cannon ? cannon->Shots : std::vector<Round::CannonShotDataModel>();
    std::ranges::stable_sort(shots, {}, &Round::CannonShotDataModel::ShotIndex);
    for (auto& shot : shots) {
        if (shot.Outcomes.empty()) {
            ErrorHandler::Report(
                Errors::Bingo::LastChanceCannon::ShotHasNoOutcomesWarning,
                Text::Format("Cannon shot {0} has no outcomes; defaulting to no bingo", shot.ShotIndex));
            shot.Outcomes.emplace_back();
        }
    }
    return shots;
}

void LastChanceConfigurationProvider::SetShots(std::vector<Round::CannonShotDataModel> shots) {
    _shots = std::move(shots);
    // Selections are kept by shot index and would otherwise be taken for those of the new shots.
    _outcomes.clear();
    _scoreTypes.clear();
}

void LastChanceConfigurationProvider::RecordSelectedOutcome(int shotIndex, int outcomeIndex, bool usedBingoScores) {
    _scoreTypes[shotIndex] = usedBingoScores;
    _outcomes[shotIndex] = outcomeIndex;
    // Raised last, so that listeners find both the outcome and the score type.
    _outcomeSelected.Raise();
}

void LastChanceCandyTargetsResolver::ResolveTargets(const BingoCards::BingoCardList& cards) {
    const auto& round = _roundData->RoundData();
    if (!round || !round->Experience || !round->Experience->Modifiers) {
        return;
    }
    std::set<int> seen;
    PowerUps::Targets targets;
    std::set<BingoCards::CardCellData> taken;
    for (const auto& card : cards) {
        for (const auto& cell : card->Cells()) {
            const auto& modifiers = cell->Modifiers();
            if (!modifiers.empty()) {
                taken.insert({card->Id(), cell->Index()});
            }
            if (!cell->IsModifierActive(BingoCards::ModifierType::Candy)) {
                continue;
            }
            auto candy = std::ranges::find(modifiers, BingoCards::ModifierType::Candy,
                                           [](const auto& modifier) { return modifier->Type; });
            const auto& all = *round->Experience->Modifiers;
            auto found =
                std::ranges::find(all, (*candy)->ExperienceId, &Round::ModifierExperienceDataModel::ExperienceId);
            // Candies of the same experience add its targets once: with two cells of experience 5,
            // the second insert fails.
            if (found != all.end() && seen.insert(found->ExperienceId).second && found->Details &&
                found->Details->Targets) {
                std::ranges::copy(*found->Details->Targets, std::back_inserter(targets));
            }
        }
    }
    // `targets` holds the round's own objects, so the round's data changes when the candies get other cells.
    if (!targets.empty()) {
        // Has to follow the whole loop, as only then are the modified cells of all cards excluded.
        _resolver->Resolve(targets, cards, {.CanUseOtherCards = true, .ExcludedCells = std::move(taken)});
    }
}

}  // namespace Kavo::Bingo::RoundLastChance
