/*
 * Holds the account deletion service together with its configuration and its analytics event. The
 * address comes from the feature configuration under its key, and OpenAsync reads it anew on each
 * call, so a change of the active entry counts from the next call on.
 */
#pragma once

#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Features/Settings/IDeleteAccountService.h"

namespace Kavo::Features::Settings {

struct DeleteAccountConfig {
    std::string Url;

    // Json lets the address be missing; it then stays empty, and IsValid turns the configuration
    // down.
    static constexpr auto JsonRules = Json::Wire(Json::Member(&DeleteAccountConfig::Url, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(DeleteAccountConfig, (), (Url))

class DeleteAccountFeatureConfiguration final : public FeatureConfiguration<DeleteAccountConfig> {
public:
    std::string Key() const override { return "delete_account"; }

private:
    bool IsValid(const DeleteAccountConfig& config) const override { return !config.Url.empty(); }
};

struct DeleteAccountEventData {
    static constexpr auto EventName = "DELETE_ACCOUNT";
    // The service sends the event with this default, which marks the start of a deletion, not its
    // end.
    std::string Action = "initiated";
};
BOOST_DESCRIBE_STRUCT(DeleteAccountEventData, (), (Action))

class DeleteAccountService final : public Object, public IDeleteAccountService {
public:
    DeleteAccountService(Ref<DeleteAccountFeatureConfiguration> configuration, Ref<IAnalyticsSender> analytics)
        : _configuration(std::move(configuration)), _analytics(std::move(analytics)) {}
    Task<> OpenAsync(CancellationToken token) override;

private:
    const Ref<DeleteAccountFeatureConfiguration> _configuration;
    const Ref<IAnalyticsSender> _analytics;
};

}  // namespace Kavo::Features::Settings
