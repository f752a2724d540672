#pragma once

#include <deque>

#include "Base/Cancellation.h"
#include "Libraries/Corbel.V6/Utils/StoppedException.h"

namespace Corbel::V6 {

// Waits for the server's receipts. A receipt also completes the waits that began before its own.
class Receipts {
public:
    // Call this before you send the request, so that its receipt can't come too early.
    Task<> Wait(std::string id, CancellationToken token);
    void Complete(const std::string& id);
    // Fails all waits, also those that begin later.
    void Close();

private:
    struct Waiting {
        std::string Id;
        Ref<CompletionSource<>> Receipt;
    };
    std::deque<Waiting> _waiting;  // in the order of asking
    bool _isClosed = false;
};

}  // namespace Corbel::V6
