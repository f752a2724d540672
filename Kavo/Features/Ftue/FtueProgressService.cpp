/*
 * Remembers the completed tutorial steps as a set of keys in memory, and writes the whole set to
 * storage after each change. Created loads it and subscribes to the storage, so that the set is
 * read again when the stored data is replaced or its key is discarded. Dispose ends both
 * subscriptions.
 */
#include "Kavo/Features/Ftue/FtueProgressService.h"

namespace Kavo::Features::Ftue {

static const ClassLogger Log("FtueProgressService");

static constexpr auto StepsKey = "completed_steps";

void FtueProgressService::Created() {
    _replaced = _storage->Replaced().Subscribe(this, &FtueProgressService::OnReplaced);
    _discarded = _storage->Discarded().Subscribe(this, &FtueProgressService::OnDiscarded);
    Load();
}

void FtueProgressService::Dispose() {
    _replaced.Reset();
    _discarded.Reset();
}

void FtueProgressService::CompleteStep(const std::string& stepKey) {
    // A step that is completed twice is kept once, but is still saved and announced again.
    _completedSteps.insert(stepKey);
    Save();
}

void FtueProgressService::ResetStep(const std::string& stepKey) {
    _completedSteps.erase(stepKey);
    Save();
}

void FtueProgressService::ResetAll() {
    _completedSteps.clear();
    Save();
}

// If the steps can't be read, the player sees the tutorials again. An error here would keep the game from starting.
void FtueProgressService::Load() {
    // Cleared before the read, so a failed one leaves no steps and not the old ones.
    _completedSteps.clear();
    try {
        const auto steps = _dataProvider->Get<std::vector<std::string>>(StepsKey);
        _completedSteps = {steps.begin(), steps.end()};
    } catch (const JsonError&) {
        Log->Warn("The completed steps can't be read", std::current_exception());
    }
}

// If the disk is full, the steps are remembered until the app ends.
void FtueProgressService::Save() {
    RunReporting([this] { _dataProvider->Set(StepsKey, std::vector(_completedSteps.begin(), _completedSteps.end())); });
    // Raised even if the write failed, because the set in memory has changed.
    _progressUpdated.RaiseReporting();
}

void FtueProgressService::OnReplaced(const std::string& partition) {
    if (partition == "ftue") {
        Load();
        _progressUpdated.RaiseReporting();
    }
}

void FtueProgressService::OnDiscarded(const std::vector<std::string>& keys) {
    // The discarded keys carry their partition in front, so this looks for "ftue/completed_steps".
    // Unlike OnReplaced, it raises no event.
    if (std::ranges::find(keys, std::string("ftue/") + StepsKey) != keys.end()) {
        Load();
    }
}

void FtueSystemInstaller::Install(ContainerBuilder& builder) {
    builder.Register<FtueProgressService>(Lifetime::Singleton).As<IFtueProgressService>();
}

}  // namespace Kavo::Features::Ftue
