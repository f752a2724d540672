#pragma once

#include "Libraries/Corbel.V6/Http/ICorbelHttpClient.h"
#include "Libraries/Corbel.V6/Transport/ITransportStreamFactory.h"
#include "Libraries/Corbel.V6/Utils/TimeoutExecutor.h"

namespace Corbel::V6 {

// The number of the next poll. It goes on over all connections; a poll without an answer is repeated under its number,
// so that the answer isn't lost.
struct LongPollingContext {
    int RequestId = 0;
};

// Messages go out with a POST each, and come in the answers to an endless row of numbered polls.
class LongPollingTransportStreamFactory : public Object, public ITransportStreamFactory {
public:
    // The HTTP client must have no time limit and no retries of its own.
    LongPollingTransportStreamFactory(Ref<ICorbelLoggerFactory> loggerFactory, Ref<LongPollingContext> context,
                                      Ref<ICorbelHttpClient> httpClient, Ref<TimeoutExecutor> timeoutExecutor)
        : _loggerFactory(std::move(loggerFactory)),
          _context(std::move(context)),
          _httpClient(std::move(httpClient)),
          _timeoutExecutor(std::move(timeoutExecutor)) {}

    // The offer says after what time a poll without an answer is repeated: "getPollingTimeoutMs".
    Ref<IStream<std::string>> CreateTransportStream(TransportStreamRequest request) override;

private:
    const Ref<ICorbelLoggerFactory> _loggerFactory;
    const Ref<LongPollingContext> _context;
    const Ref<ICorbelHttpClient> _httpClient;
    const Ref<TimeoutExecutor> _timeoutExecutor;
};

}  // namespace Corbel::V6
