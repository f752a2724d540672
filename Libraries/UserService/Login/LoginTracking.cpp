#include "Libraries/UserService/Login/LoginTracking.h"

#include "Libraries/Annalo/Annalo.h"

namespace UserService {

static const Annalo::ClassLogger Log("LoginTracking");

void LoginTracking::Created() {
    _sessionChanged = _contexts->SessionChanged().Subscribe(this, &LoginTracking::OnSessionChanged);
}

void LoginTracking::Dispose() {
    _sessionChanged.Reset();
    _ending.Cancel();
}

void LoginTracking::OnSessionChanged(SessionChange change) {
    // If the server refuses a report's token, that renews the session. Reporting such a renewal could repeat this for
    // ever.
    if (change == SessionChange::Began || _running == 0) {
        Forget(TrackAsync());
    }
}

Task<> LoginTracking::TrackAsync() {
    _running++;
    const auto tracked = co_await Settled(_strategy->TrackLoginAsync(_ending.Token()));
    co_await MainThread();
    _running--;
    if (tracked.IsFailed()) {
        Log->Warn("The login can't be tracked", tracked.Error());
    }
}

}  // namespace UserService
