#pragma once

#include "Base/Json.h"
#include "Base/Uri.h"
#include "Libraries/Corbel.V6/Streams/IStream.h"

namespace Corbel::V6 {

// A transport that the server offers, with what it wants of its clients.
struct OfferedTransport {
    std::string type;
    OrderedMap<std::string, JsonValue> parameters;
};
BOOST_DESCRIBE_STRUCT(OfferedTransport, (), (type, parameters))

struct TransportStreamRequest {
    Base::Uri Uri;             // leads to the session
    std::string ConnectionId;  // for logs
    OfferedTransport Offer;
    // Called for all that arrives, before a message is complete. Polls don't.
    std::function<void()> OnDataReceived;
};

// Makes the innermost part of each connection, whose items are whole messages. Start() opens the connection.
class ITransportStreamFactory {
public:
    virtual ~ITransportStreamFactory() = default;
    virtual Ref<IStream<std::string>> CreateTransportStream(TransportStreamRequest request) = 0;
};

}  // namespace Corbel::V6
