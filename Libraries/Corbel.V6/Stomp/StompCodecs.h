#pragma once

#include "Libraries/Corbel.V6/Alerting/IAlertEventHandler.h"
#include "Libraries/Corbel.V6/CorbelMessage.h"
#include "Libraries/Corbel.V6/Stomp/StompFrame.h"
#include "Libraries/Corbel.V6/Streams/Codecs/IStreamCodecHandler.h"

namespace Corbel::V6 {

// Reads and writes a transport's messages as frames. A malformed message fails the read.
class StompByteCodec : public Object, public IStreamCodecHandler<StompFrame, std::string> {
public:
    std::string Encode(const StompFrame& frame) override { return frame.Write(); }
    StompFrame Decode(const std::string& bytes) override { return StompFrame::Read(bytes); }
    void HandleDecodeFailure(const std::string&, const std::exception_ptr& exception) override {
        std::rethrow_exception(exception);
    }
};

// Turns frames into the messages that a client reads, and the messages that it writes into frames.
class StompMessageCodec : public Object, public IStreamCodecHandler<CorbelMessage, StompFrame> {
public:
    StompMessageCodec(Ref<IAlertEventHandler> alertHandler, std::string destination)
        : _alertHandler(std::move(alertHandler)), _destination(std::move(destination)) {}

    // Requests a receipt under the message's id. If a header of the message has the same name as one of the frame, the
    // frame's value stays and the alert handler is told.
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
