/*
 * Takes the settings of this module out of the room's data and turns them into an active flag, a
 * skin name and the asset path of the frame. Collect fills the provider, and the path provider
 * reads the skin name from it through the interface. Collect therefore has to run before the path
 * is asked for, or the path is resolved with the name still empty.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Assets/FallbackPathResolver.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"

namespace Kavo::Bingo::XToGo {

class IXToGoInfoProvider : public Room::IModuleInfoProvider {
public:
    // Empty for the default one.
    virtual const std::string& IndicatorSkinName() const = 0;
};

class XToGoInfoProvider final : public Object, public IXToGoInfoProvider, public Room::IModuleCollector {
public:
    bool IsActive() const override { return _isActive; }
    std::string Id() const override { return "xToGo"; }
    Room::ModuleType Type() const override { return Room::ModuleType::PlugIn; }
    const std::string& IndicatorSkinName() const override { return _skinName; }
    Room::CollectResult Collect(const Room::RoomModulesDataModel& modules, Room::ModuleUpdateSource) override {
        // Data without settings for this module leaves the flag and the skin name as an earlier
        // call set them.
        if (modules.XToGo) {
            _isActive = true;
            // Settings without a skin name also replace an earlier name, with the empty one that
            // selects the default.
            _skinName = modules.XToGo->SkinName.value_or("");
        }
        return {Id(), Type(), _isActive};
    }

private:
    bool _isActive = false;
    std::string _skinName;
};

class XToGoAssetPathProvider final : public Object, public Room::IModulePreloadAssetPathProvider {
public:
    XToGoAssetPathProvider(Ref<IXToGoInfoProvider> infoProvider, Ref<Room::IFallbackPathResolver> fallbackPathResolver)
        : _infoProvider(std::move(infoProvider)), _fallbackPathResolver(std::move(fallbackPathResolver)) {}

    // The path is resolved anew on each call and not stored, so it follows the skin name of the
    // latest Collect.
    std::string IndicatorView() const {
        return _fallbackPathResolver->ResolveInSkin("BingoRoom/Skins/XToGo", {_infoProvider->IndicatorSkinName()},
                                                    "Prefabs/XToGoIndicatorView.prefab");
    }
    // Uses the same method as other callers do, so the asset listed for preloading has the path
    // they ask for, as long as the skin stays the same.
    std::vector<std::string> GetMandatoryAssets() const override { return {IndicatorView()}; }

private:
    Ref<IXToGoInfoProvider> _infoProvider;
    Ref<Room::IFallbackPathResolver> _fallbackPathResolver;
};

}  // namespace Kavo::Bingo::XToGo
