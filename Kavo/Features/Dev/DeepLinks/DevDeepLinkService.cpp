/*
 * Moves commands from the inbox through a queue into the log, where a due command ends. The first
 * command in the queue holds back all that come after it until its phase is reached. The same loop
 * runs when a phase begins and, after StartListening, whenever a link arrives.
 */
#include "Kavo/Features/Dev/DeepLinks/DevDeepLinkService.h"

namespace Kavo::Features::Dev {

static const ClassLogger Log("DevDeepLinkService");

// Parses the waiting links but takes up no command, since no command has a phase as early as this.
// If the token is cancelled, the remaining links stay in the inbox.
Task<> DevDeepLinkService::ExecuteBeforeAppStartAsync(CancellationToken token) {
    while (!token.IsCancelled()) {
        const auto link = _inbox->TryTake();
        if (!link) {
            break;
        }
        Take(*link);
    }
    return ReadyTask();
}

void DevDeepLinkService::StartListening() {
    _linkAdded = _inbox->LinkAdded.Subscribe(this, &DevDeepLinkService::TakeUpWhatIsDue);
}

// A new start falls back to the first phase, so that queued commands wait for the later phases
// again.
void DevDeepLinkService::OnAppScopeCreated() {
    _phase = Phase::BeforeAppStart;
}

Task<> DevDeepLinkService::OnAppScopeInitializedAsync(CancellationToken token) {
    Reach(Phase::AppScopeInitialized, std::move(token));
    return ReadyTask();
}

Task<> DevDeepLinkService::OnAppDataInitializedAsync(CancellationToken token) {
    // A start that was cancelled must not end the watch for a second report of the launch link.
    if (!token.IsCancelled()) {
        _inbox->MarkColdStartHandled();
    }
    Reach(Phase::AppDataInitialized, std::move(token));
    return ReadyTask();
}

void DevDeepLinkService::Reach(Phase phase, CancellationToken token) {
    if (!token.IsCancelled()) {
        // Phase and token are set before the loop runs, because IsDue reads both.
        _phase = phase;
        _phaseEnd = std::move(token);
        TakeUpWhatIsDue();
    }
}

bool DevDeepLinkService::IsDue(const DevDeepLinkCommandRequest& command) const {
    // When the token of the last phase is cancelled, nothing is due, because each command's phase
    // is higher than BeforeAppStart. Commands that come in during a restart thus wait for the next
    // start.
    return command.Phase() <= (_phaseEnd.IsCancelled() ? Phase::BeforeAppStart : _phase);
}

void DevDeepLinkService::Take(const std::string& link) {
    const auto commands = DevDeepLinkParser::Parse(link, _hosts->OneLinkHost);
    if (commands.empty()) {
        // Leaves out the link's query: the link may be an invitation, with a secret there.
        Log->Warn("Ignoring invalid dev deep link '" + link.substr(0, link.find_first_of("?#")) + "'");
    } else if (!std::ranges::is_sorted(commands, {}, &DevDeepLinkCommandRequest::Phase)) {
        // Such a link is dropped whole. With "command=a&command=grantTermsConsent", a would hold
        // back the consent until the app's data is ready, although the consent is due earlier.
        Log->Warn("Ignoring dev deep link with commands in descending initialization phase order: '" + link + "'");
    } else {
        std::ranges::copy(commands, std::back_inserter(_commands));
    }
}

// A link is only read when all commands of the links before it have been taken up.
void DevDeepLinkService::TakeUpWhatIsDue() {
    // Stops when the first command isn't due yet, or when queue and inbox are both empty. A link
    // that adds no commands leaves the queue empty, so the loop goes on to the next link.
    while (_commands.empty() || IsDue(_commands.front())) {
        if (!_commands.empty()) {
            const auto command = std::move(_commands.front());
            _commands.pop_front();
            Log->Warn("Ignoring dev deep link test command '" + command.Name + "'");
        } else if (const auto link = _inbox->TryTake()) {
            Take(*link);
        } else {
            return;
        }
    }
}

void DevDeepLinkInstaller::Install(ContainerBuilder& builder) {
    // One inbox for all: the one that is initialized and hears the window must be the one that the
    // service takes links from.
    builder.Register<DevDeepLinkInbox>(Lifetime::Singleton).As<IInitializable>();
    builder.Register<DevDeepLinkService>(Lifetime::Singleton).As<IDevDeepLinkService>();
}

}  // namespace Kavo::Features::Dev
