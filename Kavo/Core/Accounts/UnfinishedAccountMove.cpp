#include "Kavo/Core/Accounts/UnfinishedAccountMove.h"

#include "Kavo/Core/Utility/AppStorage.h"

namespace Kavo::Core {

static const ClassLogger Log("UnfinishedAccountMove");

bool UnfinishedAccountMove::Settle(const std::string& userReferenceId) {
    if (_data->Get<std::optional<std::string>>(Key) != userReferenceId) {
        return false;
    }
    Log->Info("This installation was moved to another account: its progress takes the place of the one here");
    AppStorage::RequestUserDataWipe();
    End();
    _restart->Execute();
    return true;
}

}  // namespace Kavo::Core
