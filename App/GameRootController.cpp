#include "App/GameRootController.h"

#include "App/AppScopeController.h"
#include "Engine/Assets/Template.h"

namespace App {

static const ClassLogger Log("GameRootController");

void GameRootController::OnStart() {
    RootController::OnStart();
    Forget(FlowAsync(LifetimeToken()), Log, LifetimeToken());
}

Task<> GameRootController::FlowAsync(CancellationToken token) {
    constexpr double longestPause = 30;
    double pause = 0;
    while (!token.IsCancelled()) {
        const auto begin = FrameClockOfProcess().Unscaled();
        auto turn = co_await Settled(ExecuteAndWaitResultAsync<AppScopeController>(token));
        // A turn that ends as cancelled, though nobody cancelled it, has lost something that it needs.
        if (!turn.IsCompleted() && !token.IsCancelled()) {
            Log->Error("App restarts after exception", turn.Error());
        }
        // A turn may fail without having waited for anything. Without this frame in between, the loop would hang the
        // app.
        co_await NextFrame(token);
        if (turn.IsCompleted() || FrameClockOfProcess().Unscaled() - begin > longestPause) {
            pause = 0;
        } else {
            // After the first failure the next turn begins at once, after further ones in 1, 2, 4 s and so on. A turn
            // that has lasted resets the pause.
            Handle<SceneObject> message;
            if (pause > 0) {
                RunReporting([&] {
                    message =
                        Instantiate(Assets::Load<Template<>>("StartFailed"), _placeholder->OverlayContainer.Get());
                });
            }
            co_await Delay(pause, token, Time::Unscaled);
            Destroy(message);
            pause = std::clamp(pause * 2, 1.0, longestPause);
        }
    }
}

}  // namespace App
