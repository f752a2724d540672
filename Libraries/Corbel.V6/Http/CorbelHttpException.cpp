/*
 * Builds the errors for a refused status and for a time limit that ran out, cutting each address
 * at its first '?' before it reaches a message or Url().
 */
#include "Libraries/Corbel.V6/Http/CorbelHttpException.h"

namespace Corbel::V6 {

static std::string WithoutQuery(const std::string& url) {
    // Without a '?', find() gives npos and the whole address is kept.
    return url.substr(0, url.find('?'));
}

CorbelStatusHttpException::CorbelStatusHttpException(const std::string& method, std::string url, int code,
                                                     std::optional<CorbelIncident> incident)
    : CorbelHttpException("Http request '" + method + " " + WithoutQuery(url) + "' got status code '" +
                          std::to_string(code) + "'"),
      _url(WithoutQuery(url)),
      _code(code),
      _incident(std::move(incident)) {}

// The limit is shown in whole milliseconds, so 1.5 s reads "1500 ms".
CorbelRequestTimeoutHttpException::CorbelRequestTimeoutHttpException(const std::string& method, const std::string& url,
                                                                     TimeSpan limit)
    : CorbelHttpException("Request '" + method + " " + WithoutQuery(url) + "' has been timed out after " +
                          std::to_string(std::chrono::duration_cast<std::chrono::milliseconds>(limit).count()) +
                          " ms") {}

}  // namespace Corbel::V6
