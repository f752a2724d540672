/*
 * Declares the row of puzzle steps and the single step in it. The bar creates the steps from a
 * template, tells each one its place once, and gives it a new state whenever the progress is set.
 * Each step switches its own markers and answers its own taps. Callers reach a step's reward panel
 * through the bar's Items.
 */
#pragma once

#include "Engine/Assets/Template.h"
#include "Engine/UI/Button.h"
#include "Kavo/Core/UI/Tooltips/TooltipView.h"
#include "Kavo/Features/SkuSystem/Widgets/CommonRewardPanelWidgetView.h"

// The way through all puzzles: a step each, with its reward.
namespace Kavo::Features::Puzzles {

class PuzzlesProgressItemView : public Component {
public:
    enum class State : std::uint8_t { Locked, Current, Completed };

    // Must be called before SetState, which needs to know whether this is the last step.
    void Setup(int index, bool isLastStep);
    void SetState(State state);
    // The step's reward; a tap on the step shows it.
    Handle<SkuSystem::CommonRewardPanelWidgetView> RewardPanel() const { return _rewardPanel; }

    void OnEnabled() override;
    void OnDisabled() override { _clicked.Reset(); }

private:
    Handle<Button> _button;
    Handle<Label> _numberText;
    Handle<SceneObject> _completedCheckmark;
    Handle<SceneObject> _lockedMarker;
    Handle<SceneObject> _currentMarker;
    Handle<SceneObject> _infoBadge;
    Handle<SceneObject> _lastStepHighlight;
    Handle<TooltipView> _tooltip;
    Handle<SkuSystem::CommonRewardPanelWidgetView> _rewardPanel;
    bool _isLastStep = false;
    // Held from OnEnabled to OnDisabled, so a disabled step doesn't react to taps.
    Subscription _clicked;

    BOOST_DESCRIBE_CLASS(PuzzlesProgressItemView, (Component), (), (),
                         (_button, _numberText, _completedCheckmark, _lockedMarker, _currentMarker, _infoBadge,
                          _lastStepHighlight, _tooltip, _rewardPanel))
};

class PuzzlesProgressBarView : public Component {
public:
    // Replaces the steps that were there.
    void Setup(int totalSteps);
    // Must be called again after Setup, since the new steps have not been given a state.
    void SetProgress(int currentPuzzleIndex);
    // In the order of the puzzles, so item 0 belongs to the first one. Setup clears and refills
    // this vector, so don't keep iterators or elements across it.
    const std::vector<Handle<PuzzlesProgressItemView>>& Items() const { return _items; }

private:
    Handle<SceneObject> _itemsContainer;
    Template<PuzzlesProgressItemView> _stepTemplate;
    Template<> _spacerTemplate;
    std::vector<Handle<PuzzlesProgressItemView>> _items;

    BOOST_DESCRIBE_CLASS(PuzzlesProgressBarView, (Component), (), (), (_itemsContainer, _stepTemplate, _spacerTemplate))
};

}  // namespace Kavo::Features::Puzzles
