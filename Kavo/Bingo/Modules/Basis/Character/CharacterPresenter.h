#pragma once

#include "Kavo/Bingo/Modules/Basis/Character/CharacterFigure.h"
#include "Kavo/Features/PhotoBooth/PhotoBoothProvider.h"

namespace Kavo::Bingo::Character {

enum class CharacterPresentationContext : std::int32_t { RoundWidget, FtueGreeting };
BOOST_DESCRIBE_ENUM(CharacterPresentationContext, RoundWidget, FtueGreeting)

// How a character stands before the camera.
struct CharacterPresentation {
    CharacterPresentationContext Context = CharacterPresentationContext::RoundWidget;
    Vector3 Position;
    float PhotoBoothCameraFov = 35;
};
BOOST_DESCRIBE_STRUCT(CharacterPresentation, (), (Context, Position, PhotoBoothCameraFov))

struct CharacterConfiguration {
    std::string CharacterName;
    std::vector<CharacterPresentation> Presentations;
};
BOOST_DESCRIBE_STRUCT(CharacterConfiguration, (), (CharacterName, Presentations))

struct CharacterConfigurations {
    std::vector<CharacterConfiguration> Configurations;

    // Returns how the character stands in this context, or null. Of several entries the last one counts.
    const CharacterPresentation* Find(std::string_view characterName, CharacterPresentationContext context) const;
};
BOOST_DESCRIBE_STRUCT(CharacterConfigurations, (), (Configurations))

// Puts a character into a photo booth of its own and shows it in an image, until the presenter is disposed.
class CharacterPresenter final : public Object {
public:
    CharacterPresenter(Ref<IAssetLoader> assetLoader, Ref<Features::PhotoBooth::IPhotoBoothProvider> photoBooths)
        : _assetLoader(std::move(assetLoader)), _photoBooths(std::move(photoBooths)) {}
    void Dispose() override;

    // Call it only once. Fails if there is no such character.
    Task<Handle<CharacterFigure>> ShowAsync(std::string characterName, CharacterPresentationContext context,
                                            Handle<CameraImage> image, CancellationToken token);

private:
    void Place(const CharacterConfigurations* configurations, const std::string& characterName,
               CharacterPresentationContext context);

    Ref<IAssetLoader> _assetLoader;
    Ref<Features::PhotoBooth::IPhotoBoothProvider> _photoBooths;
    Handle<Features::PhotoBooth::PhotoBooth> _photoBooth;
    InstanceResource _character;
};

}  // namespace Kavo::Bingo::Character
