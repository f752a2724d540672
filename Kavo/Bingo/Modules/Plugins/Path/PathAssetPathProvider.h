#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Controllers/BingoCardsLayoutController.h"
#include "Kavo/Bingo/Modules/Core/Room/Assets/FallbackPathResolver.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathRoundConfigService.h"

namespace Kavo::Bingo::Path {

// Finds the templates of the paths' views. Each variant may have a skin of its own.
class PathAssetPathProvider final : public Object, public Room::IModulePreloadAssetPathProvider {
public:
    PathAssetPathProvider(Ref<IPathInfoProvider> infoProvider, Ref<Room::IFallbackPathResolver> fallbackPathResolver)
        : _infoProvider(std::move(infoProvider)), _fallbackPathResolver(std::move(fallbackPathResolver)) {}

    std::string CharacterView() const { return InSkin("Characters/Prefabs/PathCharacterView.prefab"); }
    std::string TargetView() const { return InSkin("Targets/Prefabs/PathTargetView.prefab"); }
    std::string ProgressPanelView() const { return InSkin("Progress/Prefabs/PathProgressPanelView.prefab"); }
    std::vector<std::string> GetMandatoryAssets() const override;

private:
    std::string InSkin(const std::string& file) const;

    Ref<IPathInfoProvider> _infoProvider;
    Ref<Room::IFallbackPathResolver> _fallbackPathResolver;
};

// In rooms where one character has many targets, adds a panel to each card that shows how many it has reached. Fails
// for a round that can't be won, so that the player leaves it before it begins.
class PathProgressPanelDecorator final : public Object, public BingoCards::IBingoCardDecorator {
public:
    PathProgressPanelDecorator(Ref<IPathInfoProvider> infoProvider, Ref<PathAssetPathProvider> assetPathProvider,
                               Ref<PathRoundConfigService> roundConfig, Ref<PathBingoCalculator> calculator,
                               Ref<IAssetLoader> assetLoader)
        : _infoProvider(std::move(infoProvider)),
          _assetPathProvider(std::move(assetPathProvider)),
          _roundConfig(std::move(roundConfig)),
          _calculator(std::move(calculator)),
          _assetLoader(std::move(assetLoader)) {}
    Task<> DecorateAsync(BingoCards::BingoCardList cards, CancellationToken token) override;

private:
    Ref<IPathInfoProvider> _infoProvider;
    Ref<PathAssetPathProvider> _assetPathProvider;
    Ref<PathRoundConfigService> _roundConfig;
    Ref<PathBingoCalculator> _calculator;
    Ref<IAssetLoader> _assetLoader;
};

}  // namespace Kavo::Bingo::Path
