/*
 * Builds one card for each island of a SagaMap and passes taps on the cards on to whoever listens
 * to ViewPressed. Initialize starts from nothing each time: it drops the old cards, adds new ones
 * through AddScene, which picks a card's look from the island's progression, and then snaps to the
 * card that matters now. UnlockSceneAsync looks its card up among those, so Initialize has to run
 * first. The snapper is active only between ShowAsync and HideAsync.
 */
#include "Kavo/Features/Saga/Views/SagaScenesMapPopupView.h"

#include "Engine/Localization/Localization.h"

namespace Kavo::Features::Saga {

COMPONENT(SagaScenesMapPopupView);

static constexpr auto ComingSoonPreviewName = "ComingSoon";

void SagaScenesMapPopupView::Initialize(const SagaMap& map) {
    _pressed.clear();
    // The exchange empties _previews before the loop, so AddCard below starts a new list and
    // FindCard can't return a destroyed card.
    for (const auto& card : std::exchange(_previews, {})) {
        Destroy(&card->Owner());
    }
    _closeButton->Owner().SetActive(map.IsForDisplaying);
    _overlay->SetActive(false);
    if (map.IsAllContentCompleted) {
        AddCard(ComingSoonPreviewName)->SetComingSoonView();
    }
    // Counts down because the first island belongs at the bottom: with three islands the cards are
    // added as 3, 2, 1, after the coming-soon card if there is one. The index is unsigned, so it
    // is tested before it is lowered, and an empty list runs no round.
    for (auto i = map.Scenes.size(); i-- > 0;) {
        AddScene(map, i);
    }
    if (const auto card = FindCard(map.IsAllContentCompleted ? ComingSoonPreviewName : map.ActiveSceneId)) {
        _snapper->SnapToChildNextFrame(&card->OwnTransform());
    }
}

Handle<SagaScenesPreviewView> SagaScenesMapPopupView::AddCard(const std::string& id) {
    auto card = _previews.emplace_back(Instantiate(_previewTemplate, _previewsContainer.Get()));
    card->SetId(id);
    card->Owner().SetName(id);
    return card;
}

void SagaScenesMapPopupView::AddScene(const SagaMap& map, std::size_t index) {
    const auto& scene = *map.Scenes[index];
    const auto card = AddCard(scene.Id);
    card->SetCaption(Text::Format("{0}. {1}", index + 1, Localization::Text("Saga", scene.AssetId + "_Name")));
    if (const auto previews = map.Previews.find(scene.Id); previews != map.Previews.end()) {
        card->InitPreviews(*previews->second);
    }
    const auto progression = std::ranges::find(map.Progressions, scene.Id, &SagaSceneProgressionDto::Id);
    // A locked island leaves here, before the subscription below, so its taps never reach
    // ViewPressed.
    if (progression == map.Progressions.end()) {
        card->ShowLockedView(scene.ItemsCount());
        return;
    }
    const auto purchased = static_cast<int>(progression->PurchasedItems.size());
    // With 5 items, 4 purchased is in progress and 5 is completed. An island without items counts
    // as completed as soon as it has a progression.
    const bool isCompleted = purchased >= scene.ItemsCount();
    if (isCompleted) {
        card->ShowCompletedView(map.IsForDisplaying);
    } else {
        card->ShowInProgressView(purchased, scene.ItemsCount());
    }
    if (map.IsForDisplaying && (isCompleted || scene.Id == map.ActiveSceneId)) {
        _pressed.push_back(card->ViewPressed.Subscribe(
            this, [](SagaScenesMapPopupView* self, const std::string& id) { self->ViewPressed.Raise(id); }));
    }
}

Handle<SagaScenesPreviewView> SagaScenesMapPopupView::FindCard(std::string_view id) const {
    const auto card = std::ranges::find(_previews, id, [](const auto& each) -> std::string_view { return each->Id(); });
    return card == _previews.end() ? nullptr : *card;
}

Task<> SagaScenesMapPopupView::UnlockSceneAsync(std::string sceneId, CancellationToken token) {
    if (const auto card = FindCard(sceneId)) {
        co_await _snapper->SnapToChildAsync(&card->OwnTransform(), token);
        co_await card->PlayUnlockAnimationAsync(token);
    }
}

Task<> SagaScenesMapPopupView::ShowAsync(CancellationToken token) {
    _snapper->IsActive = true;
    return BaseView::ShowAsync(std::move(token));
}

Task<> SagaScenesMapPopupView::HideAsync(CancellationToken token) {
    _snapper->StopSnap();
    _snapper->IsActive = false;
    return BaseView::HideAsync(std::move(token));
}

}  // namespace Kavo::Features::Saga
