#pragma once

#include "Base/ByteStream.h"

namespace Base {

// TLS 1.2 or newer over another stream, which it closes with itself. A connection that ends without the other side's
// goodbye is an error, as somebody may have cut it.
class TlsStream : public Object, public IByteStream {
    class Session;

public:
    // Shakes hands as a client, and checks the chain of certificates and the host's name or numeric address. Trusts the
    // system's certificates, or those of the file given. On failure the stream is closed.
    static Task<Ref<TlsStream>> Secure(Ref<IByteStream> stream, std::string hostName, CancellationToken token = {},
                                       std::string certificateFile = "");

    explicit TlsStream(Ref<IByteStream> stream);
    ~TlsStream() override;

    Task<std::string> ReadSome(CancellationToken token = {}) override;
    Task<> Write(std::string bytes, CancellationToken token = {}) override;
    void Close() override;
    void Dispose() override { Close(); }

private:
    Task<> ShakeHands(CancellationToken token);
    Task<> Send(std::string bytes, CancellationToken token);

    const Ref<IByteStream> _stream;
    Ref<Session> _session;
    AsyncLock _sending;
};

}  // namespace Base
