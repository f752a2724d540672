#pragma once

#include "Base/Clock.h"
#include "Libraries/Corbel.V6/Events/ICorbelObserver.h"
#include "Libraries/Corbel.V6/Settings/TransportSettings.h"

namespace Corbel::V6 {

using namespace Base;

// Tells the server which messages have arrived, in the way that the client's settings say. For one connection.
class ClientAcks : public Object {
public:
    using Sender = std::function<Task<>(std::string ackId, CancellationToken token)>;
    // Called when a batch could not be sent, because no caller of Ack() waits for that.
    using FailureHandler = std::function<void(const std::exception_ptr& exception)>;

    ClientAcks(ClientAckMode mode, Ref<IDelays> delays, Ref<IMultipleClientAckObserver> observer, Sender sender,
               FailureHandler onFailure)
        : _mode(mode),
          _delays(std::move(delays)),
          _observer(std::move(observer)),
          _sender(std::move(sender)),
          _onFailure(std::move(onFailure)) {}

    // Ends when the acknowledgement is sent, if each is sent on its own; otherwise at once.
    Task<> Ack(std::string ackId);
    // Acknowledgements that haven't been sent yet are dropped, so the server repeats their messages.
    void Stop();

private:
    Task<> SendLatest();

    const ClientAckMode _mode;
    const Ref<IDelays> _delays;
    const Ref<IMultipleClientAckObserver> _observer;
    const Sender _sender;
    const FailureHandler _onFailure;
    CancellationSource _stopping;
    CancellationSource _window;  // ends the wait for more ids to send together
    std::string _latest;         // also acknowledges the ids before it
    int _count = 0;              // the number of ids to send together
};

}  // namespace Corbel::V6
