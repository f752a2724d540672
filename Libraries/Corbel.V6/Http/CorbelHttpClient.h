#pragma once

#include "Libraries/Corbel.V6/Http/ICorbelHttpClient.h"
#include "Libraries/Corbel.V6/Utils/TimeoutExecutor.h"
#include "Libraries/Veltrano.Http/IHttpService.h"

namespace Corbel::V6 {

struct CorbelHttpClientSettings {
    // The time limit of each attempt; zero for none.
    TimeSpan Timeout = TimeSpan::zero();
    // The number of attempts, including the first. A request that the server refuses with a 4xx isn't tried again.
    int RetriesCount = 1;
    TimeSpan RetryDelay = TimeSpan::zero();
};

// Sends its requests through an HTTP service, whose own time limits and retries apply as well.
class CorbelHttpClient : public Object, public ICorbelHttpClient {
public:
    CorbelHttpClient(const Ref<ICorbelLoggerFactory>& loggerFactory, Ref<Veltrano::Http::IHttpService> httpService,
                     Ref<IDelays> delays, CorbelHttpClientSettings settings = {})
        : _log(loggerFactory->Create<CorbelHttpClient>()),
          _httpService(std::move(httpService)),
          _delays(std::move(delays)),
          _timeoutExecutor(Make<TimeoutExecutor>(loggerFactory, _delays)),
          _settings(settings) {}

    using ICorbelHttpClient::SendAsync;
    Task<CorbelHttpResponse<>> SendAsync(HttpRequest request, CheckBody check, CancellationToken token) override;
    Task<CorbelHttpResponse<>> SendBufferAsync(HttpRequest request, IsWhole isWhole, CancellationToken token) override;

private:
    // Reads the body of a reply.
    using ReadBody = std::function<Task<std::string>(Ref<HttpReply> reply, CancellationToken token)>;

    Task<CorbelHttpResponse<>> Repeat(HttpRequest request, ReadBody read, CancellationToken token);
    Task<CorbelHttpResponse<>> Try(HttpRequest request, ReadBody read, CancellationToken token);
    Task<CorbelHttpResponse<>> SendOnce(HttpRequest request, ReadBody read, CancellationToken token);
    Task<std::string> ReadAndCheck(Ref<HttpReply> reply, CheckBody check, CancellationToken token);
    Task<std::string> ReadUntilSilent(Ref<HttpReply> reply, IsWhole isWhole, CancellationToken token);

    const Ref<const CorbelLogger> _log;
    const Ref<Veltrano::Http::IHttpService> _httpService;
    const Ref<IDelays> _delays;
    const Ref<TimeoutExecutor> _timeoutExecutor;
    const CorbelHttpClientSettings _settings;
};

}  // namespace Corbel::V6
