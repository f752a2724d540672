#pragma once

#include "Libraries/Corbel.V6/Alerting/IAlertEventHandler.h"
#include "Libraries/Corbel.V6/CorbelMessage.h"
#include "Libraries/Corbel.V6/Stomp/StompFrame.h"
#include "Libraries/Corbel.V6/Streams/Codecs/IStreamCodecHandler.h"

namespace Corbel::V6 {

// A transport's messages as frames. A malformed one fails the read.
class StompByteCodec : public Object, public IStreamCodecHandler<StompFrame, std::string> {
public:
    std::string Encode(const StompFrame& frame) override { return frame.Write(); }
    StompFrame Decode(const std::string& bytes) override { return StompFrame::Read(bytes); }
    void HandleDecodeFailure(const std::string&, const std::exception_ptr& exception) override {
        std::rethrow_exception(exception);
    }
};

// Frames as the messages that a client reads and writes.
class StompMessageCodec : public Object, public IStreamCodecHandler<CorbelMessage, StompFrame> {
public:
    StompMessageCodec(Ref<IAlertEventHandler> alertHandler, std::string destination)
        : _alertHandler(std::move(alertHandler)), _destination(std::move(destination)) {}

    // Asks for a receipt by the message's id. Its own headers change none of the frame's; an alert tells who tried.
    StompFrame Encode(const CorbelMessage& message) override;
    CorbelMessage Decode(const StompFrame& frame) override { return CorbelMessage(frame.Body, frame.Headers); }
    void HandleDecodeFailure(const StompFrame&, const std::exception_ptr& exception) override {
        std::rethrow_exception(exception);
    }

private:
    const Ref<IAlertEventHandler> _alertHandler;
    const std::string _destination;
};

}  // namespace Corbel::V6
