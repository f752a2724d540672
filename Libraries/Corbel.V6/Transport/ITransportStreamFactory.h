#pragma once

#include "Base/Json.h"
#include "Base/Uri.h"
#include "Libraries/Corbel.V6/Streams/IStream.h"

namespace Corbel::V6 {

// A transport that the server offers, with its parameters for clients.
struct OfferedTransport {
    std::string type;
    OrderedMap<std::string, JsonValue> parameters;
};
BOOST_DESCRIBE_STRUCT(OfferedTransport, (), (type, parameters))

struct TransportStreamRequest {
    Base::Uri Uri;             // contains the id of the session
    std::string ConnectionId;  // for logs
    OfferedTransport Offer;
    // Called whenever data arrives, even before a message is complete. Long polling doesn't call it.
    std::function<void()> OnDataReceived;
};

// Makes the innermost part of each connection, whose items are whole messages. Start() opens the connection.
class ITransportStreamFactory {
public:
    virtual ~ITransportStreamFactory() = default;
    virtual Ref<IStream<std::string>> CreateTransportStream(TransportStreamRequest request) = 0;
};

}  // namespace Corbel::V6
