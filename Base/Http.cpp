/*
 * Sends HTTP requests through curl and hands out replies while their bodies still arrive. Send()
 * checks the request, wraps it in an HttpExchange and adds that to the HttpLoop, whose one thread
 * drives all transfers of a transport. Curl's callbacks fill the exchange under its mutex; the
 * caller waits in WaitForNews() and then takes what is there with TakeReply() or TakeBody(). An
 * exchange ends once, by completion, by Break() from another thread or by the loop's stop, and the
 * loop's thread then removes its curl handle. EndWhenSilent() watches beside it and breaks an
 * exchange whose server is silent for too long.
 */
#include "Base/Http.h"

#include <curl/curl.h>
#include <zlib.h>

#include "Base/Guid.h"
#include "Base/HttpWork.h"

namespace Base {

namespace {

constexpr std::size_t MaxHeaderSize = 256 << 10;
// When these are used up, the next redirect is not followed but handed to the caller as the reply.
constexpr int MaxRedirects = 20;

using CurlText = std::unique_ptr<char, decltype(&curl_free)>;

// A resolved address, for redirects.
struct Target {
    std::string Url;
    std::string Scheme;
    std::string Origin;  // scheme, host and port
};

std::optional<Target> ResolveUrl(const std::string& base, const std::string& relative) {
    std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
    if (curl_url_set(url.get(), CURLUPART_URL, base.c_str(), 0) != CURLUE_OK ||
        (!relative.empty() && curl_url_set(url.get(), CURLUPART_URL, relative.c_str(), CURLU_URLENCODE) != CURLUE_OK)) {
        return std::nullopt;
    }
    auto part = [&](CURLUPart which) {
        char* text = nullptr;
        // The port is filled in when the address has none, so an https address with ":443" and one
        // without it get the same Origin and don't count as different hosts.
        curl_url_get(url.get(), which, &text, CURLU_DEFAULT_PORT);
        CurlText owned(text, curl_free);
        return std::string(text ? text : "");
    };
    auto scheme = part(CURLUPART_SCHEME);
    return Target{part(CURLUPART_URL), scheme, scheme + "://" + part(CURLUPART_HOST) + ":" + part(CURLUPART_PORT)};
}

bool IsToken(std::string_view text) {
    return !text.empty() && std::ranges::all_of(text, [](unsigned char c) {
        return c > ' ' && c < 0x7f && !std::strchr("()<>@,;:\\\"/[]?={}", c);
    });
}

void CheckRequest(const HttpRequest& request) {
    if (!IsToken(request.Method)) {
        throw ArgumentError("request", "The method of a request is a single word.");
    }
    auto check = [](const std::string& name, const std::string& value) {
        // A line break in a value would start another header line, and a zero byte would cut the
        // line short where PrepareHeaders() passes it to curl as a C string. The length 3 is given
        // because the set itself holds a zero byte.
        if (!IsToken(name) || value.find_first_of(std::string_view("\r\n\0", 3)) != std::string::npos) {
            throw ArgumentError("request", "A header has a plain name and no line breaks.");
        }
    };
    for (const auto& [name, value] : request.Headers) {
        check(name, value);
    }
    if (request.Body) {
        check("Content-Type", request.Body->ContentType);
    }
    // Start() later resolves the same address without testing the result, so it relies on this
    // check.
    auto target = ResolveUrl(request.Url, "");
    if (!target || (target->Scheme != "http" && target->Scheme != "https")) {
        throw ArgumentError("request", "A request needs a full address with http or https.");
    }
}

// Unpacks a body while it arrives. Curl could do that, too, but takes a body that breaks off for a whole one.
class Unpacking {
public:
    // Returns null for an unknown encoding.
    static std::unique_ptr<Unpacking> Create(std::string_view encoding) {
        auto isOneOf = [&](auto... names) { return (Text::EqualsIgnoreCase(encoding, names) || ...); };
        return isOneOf("gzip", "x-gzip", "deflate") ? std::make_unique<Unpacking>() : nullptr;
    }

    Unpacking() { inflateInit2(&_stream, WithHeader); }
    Unpacking(const Unpacking&) = delete;
    ~Unpacking() { inflateEnd(&_stream); }

