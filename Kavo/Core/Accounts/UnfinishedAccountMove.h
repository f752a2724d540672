#pragma once

#include "Kavo/Core/Controllers/IAppRestartCommand.h"
#include "Kavo/Core/DataProvider/IDataProvider.h"

namespace Kavo::Core {

// Keeps one account's progress from being written over another's. While the server moves this installation to another
// account, the game can't know whose it is: the answer may be lost, or the process may end. So it notes the move before
// it begins, and the next logins tell whether it has happened. The note stays when a login still gives the old account,
// because the server may carry out the move later.
class UnfinishedAccountMove final : public Object {
public:
    UnfinishedAccountMove(const Ref<IDataProviderFactory>& data, Ref<IAppRestartCommand> restart)
        : _data(data->GetDataProvider("local/AccountMove")), _restart(std::move(restart)) {}

    // Throws if the note can't be stored; the account must not be moved then.
    void Begin(const std::string& userReferenceId) { _data->Set(Key, userReferenceId); }
    void End() { _data->Delete(Key); }

    // Call this after each guest login, before anything is synced. If the move has happened, the progress on this
    // device is that of the old account: the app restarts without it inside this call, which returns true.
    bool Settle(const std::string& userReferenceId);

private:
    static constexpr auto Key = "userReferenceId";

    // Also true if the note can't be read.
    bool HasMovedTo(const std::string& userReferenceId) const;

    const Ref<IDataProvider> _data;
    const Ref<IAppRestartCommand> _restart;
};

}  // namespace Kavo::Core
