/*
 * Drives the demo pages for the controls, one component for each page. A page connects its buttons
 * when it is created or started, keeps the subscriptions as members, and answers a tap by starting
 * a tween or a task that runs on by itself. Nobody waits for those tasks, so new taps can come
 * while an animation is still running. The handles to the controls are named in the description at
 * the end of each class, next to the state that is left out there.
 */
#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Layouts.h"
#include "Kavo/Core/UI/Animation/LayoutItemRemovalTweens.h"
#include "Kavo/Core/UI/Buttons/AnimatedToggleButton.h"
#include "Kavo/Core/UI/Graphics/SaturationGroup.h"
#include "Kavo/Core/UI/Progress/ProgressBarView.h"
#include "Kavo/Core/UI/Progress/ProgressView.h"
#include "Kavo/Core/UI/Progress/RadialProgressBarView.h"
#include "Kavo/Core/UI/Progress/SegmentedProgressView.h"
#include "Kavo/Core/UI/Prompts/ClickOrTimeoutPrompt.h"
#include "Kavo/Core/UI/Reactions/A2BReactionAnimatorTweenView.h"
#include "Kavo/Core/UI/Texts/CurvedTextLetterReveal.h"
#include "Kavo/Core/UI/Texts/JumpingText.h"
#include "Kavo/Core/UI/Tooltips/RichTextLinkHandler.h"

// These components move the controls on the pages of the Styles scene.
namespace App {

// Moves all progress displays on by a step, with each tap on the button and each time the prompt ends.
class ProgressPage : public Component {
public:
    void Start() override {
        _segments->Init(3, 1, {"", "Win a round with two cards first!", "Win a round with four cards first!"});
        _bar->SetProgress(0, Steps);
        _goal->UpdateProgress(0, Steps);
        _clicked = _stepButton->Clicked.Subscribe(this, &ProgressPage::OnStep);
        // Runs beside the button for as long as the page lives; both ways end in OnStep.
        Forget(PromptAsync(LifetimeToken()));
    }

private:
    static constexpr int Steps = 5;

    void OnStep() {
        int from = _step;
        // Counts 0 to 5 and then starts again at 0, so the full display is seen as well as the
        // empty one. The old value is kept for the animation that needs both ends.
        _step = (_step + 1) % (Steps + 1);
        Forget(_bar->SetProgressAsync(_step, Steps, 0.5f));
        Forget(_goal->UpdateProgressAnimatedAsync(from, _step, Steps, 0.5f));
        // The cast keeps the fraction: step 3 gives 0.6, where a division of integers would give
        // 0.
        Tween::Member(_ring, &RadialProgressBarView::Progress, static_cast<float>(_step) / Steps, 0.5);
        // The segments keep their own count and don't follow _step. Once they are full they are
        // set up again with the same values as in Start.
        if (_segments->CurrentProgress() < SegmentedProgressView::MaxSegments) {
            Forget(_segments->IncrementProgressAsync());
        } else {
            _segments->Init(3, 1, {"", "Win a round with two cards first!", "Win a round with four cards first!"});
        }
    }

    Task<> PromptAsync(CancellationToken token) {
        // The token goes into both waits and ends the loop with the page. The pause of a second
        // keeps one prompt from following directly on the other.
        while (!token.IsCancelled()) {
            co_await _prompt->WaitForClickOrTimeoutAsync(token);
            OnStep();
            co_await Delay(1, token);
        }
    }

    Handle<ProgressBarView> _bar;
    Handle<ProgressView> _goal;
    Handle<RadialProgressBarView> _ring;
    Handle<SegmentedProgressView> _segments;
    Handle<ClickOrTimeoutPrompt> _prompt;
    Handle<Button> _stepButton;
    Subscription _clicked;
    int _step = 0;

    // Lists the members that can be reached by reflection. A new handle has to be added here to be
    // found that way; _clicked and _step are plain run-time state.
    BOOST_DESCRIBE_CLASS(ProgressPage, (Component), (), (), (_bar, _goal, _ring, _segments, _prompt, _stepButton))
};
COMPONENT(ProgressPage);

// Buttons named Help show the tooltip on them; a tapped link tells its id.
class TooltipPage : public Component {
public:
    std::vector<Handle<Button>> Help;

    void OnCreated() override {
        Component::OnCreated();
        for (const auto& help : Help) {
            // The handle is captured by value, because the loop variable is gone when the tap
            // comes. Each button looks for the tooltip among its own children.
            _subscriptions.push_back(
                help->Clicked.Subscribe(this, [help](auto*) { help->FindInChildren<TooltipView>()->Show(); }));
        }
        _subscriptions.push_back(_links->LinkClicked.Subscribe(this, &TooltipPage::OnLink));
    }

private:
    // The id takes the place of {0}: a link with the id rules gives You tapped "rules".
    void OnLink(const std::string& link) { _tapped->SetText("You tapped \"{0}\"", link); }