    // Unpacks the next bytes, and calls `take` with each piece. Returns false if `take` does, or if the data is
    // damaged.
    template <class TTake>
    bool Add(std::string_view packed, TTake take) {
        _stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
        _stream.avail_in = static_cast<uInt>(packed.size());
        // Each round unpacks up to 16,384 bytes. If one input holds 40,000 unpacked bytes, they
        // come as 16,384, 16,384 and 7,232; the room left in the last piece shows that this input
        // has no more to give.
        while (!_isWhole) {
            char piece[16 << 10];
            _stream.next_out = reinterpret_cast<Bytef*>(piece);
            _stream.avail_out = sizeof(piece);
            auto result = inflate(&_stream, Z_NO_FLUSH);
            // Only the very first call may fall back to data without a header. The input is set
            // again, because the failed attempt has already consumed part of it.
            if (result == Z_DATA_ERROR && !std::exchange(_hasBegun, true)) {
                // Some servers leave out the header of "deflate".
                inflateReset2(&_stream, WithoutHeader);
                _stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
                _stream.avail_in = static_cast<uInt>(packed.size());
                continue;
            }
            _hasBegun = true;
            _isWhole = result == Z_STREAM_END;
            // Z_BUF_ERROR is no damage: it comes when the last piece was filled exactly and the
            // extra round finds nothing left to do.
            if (result != Z_OK && result != Z_STREAM_END && result != Z_BUF_ERROR) {
                return false;
            }
            std::string_view unpacked(piece, sizeof(piece) - _stream.avail_out);
            if (!unpacked.empty() && !take(unpacked)) {
                return false;
            }
            if (_stream.avail_out > 0) {
                break;
            }
        }
        return true;
    }
    // A body without a single byte doesn't count as broken off, as in the answer to HEAD, which
    // may name an encoding but carries no content.
    bool IsBrokenOff() const { return _hasBegun && !_isWhole; }

private:
    static constexpr int WithHeader = 47;  // of gzip or zlib
    static constexpr int WithoutHeader = -15;

    z_stream _stream{};
    bool _hasBegun = false;
    bool _isWhole = false;
};

}  // namespace

HttpBody HttpBody::Multipart(const std::vector<HttpPart>& parts) {
    const auto boundary = "part-" + Guid::New().Digits();
    // Names stand in quotes, on one line.
    const auto quoted = [](const std::string& name) {
        std::string text = "\"";
        for (const char c : name) {
            text += c == '"' ? "%22" : c == '\r' ? "%0D" : c == '\n' ? "%0A" : std::string(1, c);
        }
        return text + "\"";
    };
    std::string content;
    for (const auto& part : parts) {
        content += "--" + boundary + "\r\nContent-Disposition: form-data; name=" + quoted(part.Name);
        if (!part.FileName.empty()) {
            content += "; filename=" + quoted(part.FileName);
        }
        if (!part.ContentType.empty()) {
            content += "\r\nContent-Type: " + part.ContentType;
        }
        content += "\r\n\r\n" + part.Content + "\r\n";
    }
    return {content + "--" + boundary + "--\r\n", "multipart/form-data; boundary=" + boundary};
}

// One request and its reply. The loop's thread drives it; the reader takes what has arrived.
class HttpExchange : public std::enable_shared_from_this<HttpExchange> {
public:
    HttpExchange(HttpRequest request, const HttpOptions& options, Ref<IClock> clock)
        : _request(std::move(request)), _options(options), _clock(std::move(clock)), _activity(_clock->Elapsed()) {}

    // These functions may be called on any thread.

    // Ends when the reply has arrived, and later each time when a part of its body or its end has.
    Task<> WaitForNews(CancellationToken token) {
        std::lock_guard lock(_mutex);
        if (HasNews()) {
            return ReadyTask();
        }
        if (_waiter && !_waiter->IsFinished()) {
            throw InvalidOperationError("A reply is read by one at a time.");
        }
        // The new waiter is stored under the same lock as the test for news, so nothing can arrive
        // in between and be missed.
        _waiter = std::make_shared<CompletionSource<>>();
        return CancelledBy(_waiter, std::move(token));
    }

    Ref<HttpReply> TakeReply() {
        std::lock_guard lock(_mutex);
        // To be called after WaitForNews() has completed: then either a reply is there or the
        // exchange has ended, and End() leaves an error whenever there was no reply.
        if (!_isReplied) {
            std::rethrow_exception(_error);
        }
        _isReplyTaken = true;
        return Make<HttpReply>(shared_from_this(), _status, std::move(_headers));
    }

