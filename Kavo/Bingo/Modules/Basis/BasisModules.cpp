/*
 * Puts together the list of a room's basic modules. Every call makes new objects, so the lists of
 * two callers share no module. The welcome round variants stand in the same list as the ordinary
 * modules: no condition is tested here, so the caller gets both round chest modules and both
 * social modules.
 */
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallerFtueModule.h"
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallerModule.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/BingoCardsModule.h"
#include "Kavo/Bingo/Modules/Basis/Character/CharacterModule.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpsModule.h"
#include "Kavo/Bingo/Modules/Basis/RoomTarget/RoomTargetModule.h"
#include "Kavo/Bingo/Modules/Basis/RoundChest/RoundChestModule.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/RoundLastChanceModule.h"
#include "Kavo/Bingo/Modules/Basis/RoundOverAnimation/RoundOverAnimationModule.h"
#include "Kavo/Bingo/Modules/Basis/Social/SocialModule.h"
#include "Kavo/Bingo/Modules/ModuleLists.h"

namespace Kavo::Bingo {

ModuleList BasisModules() {
    // WelcomeRoundChestModule and WelcomeRoundSocialModule have no include of their own; they come
    // with the headers of RoundChestModule and SocialModule.
    return {
        Make<BingoCards::BingoCardsModule>(),

        Make<BallCaller::BallCallerModule>(),

        Make<BallCaller::BallCallerFtueModule>(),

        Make<RoundLastChance::RoundLastChanceModule>(),

        Make<RoundOverAnimation::RoundOverAnimationModule>(),

        Make<RoomTarget::RoomTargetModule>(),

        Make<RoundChest::RoundChestModule>(),

        Make<RoundChest::WelcomeRoundChestModule>(),

        Make<PowerUps::PowerUpsModule>(),

        Make<Character::CharacterModule>(),

        Make<Social::SocialModule>(),

        Make<Social::WelcomeRoundSocialModule>(),
    };
}

}  // namespace Kavo::Bingo
