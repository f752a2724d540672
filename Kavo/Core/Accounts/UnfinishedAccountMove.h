#pragma once

#include "Kavo/Core/Controllers/IAppRestartCommand.h"
#include "Kavo/Core/DataProvider/IDataProvider.h"

namespace Kavo::Core {

// Keeps one account's progress from being written over another's. While this installation is moved to another account,
// nobody knows for a moment whose it is: the answer may be lost, or the process may end. So the move is noted before
// it, and the next logins tell how it went. The note outlives those of the account before: a server that was given up
// may still carry it out.
class UnfinishedAccountMove final : public Object {
public:
    UnfinishedAccountMove(const Ref<IDataProviderFactory>& data, Ref<IAppRestartCommand> restart)
        : _data(data->GetDataProvider("local/AccountMove")), _restart(std::move(restart)) {}

    // Fails if it can't be stored: then don't move.
    void Begin(const std::string& userReferenceId) { _data->Set(Key, userReferenceId); }
    void End() { _data->Delete(Key); }

    // After each guest login, before anything is synced. If the move had succeeded, the progress on this device is that
    // of the account before: the app restarts inside the call without it, and this returns true.
    bool Settle(const std::string& userReferenceId);

private:
    static constexpr auto Key = "userReferenceId";

    // Or nobody can tell any more.
    bool HasMovedTo(const std::string& userReferenceId) const;

    const Ref<IDataProvider> _data;
    const Ref<IAppRestartCommand> _restart;
};

}  // namespace Kavo::Core
