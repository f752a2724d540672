#include "Kavo/Core/UI/Progress/ProgressBarView.h"
#include "Kavo/Core/UI/Progress/ProgressView.h"
#include "Kavo/Core/UI/Progress/RadialProgressBarView.h"
#include "Kavo/Core/UI/Progress/SegmentedProgressView.h"
#include "Kavo/Core/UI/Prompts/ClickOrTimeoutPrompt.h"
#include "Kavo/Core/UI/Tooltips/RichTextLinkHandler.h"

// What moves the controls on their pages of the Styles scene.
namespace App {

// Each tap is a step for all of them; so is each turn of the prompt.
class ProgressPage : public Component {
public:
    void Start() override {
        _segments->Init(3, 1, {"", "Win a round with two cards first!", "Win a round with four cards first!"});
        _bar->SetProgress(0, Steps);
        _goal->UpdateProgress(0, Steps);
        _clicked = _stepButton->Clicked.Subscribe(this, &ProgressPage::OnStep);
        Forget(PromptAsync(LifetimeToken()));
    }

private:
    static constexpr int Steps = 5;

    void OnStep() {
        int from = _step;
        _step = (_step + 1) % (Steps + 1);
        Forget(_bar->SetProgressAsync(_step, Steps, 0.5f));
        Forget(_goal->UpdateProgressAnimatedAsync(from, _step, Steps, 0.5f));
        Tween::Member(_ring, &RadialProgressBarView::Progress, static_cast<float>(_step) / Steps, 0.5);
        if (_segments->CurrentProgress() < SegmentedProgressView::MaxSegments) {
            Forget(_segments->IncrementProgressAsync());
        } else {
            _segments->Init(3, 1, {"", "Win a round with two cards first!", "Win a round with four cards first!"});
        }
    }

    Task<> PromptAsync(CancellationToken token) {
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
            _subscriptions.push_back(
                help->Clicked.Subscribe(this, [help](auto*) { help->FindInChildren<TooltipView>()->Show(); }));
        }
        _subscriptions.push_back(_links->LinkClicked.Subscribe(this, &TooltipPage::OnLink));
    }

private:
    void OnLink(const std::string& link) { _tapped->SetText("You tapped \"{0}\"", link); }

    Handle<RichTextLinkHandler> _links;
    Handle<Label> _tapped;
    std::vector<Subscription> _subscriptions;

    BOOST_DESCRIBE_CLASS(TooltipPage, (Component), (Help), (), (_links, _tapped))
};
COMPONENT(TooltipPage);

}  // namespace App
