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
    // While the engine is paused, its time stands still.
    virtual void Pause() = 0;
    virtual void Resume() = 0;
};

// Passes each event to all producers, and their alerts to the observer. Regularly adds an "EngineTick" event on the
// client's task runner, so that producers notice when something did not happen. If a producer or the observer throws,
// the engine raises one last alert and does nothing more.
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
    TimeSpan _lastTime = TimeSpan::zero();   // the clock's time at the last event
    TimeSpan _eventTime = TimeSpan::zero();  // the engine's time at the last event
};

}  // namespace Corbel::V6
