#include "Kavo/Core/Accounts/UnfinishedAccountMove.h"

#include "Kavo/Core/Utility/AppStorage.h"

namespace Kavo::Core {

static const ClassLogger Log("UnfinishedAccountMove");

bool UnfinishedAccountMove::Settle(const std::string& userReferenceId) {
    const auto noted = _data->Get<std::optional<std::string>>(Key);
    if (!noted) {
        return false;
    }
    const auto hasMoved = *noted == userReferenceId;
    if (hasMoved) {
        Log->Info("This installation was moved to another account: its progress takes the place of the one here");
        AppStorage::RequestUserDataWipe();
    }
    End();
    if (hasMoved) {
        _restart->Execute();
    }
    return hasMoved;
}

}  // namespace Kavo::Core
