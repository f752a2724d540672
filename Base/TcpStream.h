#pragma once

#include <vector>

#include "Base/ByteStream.h"

namespace Base {

// The numeric addresses of a host, in the order in which to try them.
Task<std::vector<std::string>> Resolve(std::string host, CancellationToken token = {});

// A TCP connection. Small writes are sent at once.
class TcpStream : public Object, public IByteStream {
    class Socket;

public:
    // Connects to a numeric address.
    static Task<Ref<TcpStream>> Connect(std::string address, std::uint16_t port, CancellationToken token = {});

    explicit TcpStream(Ref<Socket> socket);
    ~TcpStream() override;

    Task<std::string> ReadSome(CancellationToken token = {}) override;
    Task<> Write(std::string bytes, CancellationToken token = {}) override;
    void Close() override;
    void Dispose() override { Close(); }

private:
    class Loop;
    const Ref<Socket> _socket;
};

}  // namespace Base
