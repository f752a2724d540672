/*
 * Supplies the values that describe the running app and its player to analytics. Build info and
 * funnel id are fixed at construction, while the session is asked of the user data provider on
 * each call. Created() has to run before Environment() is read, which is empty until then.
 */
#pragma once

#include "Base/Guid.h"
#include "Kavo/Core/Analytics/IAnalyticsContext.h"
#include "Kavo/Core/Login/IUserDataProvider.h"
#include "Kavo/Core/Settings/IUserSegmentSeed.h"
#include "Kavo/Core/Utility/BuildInfo.h"

namespace Kavo::Core {

// Each start of the app makes a new one, with a new funnel id.
class AnalyticsContext final : public Object, public IAnalyticsContext {
public:
    AnalyticsContext(Ref<IUserDataProvider> user, Ref<IUserSegmentSeed> seed)
        : _user(std::move(user)), _seed(std::move(seed)) {}

    void Created() override;

    // Main thread only: it changes with the login.
    std::string SessionId() const override { return _user->SessionId(); }
    std::string FunnelId() const override { return _funnelId; }
    // Without build info the number is 0, while Branch() and VcsRevision() return nothing.
    std::int32_t BuildNumber() const override { return _build ? _build->BuildNumber : 0; }
    bool IsDevBuild() const override { return false; }
    // Asks only for the known value, so that sending an event never has to draw a seed; Created()
    // has done that.
    std::int32_t PlayerSeed() const override { return _seed->KnownValue(); }
    std::optional<std::string> Branch() const override { return _build ? std::optional(_build->Branch) : std::nullopt; }
    std::optional<std::string> VcsRevision() const override {
        return _build ? std::optional(_build->VcsRevision) : std::nullopt;
    }
    std::string Platform() const override { return _build ? _build->Platform : BuildInfo::CurrentPlatform; }
    std::string Environment() const override { return _environment; }

private:
    const Ref<IUserDataProvider> _user;
    const Ref<IUserSegmentSeed> _seed;
    const std::optional<BuildInfo> _build = BuildInfo::Load();
    const std::string _funnelId = Guid::New().Text();
    std::string _environment;
};

}  // namespace Kavo::Core
