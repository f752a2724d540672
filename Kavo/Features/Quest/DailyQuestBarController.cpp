/*
 * Keeps the lobby's quest bar in step with the quests. Each change starts RefreshAsync, which
 * compares whether the bar is shown with whether it should be, and fills it before it appears.
 * Refreshes and the popup run under _lifetime, so they end with the controller.
 */
#include "Kavo/Features/Quest/DailyQuestBarController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/FeatureManager/FeatureCountdown.h"
#include "Kavo/Features/Quest/DailyQuestPopupController.h"

namespace Kavo::Features::Quest {

static const ClassLogger Log("DailyQuestBarController");

void DailyQuestBarController::Initialize() {
    AddDisposable(_targets->RegisterSkuTargetView(SkuId::QuestToken, View()));
    AddDisposable(View()->DailyQuestBarButtonClickedEvent().Subscribe(this, &DailyQuestBarController::OnClicked));
    // The callback holds the view instead of the controller, and does nothing once the view is
    // gone.
    AddDisposable(Make<FeatureCountdown>(_configuration, _timers, [view = View()](const std::string& timeLeft) {
        if (view) {
            view->SetQuestTimer(timeLeft);
        }
    }));
    AddDisposable(_quests->Changed().Subscribe(this, &DailyQuestBarController::OnQuestChanged));
}

void DailyQuestBarController::Dispose() {
    // Cancelled before the base class lets go of the view, which a running refresh still uses.
    _lifetime.Cancel();
    ViewController::Dispose();
}

// If the bar can't be shown, that is only logged, and the quest goes on.
void DailyQuestBarController::OnQuestChanged() {
    Forget(RefreshAsync(_lifetime.Token()), Log, _lifetime.Token());
}

Task<> DailyQuestBarController::RefreshAsync(CancellationToken token) {
    const bool isShown = View()->Transform()->Owner().IsActiveSelf();
    const bool isAwaited = _visualUpdates->HasPendingUpdates();
    // The bar keeps the old progress until the waiting points are played.
    if (isAwaited && isShown) {
        co_return;
    }
    // A hidden bar is shown for waiting points, too, even if no quest is active any more.
    const bool shouldShow = isAwaited || _quests->HasActiveQuest();
    if (shouldShow) {
        // Filled before it is toggled, so that it doesn't appear with an earlier quest.
        co_await ShowQuestAsync(token);
    }
    if (isShown != shouldShow) {
        co_await View()->ToggleDailyQuestBarAsync(shouldShow, token);
    } else if (isShown) {
        // The bar may still be shrinking away.
        View()->ToggleDailyQuestBar(true);
    }
}

Task<> DailyQuestBarController::ShowQuestAsync(CancellationToken token) {
    const auto& known = _visualUpdates->VisualState();
    _content->Show(*View(), known.QuestId);
    return View()->UpdateQuestBarProgressAsync(known.Progress, known.Target, std::move(token), false);
}

void DailyQuestBarController::OnClicked() {
    _analytics->TrackAction(UiScreens::Lobby, UiButtons::DailyQuest);
    Forget(_showPopup->ShowAsync<DailyQuestPopupController>(_lifetime.Token()), Log, _lifetime.Token());
}

}  // namespace Kavo::Features::Quest
