/*
 * Holds what the room's data says about the character and tells the room whether this module takes
 * part. Collect fills the model, and the module counts as active from then on.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/Character/ICharacterChargeService.h"

namespace Kavo::Bingo::Character {

class CharacterInfoProvider final : public Object, public ICharacterInfoProvider, public Room::IModuleCollector {
public:
    const std::optional<CharacterInfoModel>& InfoModel() const override { return _infoModel; }
    bool IsActive() const override { return _infoModel.has_value(); }
    std::string Id() const override { return "character"; }
    Room::ModuleType Type() const override { return Room::ModuleType::Basis; }
    Room::CollectResult Collect(const Room::RoomModulesDataModel& modules, Room::ModuleUpdateSource) override {
        // Data without a character leaves an earlier model as it is, so the module stays active
        // once it has been.
        if (modules.Character) {
            _infoModel = CharacterInfoModel{modules.Character->CharacterName, modules.Character->ShouldCharge};
        }
        // Built after the model is stored, since IsActive() looks at it.
        return {Id(), Type(), IsActive()};
    }

private:
    std::optional<CharacterInfoModel> _infoModel;
};

}  // namespace Kavo::Bingo::Character
