#pragma once

#include <thread>

#include "Base/Testing/TestFolder.h"

namespace Base {

// A TLS server for one connection after the other, on a free port of this machine. It sends back what it gets, and
// says goodbye after "end".
class TlsEcho {
public:
    // The certificate is for these names, as in "DNS:localhost,IP:127.0.0.1".
    explicit TlsEcho(const std::string& names);
    ~TlsEcho();

    std::uint16_t Port() const { return _port; }
    // The client has to trust this certificate.
    std::string CertificateFile() const { return _folder.Path / "certificate.pem"; }

private:
    void Serve(int connection) const;

    TestFolder _folder;
    int _listener;
    std::uint16_t _port = 0;
    std::thread _thread;
};

}  // namespace Base
