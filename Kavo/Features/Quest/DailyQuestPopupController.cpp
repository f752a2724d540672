/*
 * Runs the popup from loading its view to closing. FlowAsync() loads the view, fills it once from
 * the active quest, then listens to the buttons and to the quest model. The music is ducked when
 * the popup resumes, and restored on suspending, on stopping and before Close().
 */
#include "Kavo/Features/Quest/DailyQuestPopupController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/FeatureManager/FeatureCountdown.h"
#include "Kavo/Features/Lobby/RoomSelect/BcsPopupController.h"
#include "Kavo/Features/Quest/Views/DailyQuestPopupView.h"

namespace Kavo::Features::Quest {

static const ClassLogger Log("DailyQuestPopupController");

static constexpr auto viewKey = "Kavo/Features/Quest/Content/DailyQuestPopup";

Task<> DailyQuestPopupController::FlowAsync(CancellationToken token) {
    _view = co_await LoadViewAsync<DailyQuestPopupView>(viewKey, _placeholder->PopupsContainer, token);
    // Read after the load, because the quest may have ended in the meantime.
    const auto quest = _quests->ActiveQuest();
    if (!quest) {
        CloseAtOnce();
        co_return;
    }
    ShowQuest(*quest);
    // Kept in a field so that OnClose() can drop it at the first tap; a second tap would be
    // tracked and close again.
    _closeClicked = _view->CloseClicked().Subscribe(this, &DailyQuestPopupController::OnClose);
    UntilStopped(_view->PlayClicked().Subscribe(this, &DailyQuestPopupController::OnPlay));
    UntilStopped(_quests->Changed().Subscribe(this, &DailyQuestPopupController::OnQuestChanged));
    // A popup that was suspended while its view loaded ducks the music when it resumes instead.
    if (!IsSuspended()) {
        co_await OnResumeAsync(token);
    }
}

void DailyQuestPopupController::ShowQuest(const QuestState& quest) {
    _content->Show(*_view->DailyQuestBarView(), quest.QuestId);
    _view->RewardsPanel()->Setup(_rewards->GetRewardContent(quest.QuestId).Skus);
    // Holds the view by its handle and checks it at each call, as the view may be gone before the
    // countdown is. An empty text hides the timer.
    AddDisposable(Make<FeatureCountdown>(_configuration, _timers, [view = _view](const std::string& timeLeft) {
        if (view) {
            view->TimerView()->SetVisible(!timeLeft.empty());
            view->TimerView()->SetTime(timeLeft);
        }
    }));
    const auto& target = quest.TargetsProgress.front();
    const int asked = target.Target.TargetPoints;
    // The bar stops at its goal: with 120 points of 100, it shows 100 of 100.
    Forget(_view->DailyQuestBarView()->UpdateQuestBarProgressAsync(std::min(target.CurrentProgress, asked), asked,
                                                                   LifetimeToken(), false),
           Log, LifetimeToken());
}

Task<> DailyQuestPopupController::OnSuspendAsync(CancellationToken token) {
    _music.Restore();
    return SuspendableViewController::OnSuspendAsync(std::move(token));
}

Task<> DailyQuestPopupController::OnResumeAsync(CancellationToken token) {
    return WhenAll(SuspendableViewController::OnResumeAsync(token), _music.DuckAsync(token));
}

void DailyQuestPopupController::OnStop() {
    _music.Restore();
    SuspendableViewController::OnStop();
}

void DailyQuestPopupController::OnQuestChanged() {
    if (!_quests->HasActiveQuest()) {
        _music.Restore();
        Close();
    }
}

void DailyQuestPopupController::OnClose() {
    _closeClicked.Reset();
    _analytics->TrackAction(UiScreens::DailyQuestPopup, UiButtons::Close);
    _music.Restore();
    Close();
}

void DailyQuestPopupController::OnPlay() {
    _analytics->TrackAction(UiScreens::DailyQuestPopup, UiButtons::Play);
    Forget(_showPopup->ShowAsync<Lobby::BcsPopupController>({}, LifetimeToken()), Log, LifetimeToken());
}

}  // namespace Kavo::Features::Quest