    Handle<RichTextLinkHandler> _links;
    Handle<Label> _tapped;
    std::vector<Subscription> _subscriptions;

    BOOST_DESCRIBE_CLASS(TooltipPage, (Component), (Help), (), (_links, _tapped))
};
COMPONENT(TooltipPage);

// A tapped row goes; when all are gone they come back.
class ListPage : public Component {
public:
    std::vector<Handle<Button>> Row;

    void OnCreated() override {
        Component::OnCreated();
        for (const auto& row : Row) {
            _clicked.push_back(row->Clicked.Subscribe(this, [row](ListPage* self) { Forget(self->RemoveAsync(row)); }));
        }
    }

private:
    // The row is passed by value, so the coroutine has a handle of its own that outlives the click
    // which started it.
    Task<> RemoveAsync(Handle<Button> row) {
        // Comes first, so that a second tap can't start another removal of the same row.
        row->Interactable = false;
        auto group = row->Get<CanvasGroup>();
        // One after the other: the row slides out, then its space closes, and only then is it
        // switched off. Switched off earlier, it would vanish at once and the rows below would
        // jump.
        co_await LayoutItemRemovalTweens::SwipeAway(&row->OwnTransform(), group).Done();
        co_await LayoutItemRemovalTweens::Collapse(row->Get<LayoutElement>()).Done();
        row->Owner().SetActive(false);
        // Asks for the flag of the row itself, so a hidden page doesn't count as an empty list.
        // When several rows leave at the same time, only the last to finish finds none left.
        if (std::ranges::none_of(Row, [](const auto& other) { return other->Owner().IsActiveSelf(); })) {
            for (const auto& other : Row) {
                // Undoes what the removal has changed while the row is still off, so it comes back
                // in its full form.
                other->Interactable = true;
                other->Get<CanvasGroup>()->Alpha = 1;
                other->Get<LayoutElement>()->PreferredHeight = 120;
                other->FindInChildren<Label>(true)->OwnTransform().SetAnchoredPosition({});
                other->Owner().SetActive(true);
            }
        }
    }

    std::vector<Subscription> _clicked;

    BOOST_DESCRIBE_CLASS(ListPage, (Component), (Row), (), ())
};
COMPONENT(ListPage);

// A tap reveals the title again and counts; the other texts go on by themselves.
class TextPage : public Component {
public:
    std::vector<Handle<LetterByLetterEffect>> Running;

    void OnCreated() override {
        Component::OnCreated();
        _clicked = _againButton->Clicked.Subscribe(this, &TextPage::OnAgain);
        for (const auto& effect : Running) {
            // Runs to 1 in 1.5 seconds and back again without end, so a full cycle takes 3
            // seconds.
            Tween::Member(effect, &LetterByLetterEffect::Progress, 1, 1.5)
                .Eased(Ease::Linear)
                .Loops(Tween::Forever, Tween::Yoyo);
        }
    }

private:
    void OnAgain() {
        _title->PlayReveal();
        // Raised before it is shown, so the first tap shows 1.
        _counter->SetCount(++_count);
    }

    Handle<CurvedTextLetterReveal> _title;
    Handle<JumpingText> _counter;
    Handle<Button> _againButton;
    Subscription _clicked;
    int _count = 0;

    BOOST_DESCRIBE_CLASS(TextPage, (Component), (Running), (), (_title, _counter, _againButton))
};
COMPONENT(TextPage);

// The switch turns the island grey; a tap lets something land on the balance.
class GraphicsPage : public Component {
public:
    void OnCreated() override {
        Component::OnCreated();
        _changed = _colours->ValueChanged.Subscribe(this, &GraphicsPage::OnColours);
        _clicked = _landButton->Clicked.Subscribe(this, &GraphicsPage::OnLand);
    }

private:
    void OnColours(bool isOn) {
        // Both directions have fixed ends: on runs from 0 to 1 and off from 1 to 0, whatever the
        // saturation is when the switch is tapped.
        Tween::Value(isOn ? 0.0 : 1.0, isOn ? 1.0 : 0.0, 0.4, _saturation.Get(), &SaturationGroup::SetSaturation);
    }
    // Plays only the reaction of the balance; no amount is changed here.
    void OnLand() { Forget(_balance->PlayOnItemCompleteAnimationAsync({})); }

    Handle<AnimatedToggleButton> _colours;
    Handle<SaturationGroup> _saturation;
    Handle<Button> _landButton;
    Handle<A2BReactionAnimatorTweenView> _balance;
    Subscription _changed;
    Subscription _clicked;

    BOOST_DESCRIBE_CLASS(GraphicsPage, (Component), (), (), (_colours, _saturation, _landButton, _balance))
};
COMPONENT(GraphicsPage);

}  // namespace App
