/*
 * Picks the path views to load by the room's mechanic, and prepares the cards for the round.
 * DecorateAsync first makes sure that the round can be won at all, whatever the mechanic, and then
 * adds a progress panel to each card if the mechanic is OneToX.
 */
#include "Kavo/Bingo/Modules/Plugins/Path/PathAssetPathProvider.h"

#include "Kavo/Bingo/Common/Views/ItemSlotsView.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathCharacter.h"

namespace Kavo::Bingo::Path {

std::string PathAssetPathProvider::InSkin(const std::string& file) const {
    const auto& info = _infoProvider->InfoModel();
    return _fallbackPathResolver->ResolveInSkin("BingoRoom/Skins/Path", {info ? info->MechanicsName : ""}, file);
}

std::vector<std::string> PathAssetPathProvider::GetMandatoryAssets() const {
    const auto& info = _infoProvider->InfoModel();
    std::vector assets{CharacterView()};
    // Without an info model the character and the target are listed, but no progress panel. That
    // fits PathBingoCalculator, which then assumes OneToOne.
    if (!info || info->MechanicType != PathDtoMechanicType::Column) {
        assets.push_back(TargetView());
    }
    if (info && info->MechanicType == PathDtoMechanicType::OneToX) {
        assets.push_back(ProgressPanelView());
    }
    return assets;
}

Task<> PathProgressPanelDecorator::DecorateAsync(BingoCards::BingoCardList cards, CancellationToken token) {
    _roundConfig->Check();
    // A full card is the best that daubs can achieve. If no pattern is complete even then, the
    // round has no bingo to offer.
    if (_calculator->GetCompletedPatternIndexes(_roundConfig->RoundConfig(), CellSet::All()).empty()) {
        throw InvalidOperationError("No path leads to a bingo, even over a card full of daubs.");
    }
    const auto& info = _infoProvider->InfoModel();
    if (!info || info->MechanicType != PathDtoMechanicType::OneToX) {
        co_return;
    }
    const auto characters = ResolveCharacters(_roundConfig->RoundConfig());
    // The panel's slot count comes from characters[0] alone, so none or several characters are an
    // error.
    if (characters.size() != 1) {
        throw InvalidOperationError("One character was expected on a card, not " + std::to_string(characters.size()));
    }
    for (const auto& card : cards) {
        const auto panel = co_await _assetLoader->InstantiateAsync(
            _assetPathProvider->ProgressPanelView(), &card->View()->Layout()->BottomPanelContainer()->Owner(), token);
        token.ThrowIfCancelled();
        if (panel) {
            panel->Get<ItemSlotsView>()->SetSlotCount(characters[0].RequiredTargetCount);
        }
    }
}

}  // namespace Kavo::Bingo::Path
