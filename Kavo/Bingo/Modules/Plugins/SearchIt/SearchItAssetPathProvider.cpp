/*
 * Builds the paths of the templates from the name of the current skin, and puts a progress panel
 * with one slot per wanted item on each card.
 */
#include "Kavo/Bingo/Modules/Plugins/SearchIt/SearchItAssetPathProvider.h"

#include "Kavo/Bingo/Common/Views/ItemSlotsView.h"

namespace Kavo::Bingo::SearchIt {

std::string SearchItAssetPathProvider::Skin() const {
    const auto& name = _infoProvider->SkinName();
    return "BingoRoom/Skins/SearchIt/" + (name.empty() ? "Default" : name);
}

std::optional<std::string> SearchItAssetPathProvider::TryGetItemView(const std::string& type) const {
    auto key = Items() + type + ".prefab";
    // Without the first check an empty type would look for a file called just ".prefab".
    return !type.empty() && _resourceLocator->IsResourceExist(key) ? std::optional(std::move(key)) : std::nullopt;
}

std::vector<std::string> SearchItAssetPathProvider::GetMandatoryAssets() const {
    auto assets = _resourceLocator->GetResourcesByPrefix(Items());
    assets.push_back(ProgressPanelView());
    return assets;
}

Task<> SearchItProgressPanelDecorator::DecorateAsync(BingoCards::BingoCardList cards, CancellationToken token) {
    std::vector<int> ids;
    for (const auto& card : cards) {
        ids.push_back(card->Id());
    }
    // Comes before the first panel is created, so a round that fails the check leaves no panels
    // behind.
    _roundConfig->Check(ids);
    for (const auto& card : cards) {
        const auto panel = co_await _assetLoader->InstantiateAsync(
            _assetPathProvider->ProgressPanelView(), &card->View()->Layout()->BottomPanelContainer()->Owner(), token);
        // The wait may have outlasted the round, so this comes before the panel is touched.
        token.ThrowIfCancelled();
        if (panel) {
            panel->Get<ItemSlotsView>()->SetSlotCount(_roundConfig->TargetAmount());
        }
    }
}

}  // namespace Kavo::Bingo::SearchIt
