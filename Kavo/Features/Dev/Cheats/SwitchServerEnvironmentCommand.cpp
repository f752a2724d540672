#include "Kavo/Features/Dev/Cheats/SwitchServerEnvironmentCommand.h"

#include "Kavo/Core/Network/ServerEnvironment.h"
#include "Kavo/Core/Utility/AppStorage.h"

namespace Kavo::Features::Dev {

void SwitchServerEnvironmentCommand::SwitchToProduction() {
    ServerEnvironment::SelectProduction();
    StartAnew();
}

void SwitchServerEnvironmentCommand::SwitchToPreproduction() {
    ServerEnvironment::SelectPreproduction();
    StartAnew();
}

// The store is closed first, so that nothing is written to it after the data was deleted.
void SwitchServerEnvironmentCommand::StartAnew() {
    _storage->Close();
    AppStorage::ClearAll();
    _restart->Execute();
}

}  // namespace Kavo::Features::Dev
