/*
 * Declares a cheats tab whose button plays a hint through an animator that it receives lazily.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/RoundLastChance/TamboTimeHintAnimator.h"
#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"

namespace Kavo::Bingo::RoundLastChance {

class TamboTimeCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    TamboTimeCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Lazy<TamboTimeHintAnimator> animator)
        : BaseCheatsTabHandler(std::move(registry)), _animator(std::move(animator)) {}

private:
    std::string TabId() const override { return "TamboTime"; }
    void BuildContent() override;

    // Lazy, so that the tab can be constructed without the animator, which is needed only on a
    // press.
    Lazy<TamboTimeHintAnimator> _animator;
};

}  // namespace Kavo::Bingo::RoundLastChance
