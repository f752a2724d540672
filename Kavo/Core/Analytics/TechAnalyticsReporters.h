/*
 * Offers callers three narrow interfaces and, for each, a final class that implements it with the
 * same two dependencies: a sender for technical events and a provider of the room number. A call
 * becomes an event at once and the reporters keep nothing between calls, so none of them has to be
 * called before another. The sender is for the main thread only, and so are these reporters.
 */
#pragma once

#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Core/FeatureManager/IFeatureRoomProgressProvider.h"
#include "Kavo/Core/Login/ILoginStateProvider.h"

// Each of these tells analytics how one thing went that the game does behind the scenes, and in which room the player
// was.
namespace Kavo::Core {

class IFeatureStateTechAnalyticsReporter {
public:
    virtual ~IFeatureStateTechAnalyticsReporter() = default;
    // `result` is one of AnalyticsResultConsts.
    virtual void ReportLoadRequest(std::string result, std::int64_t durationMs) = 0;
    // Is sent with the result Success; a failure goes to one of the two methods below.
    virtual void ReportUpdate(std::string featureKey) = 0;
    // Takes texts, not the exception: a caller that holds one can get `errorType` from
    // ErrorTypeOf.
    virtual void ReportLoadFailed(std::string featureKey, std::string errorType, std::string errorMessage) = 0;
    virtual void ReportApplyFailed(std::string featureKey, std::string errorType, std::string errorMessage) = 0;
};

class ILoginTechAnalyticsReporter {
public:
    virtual ~ILoginTechAnalyticsReporter() = default;
    // The result follows from `status`, but the caller has to measure the time, in milliseconds.
    virtual void Report(const LoginStatus& status, std::int64_t durationMs) = 0;
};

class IModuleLoadTechAnalyticsReporter {
public:
    virtual ~IModuleLoadTechAnalyticsReporter() = default;
    // Sends nothing for a cancellation.
    virtual void ReportFailed(std::string moduleId, const std::exception_ptr& exception) = 0;
};

// The name of the error's class, as analytics know it.
std::string ErrorTypeOf(const std::exception_ptr& error);

class FeatureStateTechAnalyticsReporter final : public Object, public IFeatureStateTechAnalyticsReporter {
public:
    FeatureStateTechAnalyticsReporter(Ref<ITechAnalyticsSender> sender, Ref<IFeatureRoomProgressProvider> room)
        : _sender(std::move(sender)), _room(std::move(room)) {}

    void ReportLoadRequest(std::string result, std::int64_t durationMs) override;
    void ReportUpdate(std::string featureKey) override;
    void ReportLoadFailed(std::string featureKey, std::string errorType, std::string errorMessage) override;
    void ReportApplyFailed(std::string featureKey, std::string errorType, std::string errorMessage) override;

private:
    // `operation` is what tells a failed load from a failed apply, since both become the same
    // event.
    void ReportFailed(const char* operation, std::string featureKey, std::string errorType, std::string errorMessage);

    // An IAnalyticsSender doesn't convert to this type, so the sender for player events can't be
    // passed by mistake.
    Ref<ITechAnalyticsSender> _sender;
    // Asked anew at each report: work that began in room 3 is sent with room 4 if the provider
    // says 4 by then.
    Ref<IFeatureRoomProgressProvider> _room;
};

class LoginTechAnalyticsReporter final : public Object, public ILoginTechAnalyticsReporter {
public:
    LoginTechAnalyticsReporter(Ref<ITechAnalyticsSender> sender, Ref<IFeatureRoomProgressProvider> room)
        : _sender(std::move(sender)), _room(std::move(room)) {}
    void Report(const LoginStatus& status, std::int64_t durationMs) override;

private:
    Ref<ITechAnalyticsSender> _sender;
    Ref<IFeatureRoomProgressProvider> _room;
};

class ModuleLoadTechAnalyticsReporter final : public Object, public IModuleLoadTechAnalyticsReporter {
public:
    ModuleLoadTechAnalyticsReporter(Ref<ITechAnalyticsSender> sender, Ref<IFeatureRoomProgressProvider> room)
        : _sender(std::move(sender)), _room(std::move(room)) {}
    void ReportFailed(std::string moduleId, const std::exception_ptr& exception) override;

private:
    Ref<ITechAnalyticsSender> _sender;
    Ref<IFeatureRoomProgressProvider> _room;
};

}  // namespace Kavo::Core
