#pragma once

#include <exception>
#include <string>

#include "Libraries/Corbel.V6/Settings/TransportSettings.h"

namespace Corbel::V6 {

// Hears how a client connects. Called on the client's task runner.
class ICorbelObserver {
public:
    virtual ~ICorbelObserver() = default;

    virtual void OnConnectCorbelCompleted() = 0;
    virtual void OnConnectCorbelFailed(const std::exception_ptr& exception) = 0;
    // A running connection has broken. OnConnectionRecovered() follows when it runs again.
    virtual void OnConnectionInterrupted(const std::exception_ptr& exception) = 0;
    virtual void OnConnectionRecovered() = 0;

    virtual void OnConnectPreferredTransport(TransportType type) = 0;
    virtual void OnConnectPreferredTransportFailed(TransportType type, const std::exception_ptr& exception) = 0;
    virtual void OnConnectFallbackTransport(TransportType type) = 0;
    virtual void OnConnectFallbackTransportFailed(TransportType type, const std::exception_ptr& exception) = 0;
    // Gets the error that made the preferred transport fail.
    virtual void OnFallbackTransportConnected(TransportType type,
                                              const std::exception_ptr& preferredTransportError) = 0;
};

// Is told about acknowledgements that are sent in batches: about each id when it is requested, and about the last id of
// a batch when the batch has been sent.
class IMultipleClientAckObserver {
public:
    virtual ~IMultipleClientAckObserver() = default;
    virtual void OnAckRequested(const std::string& ackId) = 0;
    virtual void OnAckCompleted(const std::string& ackId) = 0;
    virtual void OnStop() = 0;
};

class NullMultipleClientAckObserver : public IMultipleClientAckObserver {
public:
    void OnAckRequested(const std::string&) override {}
    void OnAckCompleted(const std::string&) override {}
    void OnStop() override {}
};

}  // namespace Corbel::V6
