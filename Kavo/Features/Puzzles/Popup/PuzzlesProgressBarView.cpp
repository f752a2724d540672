/*
 * Builds the row of steps and shows how far the player has come. Setup empties the container and
 * creates one item for each step, with spacers between them; SetProgress then compares each item's
 * index with the current puzzle. Setup must come first, because SetProgress only touches items
 * that exist.
 */
#include "Kavo/Features/Puzzles/Popup/PuzzlesProgressBarView.h"

#include "Kavo/Core/Utility/SceneObjects.h"

namespace Kavo::Features::Puzzles {

COMPONENT(PuzzlesProgressItemView);
COMPONENT(PuzzlesProgressBarView);

// Indices count from 0 but the label counts from 1, so index 0 shows "1". The last-step flag is
// only stored here and takes effect in SetState.
void PuzzlesProgressItemView::Setup(int index, bool isLastStep) {
    _isLastStep = isLastStep;
    _numberText->Text = std::to_string(index + 1);
}

void PuzzlesProgressItemView::SetState(State state) {
    const bool isCompleted = state == State::Completed;
    _completedCheckmark->SetActive(isCompleted);
    _lockedMarker->SetActive(state == State::Locked);
    _currentMarker->SetActive(state == State::Current);
    _infoBadge->SetActive(!isCompleted);
    _numberText->Owner().SetActive(!isCompleted);
    _lastStepHighlight->SetActive(_isLastStep && !isCompleted);
}

void PuzzlesProgressItemView::OnEnabled() {
    _clicked = _button->Clicked.Subscribe(this, [](PuzzlesProgressItemView* self) { self->_tooltip->Show(); });
}

void PuzzlesProgressBarView::Setup(int totalSteps) {
    DestroyAllChildren(*_itemsContainer);
    _items.clear();
    for (int i = 0; i < totalSteps; i++) {
        const auto item = Instantiate(_stepTemplate, _itemsContainer.Get());
        item->Setup(i, i == totalSteps - 1);
        _items.push_back(item);
        // Spacers stand only between steps: three steps get two, a single step gets none.
        if (i < totalSteps - 1) {
            Instantiate(_spacerTemplate, _itemsContainer.Get());
        }
    }
}

// With three steps and index 1, the states are Completed, Current and Locked. An index of 3 makes
// all three Completed.
void PuzzlesProgressBarView::SetProgress(int currentPuzzleIndex) {
    using State = PuzzlesProgressItemView::State;
    for (int i = 0; i < std::ssize(_items); i++) {
        _items[static_cast<std::size_t>(i)]->SetState(i < currentPuzzleIndex    ? State::Completed
                                                      : i == currentPuzzleIndex ? State::Current
                                                                                : State::Locked);
    }
}

}  // namespace Kavo::Features::Puzzles
