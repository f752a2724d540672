#pragma once

#include "Kavo/Core/Analytics/AnalyticsEvent.h"
#include "Kavo/Core/Analytics/IAnalyticsContext.h"
#include "Kavo/Core/Login/ILoginStateProvider.h"
#include "Libraries/EventStream/ITypedHalcyEventStream.h"

namespace Kavo::Core {

// Hands events to the stream, with the session of that moment. Until the first login they wait here, as nobody knows
// yet whose they are. If nobody logs in, Dispose() sends them without a user. Main thread only.
class AnalyticsEventDispatcher final : public Object, public IInitializable {
public:
    static constexpr std::size_t MaxBufferedEvents = 256;

    AnalyticsEventDispatcher(Ref<EventStream::ITypedHalcyEventStream> stream, Ref<IAnalyticsContext> context,
                             Ref<ILoginStateProvider> login, Ref<IClock> clock)
        : _stream(std::move(stream)),
          _context(std::move(context)),
          _login(std::move(login)),
          _clock(std::move(clock)) {}

    void Initialize() override;
    void Dispose() override;

    // Failures are logged.
    void Dispatch(Ref<AnalyticsEvent> event);
    // Ends when the event is stored, or at once if it has to wait for the login.
    Task<> DispatchAsync(Ref<AnalyticsEvent> event);
    // Uploads what is stored.
    Task<> FlushAsync();

private:
    void Release();
    void Keep(Ref<AnalyticsEvent> event);
    void OnSendFailed(std::exception_ptr error);

    const Ref<EventStream::ITypedHalcyEventStream> _stream;
    const Ref<IAnalyticsContext> _context;
    const Ref<ILoginStateProvider> _login;
    const Ref<IClock> _clock;
    Subscription _loggedIn;
    std::deque<Ref<AnalyticsEvent>> _waiting;
    bool _isReleased = false;
};

}  // namespace Kavo::Core
