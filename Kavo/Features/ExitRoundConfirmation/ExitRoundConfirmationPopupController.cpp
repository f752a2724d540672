/*
 * Runs the exit question. FlowAsync loads the popup, has MakePagesAsync fill it with inactive
 * pages from the registry, and presents them one after another until the player cancels or the
 * pages run out. Without pages it asks once with the default content. The answer goes to the view
 * before Close, because the closing animation depends on it.
 */
#include "Kavo/Features/ExitRoundConfirmation/ExitRoundConfirmationPopupController.h"

#include "Kavo/Core/Analytics/UiLabels.h"

namespace Kavo::Features::ExitRoundConfirmation {

static const ClassLogger Log("ExitRoundConfirmationPopupController");
static constexpr auto viewKey = "Kavo/Features/ExitRoundConfirmation/Content/kavo-ui-popup-exitround Variant";

Task<> ExitRoundConfirmationPopupController::FlowAsync(CancellationToken token) {
    auto view = co_await LoadViewAsync<IExitRoundConfirmationPopupView>(viewKey, _placeholder->PopupsContainer, token);
    co_await MakePagesAsync(&view->ContentContainer()->Owner(), token);
    view->SetDefaultContentActive(_pages.empty());
    view->SetPageCount(static_cast<int>(_pages.size()));

    // Not awaited here, so that the first content comes in together with the popup. PresentAsync
    // waits for it.
    auto shown = ShowViewUnlessSuspendedAsync(token);
    bool isQuitConfirmed = true;
    if (_pages.empty()) {
        isQuitConfirmed = co_await PresentAsync(view, shown, true, token);
    }
    for (std::size_t i = 0; i < _pages.size() && isQuitConfirmed; i++) {
        view->SetActivePage(static_cast<int>(i));
        _pages[i]->SetActive(true);
        isQuitConfirmed = co_await PresentAsync(view, shown, i == 0, token);
        _pages[i]->SetActive(false);
    }
    view->SetQuitConfirmed(isQuitConfirmed);
    Close(isQuitConfirmed);
}

Task<> ExitRoundConfirmationPopupController::MakePagesAsync(Handle<SceneObject> container, CancellationToken token) {
    for (const auto& provider : _registry->GetApplicableProviders()) {
        // Counts the pages made, not the providers tried: a page that fails leaves its place to
        // the provider with the next lower priority.
        if (_pages.size() == MaxContentCount) {
            break;
        }
        try {
            auto page = co_await Assets().InstantiateResourceAsync(provider->ContentViewAssetPath(), container, token);
            auto content = page->Get<IExitRoundConfirmationContentView>();
            if (!content) {
                throw InvalidOperationError("'" + provider->ContentViewAssetPath() + "' is no page of this popup.");
            }
            provider->SetupContent(content);
            page->SetActive(false);
            _pages.push_back(std::move(page));
        } catch (const OperationCanceled&) {
            // If the flow itself is cancelled, this passes it on. A cancellation from elsewhere
            // costs only this page.
            token.ThrowIfCancelled();
        } catch (...) {
            Log->Error("A page is left out.", std::current_exception());
        }
        token.ThrowIfCancelled();
    }
}

Task<bool> ExitRoundConfirmationPopupController::PresentAsync(Handle<IExitRoundConfirmationPopupView> view,
                                                              Task<> shown, bool isFirst, CancellationToken token) {
    const auto appeared = WhenAll(view->ShowContentAsync(token), std::move(shown));
    if (!isFirst) {
        // "Leave" lies in the same place on each page: the second tap of a double tap must not answer the next one.
        co_await appeared;
    }
    // Starts to listen before the next await, so a tap during the first page's entrance counts.
    // For later pages that await has nothing left to wait for.
    auto choice = view->WaitForChoiceAsync(token);
    co_await appeared;
    const bool isConfirmed = co_await std::move(choice);
    _analytics->TrackAction(UiScreens::ExitRoundConfirmation, isConfirmed ? UiButtons::Exit : UiButtons::Close);
    co_await view->HideContentAsync(token);
    co_return isConfirmed;
}

}  // namespace Kavo::Features::ExitRoundConfirmation
