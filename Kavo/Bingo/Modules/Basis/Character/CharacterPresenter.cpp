/*
 * Puts a character's model into a photo booth and shows the booth's picture in an image. The booth
 * comes first because the model is created inside it, and the picture is switched on only when the
 * model has proved to have a figure. Position and field of view come from the authored
 * configurations. Dispose undoes all this.
 */
#include "Kavo/Bingo/Modules/Basis/Character/CharacterPresenter.h"

namespace Kavo::Bingo::Character {

static constexpr auto ConfigurationsKey = "Kavo/Bingo/Modules/Basis/Character/Configurations/CharacterConfigurations";

const CharacterPresentation* CharacterConfigurations::Find(std::string_view characterName,
                                                           CharacterPresentationContext context) const {
    // The search runs to the end instead of stopping at the first match, so a later entry
    // overrides an earlier one. The result points into Configurations and is valid only as long as
    // that stays alive and unchanged.
    const CharacterPresentation* latest = nullptr;
    for (const auto& configuration : Configurations) {
        for (const auto& presentation : configuration.Presentations) {
            if (configuration.CharacterName == characterName && presentation.Context == context) {
                latest = &presentation;
            }
        }
    }
    return latest;
}

void CharacterPresenter::Dispose() {
    _character = {};
    // The member is emptied in the same step, so a second call can't release the same booth again.
    _photoBooths->Release(std::exchange(_photoBooth, nullptr));
}

Task<Handle<CharacterFigure>> CharacterPresenter::ShowAsync(std::string characterName,
                                                            CharacterPresentationContext context,
                                                            Handle<CameraImage> image, CancellationToken token) {
    auto configurations = co_await _assetLoader->LoadAssetAsync<CharacterConfigurations>(ConfigurationsKey, token);
    // Kept in the member before anything can fail, so that Dispose releases the booth even if
    // ShowAsync throws further on.
    _photoBooth = co_await _photoBooths->GetAsync(token);
    if (!_photoBooth) {
        throw InvalidOperationError("There is no photo booth for " + characterName + ".");
    }
    // The name appears twice in the key: "Monkey" leads to BingoRoom/Models3D/Monkey/Monkey_Anim.
    _character = co_await _assetLoader->InstantiateResourceAsync(
        "BingoRoom/Models3D/" + characterName + "/" + characterName + "_Anim",
        &_photoBooth->BustModelContainer()->Owner(), token);
    auto figure = _character ? _character->Get<CharacterFigure>() : nullptr;
    if (!figure) {
        throw InvalidOperationError("There is no character '" + characterName + "'.");
    }
    _photoBooth->Activate(std::move(image));
    Place(configurations.get(), characterName, context);
    co_return figure;
}

void CharacterPresenter::Place(const CharacterConfigurations* configurations, const std::string& characterName,
                               CharacterPresentationContext context) {
    const auto* presentation = configurations ? configurations->Find(characterName, context) : nullptr;
    // A missing entry is reported but isn't fatal. The character is still shown, with the position
    // and field of view that the booth already has.
    if (!presentation) {
        ErrorHandler::Report(
            Errors::Bingo::Character::PresentationNotAuthoredError,
            Text::Format("No presentation authored for character '{0}' in context '{1}'.", characterName, context));
        return;
    }
    _photoBooth->SetContainerPosition(presentation->Position, Features::PhotoBooth::ContainerType::BustModel);
    _photoBooth->SetCameraFov(presentation->PhotoBoothCameraFov);
}

}  // namespace Kavo::Bingo::Character
