/*
 * Declares the score provider that turns a chain into character charge counts, using the charge
 * service for letter, step and cycle and the info provider for whether to charge at all.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/Character/ICharacterChargeService.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CellScores/CellScores.h"

namespace Kavo::Bingo::LastChanceCannon {

// Counts the steps by which the chain charges the room's character. The character module registers this provider.
class CharacterChargeScoreProvider final : public Object, public ICellScoreProvider {
public:
    CharacterChargeScoreProvider(Ref<Character::ICharacterChargeService> chargeService,
                                 Ref<Character::ICharacterInfoProvider> characterInfoProvider)
        : _chargeService(std::move(chargeService)), _characterInfoProvider(std::move(characterInfoProvider)) {}
    const char* Name() const override { return "CharacterCharge"; }
    // Reads only `cards` and `chain`. The order of the chain matters, because each matching cell
    // builds on the step before it.
    void CollectCounts(const BingoCardList& cards, const ICardCell& cell, const PatternsByCard& patterns,
                       const DaubChain& chain, std::vector<CellScoreCount>& output) const override;

private:
    Ref<Character::ICharacterChargeService> _chargeService;
    Ref<Character::ICharacterInfoProvider> _characterInfoProvider;
};

}  // namespace Kavo::Bingo::LastChanceCannon
