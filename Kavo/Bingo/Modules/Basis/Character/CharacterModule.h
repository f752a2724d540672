#pragma once

#include "Kavo/Bingo/Modules/Basis/Character/CharacterInfoProvider.h"

namespace Kavo::Bingo::Character {

class CharacterModuleController final : public Room::ModuleControllerBase {
public:
    explicit CharacterModuleController(Ref<ICharacterInfoProvider> infoProvider)
        : _infoProvider(std::move(infoProvider)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;

    Ref<ICharacterInfoProvider> _infoProvider;
};

// The friend who sits beside the balls. In most rooms daubs of one column charge it, and it brings rewards.
class CharacterModule final : public Room::ModuleBase<CharacterModule, CharacterInfoProvider, ICharacterInfoProvider> {
public:
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::Character
