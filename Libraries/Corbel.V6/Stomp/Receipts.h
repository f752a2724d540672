#pragma once

#include <deque>

#include "Base/Cancellation.h"
#include "Libraries/Corbel.V6/Utils/StoppedException.h"

namespace Corbel::V6 {

// Waits for the server's receipts. One that arrives stands for all that were asked for before it.
class Receipts {
public:
    // Begin to wait before you ask, so that no answer comes too early.
    Task<> Wait(std::string id, CancellationToken token);
    void Complete(const std::string& id);
    // Ends every wait, and the later ones at once.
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
