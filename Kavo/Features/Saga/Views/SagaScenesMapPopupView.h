#pragma once

#include "Engine/Assets/Template.h"
#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/Scrolling/ScrollSnapper.h"
#include "Kavo/Features/Saga/Dto/SagaProgressionDto.h"
#include "Kavo/Features/Saga/Models/ISagaModel.h"
#include "Kavo/Features/Saga/Views/SagaScenesPreviewView.h"

namespace Kavo::Features::Saga {

using SagaPreviews = std::map<std::string, Ref<const SagaPreviewsDefinition>>;

// What the map shall show.
struct SagaMap {
    SagaScenes Scenes;
    // An island without any is locked.
    std::vector<SagaSceneProgressionDto> Progressions;
    SagaPreviews Previews;  // by the islands' ids; some may be missing
    std::string ActiveSceneId;
    // To look around on, else only to see an island being unlocked.
    bool IsForDisplaying = true;
    bool IsAllContentCompleted = false;
};

// The islands, the first one at the foot.
class SagaScenesMapPopupView : public BaseView {
public:
    // The current island, or one that is finished, by its id.
    Event<std::string> ViewPressed;

    void Initialize(const SagaMap& map);
    Handle<Button> CloseButton() const { return _closeButton; }
    // Over the cards, so that nothing can be tapped.
    void ShowOverlay() { _overlay->SetActive(true); }
    // Goes to its card first. At once without one.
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
