/*
 * Declares the cheat tab for the summary popup. The two static functions make arguments out of
 * plain numbers and touch no state of the handler; the rest builds the tab and shows the popup.
 * The popup and the panel are held as Lazy.
 */
#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Core/CheatSystem/ICheatsVisibilityToggle.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Features/RoundSummary/SummaryPopupController.h"

namespace Kavo::Features::RoundSummary {

// Shows the summaries of made-up rounds. They pay nothing.
class SummaryCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    // Also the limit that the reward pool has to cover.
    static constexpr int MaxRewardCount = 10;
    // Equal to the room target of the made-up rounds, so that the counter can reach a completed
    // room but not pass it.
    static constexpr int MaxDropsCount = 5;

    SummaryCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Lazy<IShowPopupControllerCommand> showPopup,
                            Lazy<ICheatsVisibilityToggle> panel)
        : BaseCheatsTabHandler(std::move(registry)), _showPopup(std::move(showPopup)), _panel(std::move(panel)) {}

    void Dispose() override {
        // Cancelled before the base is disposed of, so that a popup still running is told to stop.
        _end.Cancel();
        BaseCheatsTabHandler::Dispose();
    }

    static SummaryPopupArguments OfRound(int modeId, int rewardCount, int dropsCount);
    static SummaryPopupArguments OfCompletedLevel(int leftoverProgress, int rewardCount);

private:
    std::string TabId() const override { return "Summary"; }
    void BuildContent() override;
    // Adds a number with buttons to change it, and returns that number.
    static Ref<int> AddCounter(SceneObject& row, const std::string& name, int value, int min, int max);
    void AddLevelRow(const std::string& text, int leftoverProgress);
    void Show(SummaryPopupArguments arguments);

    Lazy<IShowPopupControllerCommand> _showPopup;
    Lazy<ICheatsVisibilityToggle> _panel;
    CancellationSource _end;
};

}  // namespace Kavo::Features::RoundSummary
