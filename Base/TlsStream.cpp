/*
 * Speaks TLS over another byte stream, with OpenSSL working on two memory buffers only. Received
 * records go from the inner stream through TakeIn to Read; plain bytes go through Write and
 * TakeOut to the inner stream. The session's mutex lets one side read while the other writes, and
 * `_sending` covers encrypting and sending together. Secure creates the session and finishes the
 * handshake before anybody gets the stream.
 */
#include "Base/TlsStream.h"

#include <openssl/err.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>

namespace Base {

namespace {

using Context = std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)>;

// Reports the oldest entry of this thread's error queue, which is why the session's operations
// clear the queue before they start.
[[noreturn]] void ThrowTlsError(const std::string& what) {
    auto code = ERR_get_error();
    const auto* reason = code ? ERR_reason_error_string(code) : nullptr;
    throw IoError("SSL: " + what + (reason ? std::string(": ") + reason : "") + ".");
}

Context MakeContext(const std::string& certificateFile) {
    Context context(SSL_CTX_new(TLS_client_method()), SSL_CTX_free);
    SSL_CTX_set_min_proto_version(context.get(), TLS1_2_VERSION);
    SSL_CTX_set_options(context.get(), SSL_OP_NO_RENEGOTIATION);
    // With this flag a client breaks off the handshake when the chain of certificates fails;
    // without a callback, OpenSSL's own verdict stands.
    SSL_CTX_set_verify(context.get(), SSL_VERIFY_PEER, nullptr);
    auto isLoaded = certificateFile.empty()
                        ? SSL_CTX_set_default_verify_paths(context.get())
                        : SSL_CTX_load_verify_locations(context.get(), certificateFile.c_str(), nullptr);
    if (isLoaded != 1) {
        ThrowTlsError("No certificates to trust");
    }
    return context;
}

// The system's certificates are read once.
SSL_CTX* SystemContext() {
    // If this throws, the variable stays uninitialized and the next call tries again.
    static const auto context = MakeContext("");
    return context.get();
}

}  // namespace

// Turns plain bytes into records and back, in memory.
class TlsStream::Session {
public:
    // SSL_new takes its own reference to the context, so the one made for a certificate file may
    // go at the end of the expression.
    Session(const std::string& hostName, const std::string& certificateFile)
        : _ssl(SSL_new(certificateFile.empty() ? SystemContext() : MakeContext(certificateFile).get()), SSL_free) {
        // The first buffer is for received records, the second for those to send; the SSL object
        // owns both. An empty one asks for a retry, which shows up as SSL_ERROR_WANT_READ and not
        // as an end.
        SSL_set_bio(_ssl.get(), BIO_new(BIO_s_mem()), BIO_new(BIO_s_mem()));
        SSL_set_connect_state(_ssl.get());
        auto* checks = SSL_get0_param(_ssl.get());
        X509_VERIFY_PARAM_set_hostflags(checks, X509_CHECK_FLAG_NO_PARTIAL_WILDCARDS);
        // A numeric address is no name: it isn't sent, and stands elsewhere in a certificate.
        if (X509_VERIFY_PARAM_set1_ip_asc(checks, hostName.c_str()) != 1 &&
            (X509_VERIFY_PARAM_set1_host(checks, hostName.c_str(), 0) != 1 ||
             SSL_set_tlsext_host_name(_ssl.get(), hostName.c_str()) != 1)) {
            ThrowTlsError("The host name can't be checked");
        }
    }

    // Returns false if it needs more bytes from the other side first.
    bool ShakeHands() {
        std::lock_guard lock(_mutex);
        ERR_clear_error();
        auto result = SSL_do_handshake(_ssl.get());
        // Only missing input is normal here: the outgoing buffer grows as needed, so there is no
        // waiting to write.
        if (result != 1 && SSL_get_error(_ssl.get(), result) != SSL_ERROR_WANT_READ) {
            auto verified = SSL_get_verify_result(_ssl.get());
            ThrowTlsError(verified != X509_V_OK ? std::string("The server's certificate is refused: ") +
                                                      X509_verify_cert_error_string(verified)
                                                : "No secure connection");
        }
        return result == 1;
    }

    // Returns nothing if it needs more bytes from the other side first, and an empty text after its goodbye.
    std::optional<std::string> Read() {
        // A TLS record carries at most 16 KB of plain bytes, so one call can take a whole record.
        char buffer[16 << 10];
        std::lock_guard lock(_mutex);
        ERR_clear_error();
        auto size = SSL_read(_ssl.get(), buffer, sizeof(buffer));
        if (size > 0) {
            return std::string(buffer, size);
        }
        switch (SSL_get_error(_ssl.get(), size)) {
            case SSL_ERROR_WANT_READ:
                return std::nullopt;
            case SSL_ERROR_ZERO_RETURN:
                return "";
            default:
                ThrowTlsError("The connection broke");
        }
    }

