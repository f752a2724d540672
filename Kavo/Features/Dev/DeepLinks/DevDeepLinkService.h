#pragma once

#include <deque>

#include "Kavo/Features/Dev/DeepLinks/DevDeepLinkInbox.h"
#include "Kavo/Features/Dev/DeepLinks/DevDeepLinkParser.h"
#include "Kavo/Features/Dev/DeepLinks/IDevDeepLinkService.h"

namespace Kavo::Features::Dev {

// Commands become due strictly in the order of the links and of the commands in each. A command that is due is only
// logged, never carried out: otherwise, whoever makes a player open a link could wipe his data.
class DevDeepLinkService final : public Object, public IDevDeepLinkService {
public:
    explicit DevDeepLinkService(Ref<DevDeepLinkInbox> inbox) : _inbox(std::move(inbox)) {}

    Task<> ExecuteBeforeAppStartAsync(CancellationToken token) override;
    void StartListening() override;
    void OnAppScopeCreated() override;
    Task<> OnAppScopeInitializedAsync(CancellationToken token) override;
    Task<> OnAppDataInitializedAsync(CancellationToken token) override;
    void Dispose() override { _linkAdded.Reset(); }

private:
    using Phase = DevDeepLinkCommandPhase;

    void Reach(Phase phase, CancellationToken token);
    bool IsDue(const DevDeepLinkCommandRequest& command) const;
    void Take(const std::string& link);
    void TakeUpWhatIsDue();

    Ref<DevDeepLinkInbox> _inbox;
    const Ref<const DevDeepLinkHosts> _hosts = Assets::Load<DevDeepLinkHosts>("Settings/DevDeepLinkHosts");
    std::deque<DevDeepLinkCommandRequest> _commands;
    Phase _phase = Phase::BeforeAppStart;
    CancellationToken _phaseEnd;
    Subscription _linkAdded;
};

// For the root scope: links and commands outlive restarts of the app.
struct DevDeepLinkInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::Dev
