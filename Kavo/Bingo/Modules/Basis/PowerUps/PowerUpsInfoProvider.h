/*
 * Answers whether a room has power-ups, under which skin and whether they are locked, and tells
 * where their assets are. Collect turns the power-ups part of the room's modules data into an
 * optional model, and that one optional decides both IsActive and the result that Collect returns.
 * Until Collect has seen such data, the model is empty and the module counts as inactive. The
 * asset paths depend on none of this: they are fixed names under one folder.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"

namespace Kavo::Bingo::PowerUps {

struct PowerUpsInfoModel {
    std::string SkinName;
    // True if the player has to come further first.
    bool IsLocked = false;
};

class IPowerUpsInfoProvider : public Room::IModuleInfoProvider {
public:
    // Empty in rooms without power-ups.
    virtual const std::optional<PowerUpsInfoModel>& InfoModel() const = 0;
};

class PowerUpsInfoProvider final : public Object, public IPowerUpsInfoProvider, public Room::IModuleCollector {
public:
    const std::optional<PowerUpsInfoModel>& InfoModel() const override { return _infoModel; }
    bool IsActive() const override { return _infoModel.has_value(); }
    std::string Id() const override { return "powerUps"; }
    Room::ModuleType Type() const override { return Room::ModuleType::Basis; }
    Room::CollectResult Collect(const Room::RoomModulesDataModel& modules, Room::ModuleUpdateSource) override {
        // Data without power-ups leaves the earlier model as it is, so a module that has become
        // active stays active. A missing skin name becomes an empty string.
        if (modules.PowerUps) {
            _infoModel = PowerUpsInfoModel{modules.PowerUps->SkinName.value_or(""), modules.PowerUps->IsLocked};
        }
        return {Id(), Type(), IsActive()};
    }

private:
    std::optional<PowerUpsInfoModel> _infoModel;
};

class IPowerUpsAssetPathProvider {
public:
    virtual ~IPowerUpsAssetPathProvider() = default;
    virtual std::string ChargerView() const = 0;
    virtual std::string FlyingObjectSettings() const = 0;
    virtual std::string PowerUpDaubChargeFlyingView() const = 0;
};

class PowerUpsAssetPathProvider final : public Object,
                                        public IPowerUpsAssetPathProvider,
                                        public Room::IModulePreloadAssetPathProvider {
public:
    std::string ChargerView() const override { return Path("PowerUpChargerView"); }
    std::string FlyingObjectSettings() const override { return Path("PowerUpFlyingObjectByTypeSettings"); }
    std::string PowerUpDaubChargeFlyingView() const override { return Path("PowerUpDaubChargeFlyingView"); }
    std::vector<std::string> GetMandatoryAssets() const override {
        // FlyingObjectSettings isn't in this list, so its users can't count on the preload.
        return {ChargerView(), PowerUpDaubChargeFlyingView()};
    }

private:
    static std::string Path(const std::string& name) { return "BingoRoom/Prefabs/RoomBasis/PowerUps/" + name; }
};

}  // namespace Kavo::Bingo::PowerUps
