#pragma once

#include "Kavo/Core/Navigation/ScreenNavigationEvent.h"
#include "Kavo/Features/Ftue/IFtueProgressService.h"
#include "Kavo/Features/Room/RoomDataInitializer.h"

// What the start of the game needs from subsystems that are not there yet, each behind the interface that it will have:
// here it is over at once. When a subsystem comes, its part of this file goes.
namespace App {

using namespace Kavo::Features;
using Kavo::Features::Room::IRoomDataInitializer;

class IDevDeepLinkService {
public:
    virtual ~IDevDeepLinkService() = default;
    virtual Task<> ExecuteBeforeAppStartAsync(CancellationToken token) = 0;
    virtual void StartListening() = 0;
    virtual Task<> OnAppScopeInitializedAsync(CancellationToken token) = 0;
};

// Everybody has the welcome round behind him, as there is none yet to teach. All other steps are what they are.
class WelcomeRoundStandIn final : public Object, public Ftue::IFtueProgressService {
public:
    explicit WelcomeRoundStandIn(Ref<IFtueProgressService> progress) : _progress(std::move(progress)) {}

    Event<>& ProgressUpdated() override { return _progress->ProgressUpdated(); }
    bool IsStepCompleted(std::string_view stepKey) const override {
        return stepKey == Ftue::FtueStepKey::RoundFtueWelcomeCompleted || _progress->IsStepCompleted(stepKey);
    }
    void CompleteStep(const std::string& stepKey) override { _progress->CompleteStep(stepKey); }
    void ResetStep(const std::string& stepKey) override { _progress->ResetStep(stepKey); }
    void ResetAll() override { _progress->ResetAll(); }

private:
    Ref<IFtueProgressService> _progress;
};

struct DevDeepLinkInstaller {
    void Install(ContainerBuilder& builder);
};

struct StandInsInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace App
