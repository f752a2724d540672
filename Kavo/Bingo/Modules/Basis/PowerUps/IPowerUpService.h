#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/DaubSource.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"

namespace Kavo::Bingo::PowerUps {

// The round's power-ups. Each is charged by the player's valid daubs and fires when it is full, then the next one takes
// its place. They are the same objects as in the round's data, so everybody sees when a super-charger lowers the daubs
// that they need.
class IPowerUpService {
public:
    virtual ~IPowerUpService() = default;
    // Raised with the number of daubs so far, and with the number that the power-up needs.
    virtual Event<int, int>& PowerUpProgressUpdated() = 0;
    // Raised for the round's first power-up.
    virtual Event<Ref<Round::PowerUpDataModel>>& PowerUpChargerInitiated() = 0;
    virtual Event<Ref<Round::PowerUpDataModel>>& PowerUpChanged() = 0;
    // Raised when the power-up is full, while it is still the current one.
    virtual Event<Ref<Round::PowerUpDataModel>>& PowerUpReady() = 0;
    virtual Event<>& PowerUpQueueEmpty() = 0;
    // The power-up that is being charged; null when there is none.
    virtual Ref<Round::PowerUpDataModel> CurrentPowerUp() const = 0;
    // All power-ups of the round, also those that were used. Empty before the start.
    virtual const std::vector<Ref<Round::PowerUpDataModel>>& PowerUpsCollection() const = 0;
    virtual void Start(const Round::PowerUpsDataModel& powerUps) = 0;
    virtual void Stop() = 0;
    // From now on each power-up needs so many daubs less, but at least one. If the current one has enough already, it
    // fires with the next daub.
    virtual void ApplySuperCharger(int amount) = 0;
    virtual bool ShouldCharge(BingoCards::DaubSource source) const = 0;
};

}  // namespace Kavo::Bingo::PowerUps