    void Write(const std::string& bytes) {
        std::lock_guard lock(_mutex);
        ERR_clear_error();
        std::size_t written = 0;
        // Partial writes aren't enabled, so success means that all bytes went in, and `written`
        // needs no check.
        if (SSL_write_ex(_ssl.get(), bytes.data(), bytes.size(), &written) != 1) {
            ThrowTlsError("The connection broke");
        }
    }

    void TakeIn(const std::string& records) {
        std::lock_guard lock(_mutex);
        BIO_write(SSL_get_rbio(_ssl.get()), records.data(), static_cast<int>(records.size()));
    }

    std::string TakeOut() {
        std::lock_guard lock(_mutex);
        auto* records = SSL_get_wbio(_ssl.get());
        std::string bytes(BIO_pending(records), '\0');
        BIO_read(records, bytes.data(), static_cast<int>(bytes.size()));
        return bytes;
    }

private:
    std::mutex _mutex;
    std::unique_ptr<SSL, decltype(&SSL_free)> _ssl;
};

Task<Ref<TlsStream>> TlsStream::Secure(Ref<IByteStream> stream, std::string hostName, CancellationToken token,
                                       std::string certificateFile) {
    // If this fails, the new object is destroyed, which closes the stream.
    auto secured = Make<TlsStream>(std::move(stream));
    // Comes after the wrapping, so that a call cancelled from the start closes the stream too.
    token.ThrowIfCancelled();
    secured->_session = std::make_shared<Session>(hostName, certificateFile);
    co_await secured->ShakeHands(std::move(token));
    co_return secured;
}

TlsStream::TlsStream(Ref<IByteStream> stream) : _stream(std::move(stream)) {}

TlsStream::~TlsStream() {
    TlsStream::Close();
}

// Each round lets the session go as far as it can, sends what that produced, and fetches more
// records if it isn't done. The first round only makes the client's greeting.
Task<> TlsStream::ShakeHands(CancellationToken token) {
    while (true) {
        auto isDone = false;
        // Kept for later, because a handler can't contain co_await. If sending the alert fails as
        // well, that error is thrown instead.
        std::exception_ptr error;
        try {
            isDone = _session->ShakeHands();
        } catch (...) {
            error = std::current_exception();
        }
        // After a failure, this sends the alert that tells the other side.
        co_await Send("", token);
        if (error) {
            std::rethrow_exception(error);
        }
        // Checked only after Send, as the last step leaves records that the server still needs.
        if (isDone) {
            co_return;
        }
        auto records = co_await _stream->ReadSome(token);
        if (records.empty()) {
            throw IoError("SSL: The server ended the connection.");
        }
        _session->TakeIn(records);
    }
}

// Sends in turn, because records must arrive in the order in which they are made.
Task<> TlsStream::Send(std::string bytes, CancellationToken token) {
    // Held until the coroutine ends. A cancellation while waiting here does no harm, because
    // nothing has been encrypted yet.
    auto turn = co_await _sending.Enter(token);
    // The handshake sends an empty text just to flush the records that are waiting.
    if (!bytes.empty()) {
        _session->Write(bytes);
    }
    auto outcome = co_await Settled(_stream->Write(_session->TakeOut(), std::move(token)));
    if (!outcome.IsCompleted()) {
        // If these records are missing, the other side can't read any later ones.
        Close();
        outcome.Rethrow();
    }
}

Task<std::string> TlsStream::ReadSome(CancellationToken token) {
    token.ThrowIfCancelled();
    while (true) {
        // Asks the session first, because one piece from the stream may have held several records.
        // The goodbye is an empty text, not a missing one, so it returns here as the normal end.
        if (auto piece = _session->Read()) {
            co_return std::move(*piece);
        }
        // Needs one reader at a time: two could hand in their records in the wrong order.
        auto records = co_await _stream->ReadSome(token);
        if (records.empty()) {
            throw IoError("The connection was cut.");
        }
        _session->TakeIn(records);
    }
}

Task<> TlsStream::Write(std::string bytes, CancellationToken token) {
    return Send(std::move(bytes), std::move(token));
}

void TlsStream::Close() {
    _stream->Close();
}

}  // namespace Base
