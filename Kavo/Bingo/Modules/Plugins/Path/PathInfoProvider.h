/*
 * Turns the path settings of a room into the model that tells which variant is played there.
 * Collecting fills the model, and the module counts as active from then on, because being active
 * means no more than having a model.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathModels.h"

namespace Kavo::Bingo::Path {

class IPathInfoProvider : public Room::IModuleInfoProvider {
public:
    // Empty until a room with paths was collected.
    virtual const std::optional<PathInfoModel>& InfoModel() const = 0;
};

// Active in rooms with settings for paths.
class PathInfoProvider final : public Object, public IPathInfoProvider, public Room::IModuleCollector {
public:
    bool IsActive() const override { return _infoModel.has_value(); }
    std::string Id() const override { return "path"; }
    Room::ModuleType Type() const override { return Room::ModuleType::PlugIn; }
    const std::optional<PathInfoModel>& InfoModel() const override { return _infoModel; }
    Room::CollectResult Collect(const Room::RoomModulesDataModel& modules, Room::ModuleUpdateSource) override {
        // Settings without paths leave the model as it is. The model is set before the result is
        // built, because the result reports IsActive.
        if (modules.Path) {
            _infoModel = PathDataConverter::ToInfoModel(*modules.Path);
        }
        return {Id(), Type(), IsActive()};
    }

private:
    std::optional<PathInfoModel> _infoModel;
};

}  // namespace Kavo::Bingo::Path