    // Returns nothing if no more has arrived yet, and an empty text at the end.
    std::optional<std::string> TakeBody() {
        std::lock_guard lock(_mutex);
        // What arrived before a failure is still handed out; the error follows on the next call.
        if (!_body.empty()) {
            return std::exchange(_body, {});
        }
        if (_error) {
            std::rethrow_exception(_error);
        }
        return _hasEnded ? std::optional<std::string>("") : std::nullopt;
    }

    // Ends the exchange, with no error if it went well. Only the first call counts.
    void End(std::exception_ptr error) {
        {
            std::lock_guard lock(_mutex);
            if (std::exchange(_hasEnded, true)) {
                return;
            }
            _error = std::move(error);
            if (!_error && !_isReplied) {
                _error = std::make_exception_ptr(NoResponseError("The server closed without an answer."));
            }
            Announce();
        }
        // This stops the delay in EndWhenSilent(). It stands outside the lock, so nothing that it
        // sets off here runs with _mutex held.
        _ended.Cancel();
    }

    bool HasEnded() const {
        std::lock_guard lock(_mutex);
        return _hasEnded;
    }

    // With a limit of 30 s, the last activity at 100 s and the clock at 112 s, 18 s are left.
    TimeSpan SilenceLeft(TimeSpan limit) const { return limit - (_clock->Elapsed() - _activity.load()); }
    CancellationToken Ended() const { return _ended.Token(); }
    const Ref<HttpWork>& Work() const { return _work; }
    // Ends the exchange from another thread than the loop's, which then closes the connection.
    void Break(std::exception_ptr error);

    // Set before the exchange is added to the loop. It is weak, so a reply that is kept longer
    // than its transport doesn't keep the loop; Break() then just ends the exchange.
    Weak<HttpLoop> Loop;

    // These functions are called on the loop's thread.

    CURL* Start() {
        _target = *ResolveUrl(_request.Url, "");
        _method = _request.Method;
        _hasBody = _request.Body.has_value();
        _easy.reset(curl_easy_init());
        Prepare();
        return _easy.get();
    }

    // Returns true if the request goes on at another address.
    bool FollowRedirect() {
        if (!_next) {
            return false;
        }
        // Once true it stays true, even if a later redirect leads back to the first host, because
        // it decides which headers are held back.
        _isForeign = _isForeign || _next->Origin != _target.Origin;
        // 303 turns every method but HEAD into GET; 301 and 302 do so with POST alone; 307 and 308
        // keep method and body. A PUT thus stays a PUT after 302 and becomes a GET after 303.
        if (_status == 303 ? _method != "HEAD" : (_status == 301 || _status == 302) && _method == "POST") {
            _method = "GET";
            _hasBody = false;
        }
        _target = *std::exchange(_next, std::nullopt);
        _redirects++;
        _unpacking = nullptr;
        // The reset drops the old options, among them the pointer to the header list, before
        // Prepare() frees that list and sets the options anew. Curl keeps its open connections.
        curl_easy_reset(_easy.get());
        Prepare();
        return true;
    }

    void OnDone(CURLcode code) {
        if (code == CURLE_OK && _unpacking && _unpacking->IsBrokenOff()) {
            _failure = "The packed body broke off.";
        } else if (code == CURLE_OK) {
            End(nullptr);
            return;
        }
        // Our own reason goes first: when a callback breaks the transfer off, curl only knows that
        // the callback failed.
        std::string reason = _failure ? _failure : *_errorText ? _errorText : curl_easy_strerror(code);
        End(std::make_exception_ptr(
            NoResponseError("No usable answer arrived.", std::make_exception_ptr(IoError(reason)))));
    }

    void Close() { _easy.reset(); }

private:
    template <class T>
    void Set(CURLoption option, T value) {
        if (curl_easy_setopt(_easy.get(), option, value) != CURLE_OK) {
            throw InvalidOperationError("The HTTP client refused an option.");
        }
    }

