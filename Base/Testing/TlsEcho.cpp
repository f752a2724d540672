/*
 * Makes a self-signed certificate with the openssl program, then serves echo connections on a
 * thread of its own. The constructor returns once the socket listens and the port is known, so a
 * client can connect at once. The destructor shuts the listener down, which ends the accept loop,
 * and then joins the thread.
 */
#include "Base/Testing/TlsEcho.h"

#include <arpa/inet.h>
#include <openssl/ssl.h>
#include <sys/socket.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>

#include "Base/Errors.h"

namespace Base {

TlsEcho::TlsEcho(const std::string& names) : _listener(::socket(AF_INET, SOCK_STREAM, 0)) {
    auto command = "cd " + _folder.Path.string() +
                   " && openssl req -x509 -newkey ec -pkeyopt ec_paramgen_curve:P-256 -nodes -subj /CN=test"
                   " -addext subjectAltName=" +
                   names + " -keyout key.pem -out certificate.pem 2> /dev/null";
    if (std::system(command.c_str()) != 0) {
        throw IoError("No certificate could be made.");
    }
    // The port stays 0, so the system picks a free one, and getsockname() reads it back in network
    // byte order.
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof(address);
    ::bind(_listener, reinterpret_cast<sockaddr*>(&address), size);
    ::listen(_listener, 8);
    ::getsockname(_listener, reinterpret_cast<sockaddr*>(&address), &size);
    _port = ntohs(address.sin_port);
    _thread = std::thread([this] {
        // A client that leaves early ends its connection, not the process.
        sigset_t broken;
        // The mask counts for this thread only. With the signal blocked, a write to a closed
        // connection returns an error instead.
        sigemptyset(&broken);
        sigaddset(&broken, SIGPIPE);
        pthread_sigmask(SIG_BLOCK, &broken, nullptr);
        for (int connection; (connection = ::accept(_listener, nullptr, nullptr)) >= 0;) {
            Serve(connection);
            ::close(connection);
        }
    });
}

TlsEcho::~TlsEcho() {
    ::shutdown(_listener, SHUT_RDWR);
    // Closing comes after the join, so that the thread never accepts on a descriptor that has been
    // given to something else. The join also waits for the client being served to leave.
    _thread.join();
    ::close(_listener);
}

void TlsEcho::Serve(int connection) const {
    std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> context(SSL_CTX_new(TLS_server_method()), SSL_CTX_free);
    SSL_CTX_use_certificate_file(context.get(), CertificateFile().c_str(), SSL_FILETYPE_PEM);
    SSL_CTX_use_PrivateKey_file(context.get(), (_folder.Path / "key.pem").c_str(), SSL_FILETYPE_PEM);
    std::unique_ptr<SSL, decltype(&SSL_free)> ssl(SSL_new(context.get()), SSL_free);
    SSL_set_fd(ssl.get(), connection);
    // After a failed handshake the caller closes the connection and accepts the next one.
    if (SSL_accept(ssl.get()) != 1) {
        return;
    }
    char buffer[4096];
    for (int size; (size = SSL_read(ssl.get(), buffer, sizeof(buffer))) > 0;) {
        SSL_write(ssl.get(), buffer, size);
        // Looks at one read at a time, so "end" has to arrive in one piece. The shutdown only
        // announces the end; reading goes on until the client closes too.
        if (std::string_view(buffer, size).ends_with("end")) {
            SSL_shutdown(ssl.get());
        }
    }
}

}  // namespace Base
