#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Controllers/BingoCardsLayoutController.h"
#include "Kavo/Bingo/Modules/Core/Room/Assets/FallbackPathResolver.h"
#include "Kavo/Bingo/Modules/Plugins/SearchIt/SearchItInfoProvider.h"
#include "Kavo/Bingo/Modules/Plugins/SearchIt/SearchItRoundConfigService.h"

namespace Kavo::Bingo::SearchIt {

// Finds the templates of the hidden things and their panel. Each skin has things of its own.
class SearchItAssetPathProvider final : public Object, public Room::IModulePreloadAssetPathProvider {
public:
    SearchItAssetPathProvider(Ref<ISearchItInfoProvider> infoProvider, Ref<Room::IResourceLocator> resourceLocator)
        : _infoProvider(std::move(infoProvider)), _resourceLocator(std::move(resourceLocator)) {}

    std::string ProgressPanelView() const { return Skin() + "/Progress/Prefabs/SearchItProgressPanelView.prefab"; }
    // Empty for a type that the skin lacks.
    std::optional<std::string> TryGetItemView(const std::string& type) const;
    std::vector<std::string> GetMandatoryAssets() const override;

private:
    std::string Skin() const;
    std::string Items() const { return Skin() + "/Items/Prefabs/"; }

    Ref<ISearchItInfoProvider> _infoProvider;
    Ref<Room::IResourceLocator> _resourceLocator;
};

// Adds a panel to each card that shows how many things have to be found, and how many are. Fails for a round that can't
// be played.
class SearchItProgressPanelDecorator final : public Object, public BingoCards::IBingoCardDecorator {
public:
    SearchItProgressPanelDecorator(Ref<SearchItAssetPathProvider> assetPathProvider,
                                   Ref<SearchItRoundConfigService> roundConfig, Ref<IAssetLoader> assetLoader)
        : _assetPathProvider(std::move(assetPathProvider)),
          _roundConfig(std::move(roundConfig)),
          _assetLoader(std::move(assetLoader)) {}
    Task<> DecorateAsync(BingoCards::BingoCardList cards, CancellationToken token) override;

private:
    Ref<SearchItAssetPathProvider> _assetPathProvider;
    Ref<SearchItRoundConfigService> _roundConfig;
    Ref<IAssetLoader> _assetLoader;
};

}  // namespace Kavo::Bingo::SearchIt
