#include "Kavo/Core/Accounts/UnfinishedAccountMove.h"

#include "Kavo/Core/Utility/AppStorage.h"

namespace Kavo::Core {

static const ClassLogger Log("UnfinishedAccountMove");

bool UnfinishedAccountMove::HasMovedTo(const std::string& userReferenceId) const {
    try {
        return _data->Get<std::optional<std::string>>(Key) == userReferenceId;
    } catch (const JsonError&) {
        // The note can't be read, so this assumes a move: the server's progress is right for either account.
        return true;
    }
}

bool UnfinishedAccountMove::Settle(const std::string& userReferenceId) {
    if (!HasMovedTo(userReferenceId)) {
        return false;
    }
    Log->Info("This installation was moved to another account: its progress takes the place of the one here");
    AppStorage::RequestUserDataWipe();
    End();
    _restart->Execute();
    return true;
}

}  // namespace Kavo::Core