    void Prepare() {
        Set(CURLOPT_URL, _target.Url.c_str());
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_HTTP_VERSION, CURL_HTTP_VERSION_1_1);  // later ones write all header names in lower case
        Set(CURLOPT_NOSIGNAL, 1L);
        // Without this, ending an exchange waits for its name look-up, and holds up all others.
        Set(CURLOPT_QUICK_EXIT, 1L);
        Set(CURLOPT_ERRORBUFFER, _errorText);
        Set(CURLOPT_SUPPRESS_CONNECT_HEADERS, 1L);
        Set(CURLOPT_PROXY, _options.Proxy.c_str());  // an empty one also switches off the environment's
        if (!_options.CertificateFile.empty()) {
            Set(CURLOPT_CAINFO, _options.CertificateFile.c_str());
        }
        if (_method == "HEAD") {
            Set(CURLOPT_NOBODY, 1L);
        } else if (_hasBody || _method == "POST" || _method == "PUT" || _method == "PATCH") {
            // Curl doesn't copy these bytes; they stay in place because _request is constant and
            // the loop holds the exchange while it runs. The size is given apart, as the content
            // may hold zero bytes. POST, PUT and PATCH without a body send an empty one.
            Set(CURLOPT_POSTFIELDS, _hasBody ? _request.Body->Content.data() : "");
            Set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(_hasBody ? _request.Body->Content.size() : 0));
        }
        if (_method != "HEAD") {
            Set(CURLOPT_CUSTOMREQUEST, _method.c_str());
        }
        PrepareHeaders();
        Set(CURLOPT_HTTPHEADER, _headerLines.get());
        Set(CURLOPT_HEADERDATA, this);
        // The + turns the lambda into a plain function pointer, which curl's variadic function
        // needs. Returning another number than size makes curl break off the transfer.
        Set(
            CURLOPT_HEADERFUNCTION, +[](char* data, std::size_t, std::size_t size, void* self) {
                return static_cast<HttpExchange*>(self)->OnHeader({data, size}) ? size : 0;
            });
        Set(CURLOPT_WRITEDATA, this);
        Set(
            CURLOPT_WRITEFUNCTION, +[](char* data, std::size_t, std::size_t size, void* self) {
                return static_cast<HttpExchange*>(self)->OnBody({data, size}) ? size : 0;
            });
        Set(CURLOPT_PREREQDATA, this);
        Set(
            CURLOPT_PREREQFUNCTION, +[](void* self, char*, char*, int, int localPort) {
                static_cast<HttpExchange*>(self)->_work->SetPort(localPort);
                return CURL_PREREQFUNC_OK;
            });
    }

    void PrepareHeaders() {
        curl_slist* lines = nullptr;
        auto add = [&](const std::string& line) { lines = curl_slist_append(lines, line.c_str()); };
        for (const auto& [name, value] : _request.Headers) {
            static constexpr std::string_view secrets[] = {"Authorization", "Cookie", "sessionToken"};
            auto isSecret = std::ranges::any_of(
                secrets, [&](std::string_view secret) { return Text::EqualsIgnoreCase(name, secret); });
            auto isOfBody = Text::Lower(name).starts_with("content-");
            // Two groups are left out after redirects: secrets once the request has left its first
            // origin, and the headers about the body when a change to GET has dropped it. A POST
            // with Content-Language that gets a 303 goes on without that header.
            if ((_isForeign && isSecret) || (!_hasBody && _request.Body && isOfBody)) {
                continue;
            }
            // Curl sends a header with an empty value only if it is written as "name;", while
            // "name:" would remove it.
            add(value.empty() ? name + ";" : name + ": " + value);
        }
        if (!_request.Headers.Has("Content-Type")) {
            auto type = _hasBody ? _request.Body->ContentType : "";
            add("Content-Type:" + (type.empty() ? "" : " " + type));
        }
        if (!_request.Headers.Has("Accept-Encoding")) {
            add("Accept-Encoding: gzip, deflate");
        }
        // A name without a value keeps curl from adding this header itself.
        for (const auto* name : {"Accept", "Expect"}) {
            if (!_request.Headers.Has(name)) {
                add(std::string(name) + ":");
            }
        }
        _headerLines.reset(lines);
    }

    // Called for each line, the status line and the empty one at the end included.
    bool OnHeader(std::string_view data) {
        std::lock_guard lock(_mutex);
        if (_isReplied || _hasEnded) {
            return !_hasEnded;
        }
        if ((_headerSize += data.size()) > MaxHeaderSize) {
            _failure = "The headers are too long.";
            return false;
        }
        auto line = Text::Trim(data);
        // Each status line starts a new set, so the headers of an interim answer or a redirect
        // don't mix with those of the final one.
        if (line.starts_with("HTTP/")) {
            _headers = {};
        } else if (auto colon = line.find(':'); colon != std::string::npos) {
            _headers.Add(line.substr(0, colon), Text::Trim(line.substr(colon + 1)));
        } else if (line.empty()) {
            return OnHeadersEnd();
        }
        return true;
    }

    // Decides what an answer is: an interim one to skip, a redirect to follow, or the reply. It
    // runs inside OnHeader(), which already holds _mutex.
    bool OnHeadersEnd() {
        long status = 0;
        curl_easy_getinfo(_easy.get(), CURLINFO_RESPONSE_CODE, &status);
        _status = static_cast<int>(status);
        if (status < 200) {
            return true;
        }
        // Only an answer without content may lack headers.
        if (_headers.IsEmpty() && status != 204) {
            _failure = "The answer has no headers; the connection may have been interrupted on the way.";
            return false;
        }
        auto location = _headers.Get("Location");
        auto redirects = status == 301 || status == 302 || status == 303 || status == 307 || status == 308;
        if (redirects && location && _redirects < MaxRedirects) {
            _next = ResolveUrl(_target.Url, *location);
            // Follows no redirect from https to http, nor to any other scheme.
            if (_next && _next->Scheme != "https" && (_next->Scheme != "http" || _target.Scheme != "http")) {
                _next.reset();
            }
            if (_next) {
                return true;
            }
        }
        if (auto encoding = _headers.Get("Content-Encoding");
            encoding && !Text::EqualsIgnoreCase(*encoding, "identity")) {
            _unpacking = Unpacking::Create(*encoding);
            if (!_unpacking) {
                _failure = "The body is packed in an unknown way.";
                return false;
            }
            // These headers describe the packed body.
            _headers.Remove("Content-Encoding");
            _headers.Remove("Content-Length");
        }
        _isReplied = true;
        // Redirects and interim answers don't reset this time, so the limit runs from the start of
        // the request to the headers of the reply; after that it counts anew from each part of the
        // body.
        _activity = _clock->Elapsed();
        Announce();
        return true;
    }

    bool OnBody(std::string_view data) {
        std::lock_guard lock(_mutex);
        if (_hasEnded) {
            return false;
        }
        // The body of a redirect is read and dropped, so that curl can finish the answer and keep
        // the connection for another request.
        if (_next) {
            return true;
        }
        _activity = _clock->Elapsed();
        auto take = [this](std::string_view content) {
            // Counts unpacked bytes over the whole body, those already taken included, since a
            // small packed body can unpack to a very large one.
            if ((_bodySize += content.size()) > _options.MaxBodySize) {
                _failure = "The body is too long.";
                return false;
            }
            _body += content;
            return true;
        };
        if (!(_unpacking ? _unpacking->Add(data, take) : take(data))) {
            _failure = _failure ? _failure : "The packed body is damaged.";
            return false;
        }
        Announce();
        return true;
    }

    // Needs _mutex. Body bytes that arrive before TakeReply() are no news yet: the reply is, and
    // they wait in _body.
    bool HasNews() const { return _hasEnded || (_isReplyTaken ? !_body.empty() : _isReplied); }

    void Announce() {
        if (_waiter && HasNews()) {
            // The waiter is completed by a worker, so the code that awaits it doesn't run on the
            // loop's thread with _mutex held. Taking it out of _waiter makes sure that it is told
            // once.
            Workers::Post([waiter = std::exchange(_waiter, nullptr)] { waiter->TryComplete(); });
        }
    }

    const HttpRequest _request;
    const HttpOptions _options;
    const Ref<IClock> _clock;
    const Ref<HttpWork> _work = std::make_shared<HttpWork>();
    std::atomic<TimeSpan> _activity;  // the time of the start, then that of the latest part of the reply
    CancellationSource _ended;

    std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> _easy{nullptr, curl_easy_cleanup};
    std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> _headerLines{nullptr, curl_slist_free_all};
    char _errorText[CURL_ERROR_SIZE] = {};
    const char* _failure = nullptr;  // our own reason for breaking off
    std::unique_ptr<Unpacking> _unpacking;
    Target _target;
    std::optional<Target> _next;
    std::string _method;
    bool _hasBody = false;
    bool _isForeign = false;  // a redirect has led to another host
    int _redirects = 0;
    std::size_t _headerSize = 0;
    std::size_t _bodySize = 0;

    mutable std::mutex _mutex;  // guards the members below
    Ref<CompletionSource<>> _waiter;
    int _status = 0;
    HeaderMap _headers;
    std::string _body;
    std::exception_ptr _error;
    bool _isReplied = false;
    bool _isReplyTaken = false;
    bool _hasEnded = false;
};

