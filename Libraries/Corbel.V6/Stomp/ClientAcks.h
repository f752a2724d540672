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
    // Of a batch that could not be sent. Nobody waits for those.
    using FailureHandler = std::function<void(const std::exception_ptr& exception)>;

    ClientAcks(ClientAckMode mode, Ref<IDelays> delays, Ref<IMultipleClientAckObserver> observer, Sender sender,
               FailureHandler onFailure)
        : _mode(mode),
          _delays(std::move(delays)),
          _observer(std::move(observer)),
          _sender(std::move(sender)),
          _onFailure(std::move(onFailure)) {}

    // Ends when this one is sent, or at once if it goes with others.
    Task<> Ack(std::string ackId);
    // What has not been sent stays unsent; the server then repeats those messages.
    void Stop();

private:
    Task<> SendLatest();

    const ClientAckMode _mode;
    const Ref<IDelays> _delays;
    const Ref<IMultipleClientAckObserver> _observer;
    const Sender _sender;
    const FailureHandler _onFailure;
    CancellationSource _stopping;
    CancellationSource _window;  // in which ids gather
    std::string _latest;         // it stands for those before it
    int _count = 0;              // of those that it stands for
};

}  // namespace Corbel::V6
