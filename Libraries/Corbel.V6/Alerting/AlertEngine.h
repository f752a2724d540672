#pragma once

#include "Base/TaskRunner.h"
#include "Libraries/Corbel.V6/Alerting/Alert.h"
#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"
#include "Libraries/Corbel.V6/Utils/IDisposableAsync.h"
#include "Libraries/Corbel.V6/Utils/SuspendableClock.h"

namespace Corbel::V6 {

class IAlertEngine : public IDisposableAsync, public IAlertEventHandler {
public:
    virtual void RegisterProducer(Ref<IAlertProducer> producer) = 0;
    // While it is paused, its time stands still.
    virtual void Pause() = 0;
    virtual void Resume() = 0;
};

// Offers each event to all producers, and their alerts to the observer. On the client's task runner it adds an
// "EngineTick" every now and then, by which they notice what did not happen. An error in a producer or the observer
// ends its work for good, with one last alert.
class AlertEngine : public Object, public IAlertEngine {
public:
    AlertEngine(const Ref<ICorbelLoggerFactory>& loggerFactory, Ref<AlertBuilder> alertBuilder,
                Ref<IAlertObserver> observer, const Ref<IClock>& clock, Ref<IDelays> delays, Ref<TaskRunner> taskRunner,
                TimeSpan tickDelay = Seconds(10));
    void Created() override;

    void HandleEvent(const std::string& type, std::any data = {}, std::exception_ptr exception = nullptr) override;
    void RegisterProducer(Ref<IAlertProducer> producer) override;
    void Pause() override { _clock.Pause(); }
    void Resume() override { _clock.Resume(); }
    Task<> DisposeAsync() override;

private:
    void Tick();
    std::vector<Alert> OfferToProducers(AlertEngineEvent event);
    void Break(const std::exception_ptr& exception);

    const Ref<const CorbelLogger> _log;
    const Ref<AlertBuilder> _alertBuilder;
    const Ref<IAlertObserver> _observer;
    const Ref<IDelays> _delays;
    const Ref<TaskRunner> _taskRunner;
    const TimeSpan _tickDelay;
    SuspendableClock _clock;
    Subscription _ticking;
    std::atomic<bool> _hasEnded = false;  // broken or disposed

    std::mutex _mutex;
    std::vector<Ref<IAlertProducer>> _producers;
    TimeSpan _lastTime = TimeSpan::zero();   // the clock's at the last event
    TimeSpan _eventTime = TimeSpan::zero();  // the last event's
};

}  // namespace Corbel::V6