// The thread that all connections of a transport live on.
class HttpLoop {
public:
    void Run() {
        while (true) {
            std::vector<Ref<HttpExchange>> added;
            {
                std::lock_guard lock(_mutex);
                if (_isStopped) {
                    break;
                }
                added.swap(_added);
            }
            for (auto& exchange : added) {
                Start(std::move(exchange));
            }
            // Exchanges ended from other threads are only marked; their handles are removed here,
            // on the thread that drives them.
            std::erase_if(_running, [this](const auto& entry) {
                auto hasEnded = entry.second->HasEnded();
                if (hasEnded) {
                    Remove(entry.first, *entry.second);
                }
                return hasEnded;
            });
            int running = 0;
            curl_multi_perform(_multi.get(), &running);
            int left = 0;
            while (auto* message = curl_multi_info_read(_multi.get(), &left)) {
                if (message->msg == CURLMSG_DONE) {
                    OnDone(message->easy_handle, message->data.result);
                }
            }
            // Sleeps until a connection or a curl timer needs attention, a wake-up comes or 60 s
            // have passed. A wake-up sent before the sleep begins is kept and ends it at once.
            curl_multi_poll(_multi.get(), nullptr, 0, 60'000, nullptr);
        }
        for (auto& [easy, exchange] : _running) {
            Remove(easy, *exchange);
            exchange->End(std::make_exception_ptr(OperationCanceled()));
        }
        _running.clear();
        // Releasing _multi also closes the connections that are kept for later requests.
        std::lock_guard lock(_mutex);
        // Under the lock, because Wake() looks at _multi from other threads and may come after the
        // loop has finished.
        _multi.reset();
    }

    void Add(Ref<HttpExchange> exchange) {
        std::lock_guard lock(_mutex);
        // Stop() sets the flag under the same lock, so an exchange is either refused here or ended
        // by Stop() or the loop; none is left waiting.
        if (_isStopped) {
            throw OperationCanceled();
        }
        _added.push_back(std::move(exchange));
        curl_multi_wakeup(_multi.get());
    }

    // Wakes the loop after exchanges have been ended from other threads.
    void Wake() {
        std::lock_guard lock(_mutex);
        if (_multi) {
            curl_multi_wakeup(_multi.get());
        }
    }

    void Stop() {
        std::vector<Ref<HttpExchange>> dropped;
        {
            std::lock_guard lock(_mutex);
            _isStopped = true;
            dropped.swap(_added);
        }
        Wake();
        for (auto& exchange : dropped) {
            exchange->End(std::make_exception_ptr(OperationCanceled()));
        }
    }

private:
    void Start(Ref<HttpExchange> exchange) {
        try {
            auto* easy = exchange->Start();
            curl_multi_add_handle(_multi.get(), easy);
            _running.emplace(easy, std::move(exchange));
        } catch (...) {
            exchange->Close();
            exchange->End(std::current_exception());
        }
    }

    void OnDone(CURL* easy, CURLcode code) {
        auto found = _running.find(easy);
        auto exchange = found->second;
        curl_multi_remove_handle(_multi.get(), easy);
        // A redirect goes on with the same handle, so the entry in _running stays valid. The
        // handle has to be out of the multi handle while its options are reset.
        if (code == CURLE_OK && exchange->FollowRedirect()) {
            curl_multi_add_handle(_multi.get(), easy);
            return;
        }
        _running.erase(found);
        exchange->OnDone(code);
        exchange->Close();
    }

    void Remove(CURL* easy, HttpExchange& exchange) {
        curl_multi_remove_handle(_multi.get(), easy);
        exchange.Close();
    }

    std::unique_ptr<CURLM, decltype(&curl_multi_cleanup)> _multi{curl_multi_init(), curl_multi_cleanup};
    std::unordered_map<CURL*, Ref<HttpExchange>> _running;  // only used on the loop's thread
    std::mutex _mutex;
    std::vector<Ref<HttpExchange>> _added;
    bool _isStopped = false;
};

void HttpExchange::Break(std::exception_ptr error) {
    // End() comes first: the loop must find the exchange ended when it wakes, or it could sleep
    // again with the connection still open.
    End(std::move(error));
    if (auto loop = Loop.lock()) {
        loop->Wake();
    }
}

HttpReply::HttpReply(Ref<HttpExchange> exchange, int status, HeaderMap headers)
    : _exchange(std::move(exchange)), _status(status), _headers(std::move(headers)) {}

HttpReply::~HttpReply() {
    // A reply dropped before the end of its body breaks off the transfer; after the end, this
    // changes nothing.
    _exchange->Break(std::make_exception_ptr(OperationCanceled()));
}

Task<std::string> HttpReply::ReadText(CancellationToken token) {
    auto text = co_await ReadBytes(std::move(token));
    if (text.starts_with("\xEF\xBB\xBF")) {
        text.erase(0, 3);
    }
    co_return text;
}

Task<std::string> HttpReply::ReadBytes(CancellationToken token) {
    // _isRead is set once ReadSome() has seen the end. Pieces that the caller took through
    // ReadSome() before are not part of the result here.
    if (_isRead) {
        throw InvalidOperationError("The body of a reply is read once.");
    }
    std::string all;
    while (true) {
        auto piece = co_await ReadSome(token);
        if (piece.empty()) {
            co_return all;
        }
        all += piece;
    }
}

Task<std::string> HttpReply::ReadSome(CancellationToken token) {
    token.ThrowIfCancelled();
    auto waiting = _exchange->Work()->Wait();
    while (true) {
        if (auto piece = _exchange->TakeBody()) {
            _isRead = _isRead || piece->empty();
            co_return std::move(*piece);
        }
        co_await _exchange->WaitForNews(token);
    }
}

HttpTransport::HttpTransport(Ref<IClock> clock, Ref<IDelays> delays, HttpOptions options)
    : _clock(std::move(clock)), _delays(std::move(delays)), _options(std::move(options)) {
    // Curl is initialized once per process, by the first transport; the result is kept, so after a
    // failure later ones throw as well.
    static const auto initialized = curl_global_init(CURL_GLOBAL_DEFAULT);
    if (initialized != CURLE_OK) {
        throw InvalidOperationError("The HTTP client does not start.");
    }
    _loop = std::make_shared<HttpLoop>();
    _thread = std::thread([loop = _loop] { loop->Run(); });
}

HttpTransport::~HttpTransport() {
    HttpTransport::Dispose();
}

void HttpTransport::Dispose() {
    _loop->Stop();
    // The destructor comes here again after an explicit Dispose(), when the thread has already
    // been joined.
    if (_thread.joinable()) {
        _thread.join();
    }
}

// Instead of a new timer for each part, it sleeps for the time left and looks again. With a limit
// of 10 s and a part at 7 s, it wakes at 10 s, finds 7 s left and sleeps until 17 s.
static Task<> EndWhenSilent(Ref<HttpExchange> exchange, Ref<IDelays> delays, TimeSpan limit) {
    while (true) {
        auto left = exchange->SilenceLeft(limit);
        if (left <= TimeSpan::zero()) {
            exchange->Break(std::make_exception_ptr(NoResponseError(
                "No answer arrived in time.", std::make_exception_ptr(TimeoutError("The server was silent.")))));
            co_return;
        }
        if (!co_await Quietly(delays->Delay(left, exchange->Ended()))) {
            co_return;
        }
    }
}

Task<Ref<HttpReply>> HttpTransport::Send(HttpRequest request, CancellationToken token) {
    token.ThrowIfCancelled();
    CheckRequest(request);
    auto limit = request.TimeLimit.value_or(_options.TimeLimit);
    auto exchange = std::make_shared<HttpExchange>(std::move(request), _options, _clock);
    auto waiting = exchange->Work()->Wait();
    exchange->Loop = _loop;
    _loop->Add(exchange);
    // A negative limit means none; a limit of zero has run out at the first look.
    if (limit >= TimeSpan::zero()) {
        Forget(EndWhenSilent(exchange, _delays, limit));
    }
    // A cancelled wait is caught, so that the transfer can be broken off before the error goes to
    // the caller. A failed exchange completes the wait instead, and TakeReply() throws its error.
    auto outcome = co_await Settled(exchange->WaitForNews(token));
    if (!outcome.IsCompleted()) {
        exchange->Break(outcome.Error());
        outcome.Rethrow();
    }
    co_return exchange->TakeReply();
}

}  // namespace Base
