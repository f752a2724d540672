#pragma once

#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "Base/Clock.h"
#include "Base/HeaderMap.h"
#include "Base/Task.h"

namespace Base {

class HttpExchange;
class HttpLoop;

// No usable reply arrived: no connection, a limit that ran out, or an answer that broke off. The cause tells which.
class NoResponseError : public IoError {
public:
    using IoError::IoError;
    const char* TypeName() const noexcept override { return "NoResponseException"; }
};

// A field of a form.
struct HttpPart {
    std::string Name;
    std::string Content;
    std::string ContentType;
    std::string FileName;  // of a file that is uploaded; else empty
};

struct HttpBody {
    // A form, as "multipart/form-data".
    static HttpBody Multipart(const std::vector<HttpPart>& parts);

    std::string Content;
    std::string ContentType;  // not sent when empty or when the headers name one
};

struct HttpRequest {
    std::string Method = "GET";
    std::string Url;
    HeaderMap Headers;  // sent in their order and case
    std::optional<HttpBody> Body;
    std::optional<TimeSpan> TimeLimit;  // else the transport's
};

// A reply with its status, its headers and its body, which can be read once. Releasing it before the body is read ends
// the exchange.
class HttpReply : public Object {
public:
    HttpReply(Ref<HttpExchange> exchange, int status, HeaderMap headers);
    ~HttpReply() override;

    int Status() const { return _status; }
    bool IsSuccess() const { return _status >= 200 && _status < 300; }
    const HeaderMap& Headers() const { return _headers; }

    // The whole body, without a byte order mark.
    Task<std::string> ReadText(CancellationToken token = {});
    Task<std::string> ReadBytes(CancellationToken token = {});
    // Returns the bytes that have arrived, at least one; empty at the end. Only one reader at a time.
    Task<std::string> ReadSome(CancellationToken token = {});

private:
    Ref<HttpExchange> _exchange;
    int _status;
    HeaderMap _headers;
    bool _isRead = false;
};

struct HttpOptions {
    // The limit for the wait for the headers, and then for each pause in the body. Negative for none.
    TimeSpan TimeLimit = Seconds(60);
    std::size_t MaxBodySize = 64 << 20;  // unpacked
    std::string Proxy;
    // A file of certificates to trust in place of the system's.
    std::string CertificateFile;
};

// Sends requests; all connections live on one thread, and replies complete on the workers. Any status is a reply.
// Retries, authorization and time budgets stand above it.
class HttpTransport : public Object {
public:
    HttpTransport(Ref<IClock> clock, Ref<IDelays> delays, HttpOptions options = {});
    ~HttpTransport() override;

    // Completes when status and headers are there. Throws NoResponseError if none came, and ArgumentError for a
    // request that can't be sent as it is. Cancelling ends the exchange.
    Task<Ref<HttpReply>> Send(HttpRequest request, CancellationToken token = {});

    // Ends all exchanges as cancelled.
    void Dispose() override;

private:
    Ref<IClock> _clock;
    Ref<IDelays> _delays;
    const HttpOptions _options;
    Ref<HttpLoop> _loop;
    std::thread _thread;
};

}  // namespace Base
