#pragma once

#include "Libraries/Corbel.V6/Logging/LogEntry.h"

namespace Corbel::V6 {

// Writes into the app's log, all under one tag: "Messaging.StreamSource|InstanceId=3||Start".
class AnnaloTarget : public ICorbelLogTarget {
public:
    void Handle(const LogEntry& entry) override;
};

}  // namespace Corbel::V6
