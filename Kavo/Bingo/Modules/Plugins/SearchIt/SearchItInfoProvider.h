/*
 * Tells the room whether SearchIt takes part and with which skin. Collect() takes both from the
 * room's module data, and the getters return what it stored; until then the module is inactive.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"

namespace Kavo::Bingo::SearchIt {

class ISearchItInfoProvider : public Room::IModuleInfoProvider {
public:
    // Empty for the default one.
    virtual const std::string& SkinName() const = 0;
};

// Active in rooms whose cards hide things.
class SearchItInfoProvider final : public Object, public ISearchItInfoProvider, public Room::IModuleCollector {
public:
    bool IsActive() const override { return _isActive; }
    std::string Id() const override { return "searchIt"; }
    Room::ModuleType Type() const override { return Room::ModuleType::PlugIn; }
    const std::string& SkinName() const override { return _skinName; }
    // The skin comes from the same data as the flag. Data without a SearchIt part changes neither
    // field.
    Room::CollectResult Collect(const Room::RoomModulesDataModel& modules, Room::ModuleUpdateSource) override {
        if (modules.SearchIt) {
            _isActive = true;
            _skinName = modules.SearchIt->SkinName;
        }
        return {Id(), Type(), _isActive};
    }

private:
    bool _isActive = false;
    std::string _skinName;
};

}  // namespace Kavo::Bingo::SearchIt
