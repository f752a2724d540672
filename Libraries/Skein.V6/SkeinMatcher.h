#pragma once

#include "Libraries/Corbel.V6/Http/ICorbelHttpClient.h"
#include "Libraries/Skein.V6/ISkeinMatchingApi.h"

namespace Skein::V6 {

using namespace Corbel::V6;

// Asks the service that belongs to the game servers. It doesn't repeat a failed request.
class SkeinMatchingApi : public Object, public ISkeinMatchingApi {
public:
    SkeinMatchingApi(std::string url, Ref<ICorbelHttpClient> httpClient)
        : _url(std::move(url)), _httpClient(std::move(httpClient)) {}
    Task<SkeinMatch> MatchAsync(SkeinStartOptions options, CancellationToken token) override;

private:
    const std::string _url;
    const Ref<ICorbelHttpClient> _httpClient;
};

// Finds the game that Start() asked for.
class SkeinMatcher : public Object {
public:
    SkeinMatcher(Ref<ISkeinMatchingApi> api, SkeinStartOptions options)
        : _api(std::move(api)), _options(std::move(options)) {}

    // Any failure is a SkeinMatchingApiException.
    Task<SkeinMatch> Match(CancellationToken token);

private:
    const Ref<ISkeinMatchingApi> _api;
    const SkeinStartOptions _options;
};

}  // namespace Skein::V6
