#pragma once

namespace Kavo::Core {

class IQuibLogsAttachSender {
public:
    virtual ~IQuibLogsAttachSender() = default;
    // Uploads the latest log lines; gives the number under which support finds them. Main thread only.
    virtual Task<std::int32_t> SendLogsAsync(std::string source, CancellationToken token) = 0;
};

}  // namespace Kavo::Core
