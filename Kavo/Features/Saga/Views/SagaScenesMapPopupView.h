#pragma once

#include "Engine/Assets/Template.h"
#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/Scrolling/ScrollSnapper.h"
#include "Kavo/Features/Saga/Dto/SagaProgressionDto.h"
#include "Kavo/Features/Saga/Models/ISagaModel.h"
#include "Kavo/Features/Saga/Views/SagaScenesPreviewView.h"

namespace Kavo::Features::Saga {

using SagaPreviews = std::map<std::string, Ref<const SagaPreviewsDefinition>>;

// What the map shows.
struct SagaMap {
    SagaScenes Scenes;
    // An island that isn't among them is locked.
    std::vector<SagaSceneProgressionDto> Progressions;
    SagaPreviews Previews;  // by the islands' ids; some may be missing
    std::string ActiveSceneId;
    // Whether the player can use the map. Otherwise it only shows how an island is unlocked.
    bool IsForDisplaying = true;
    bool IsAllContentCompleted = false;
};

// Shows the islands, the first one at the bottom.
class SagaScenesMapPopupView : public BaseView {
public:
    // Raised with the island's id when the player taps the current island or a finished one.
    Event<std::string> ViewPressed;

    void Initialize(const SagaMap& map);
    Handle<Button> CloseButton() const { return _closeButton; }
    // Lays an overlay over the cards, so that nothing can be tapped.
    void ShowOverlay() { _overlay->SetActive(true); }
    // Goes to the island's card, and unlocks it. Ends at once if there is no such card.
    Task<> UnlockSceneAsync(std::string sceneId, CancellationToken token);

    Task<> ShowAsync(CancellationToken token = {}) override;
    Task<> HideAsync(CancellationToken token = {}) override;

private:
    Handle<SagaScenesPreviewView> AddCard(const std::string& id);
    void AddScene(const SagaMap& map, std::size_t index);
    Handle<SagaScenesPreviewView> FindCard(std::string_view id) const;

    Handle<Button> _closeButton;
    Template<SagaScenesPreviewView> _previewTemplate;
    Handle<SceneObject> _previewsContainer;
    Handle<ScrollSnapper> _snapper;
    Handle<SceneObject> _overlay;
    std::vector<Handle<SagaScenesPreviewView>> _previews;
    std::vector<Subscription> _pressed;

    BOOST_DESCRIBE_CLASS(SagaScenesMapPopupView, (BaseView), (), (),
                         (_closeButton, _previewTemplate, _previewsContainer, _snapper, _overlay))
};

}  // namespace Kavo::Features::Saga
