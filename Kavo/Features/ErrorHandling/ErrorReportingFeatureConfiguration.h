#pragma once

#include "Kavo/Core/ErrorReporting/IErrorReportingConfiguration.h"
#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"

namespace Kavo::Features::ErrorHandling {

// The server's rules for which errors are reported. Until there are any, all errors are reported, and none with logs.
class ErrorReportingFeatureConfiguration final : public FeatureConfiguration<ErrorReportingConfig>,
                                                 public IErrorReportingConfiguration {
public:
    std::string Key() const override { return "error_reporting"; }
    Ref<const ErrorReportingConfig> Current() const override { return _current.load(); }

    void Created() override {
        FeatureConfiguration::Created();
        _changed = Changed().Subscribe(this, &ErrorReportingFeatureConfiguration::Publish);
    }
    void Restore(const JsonValue& saved) override {
        FeatureConfiguration::Restore(saved);
        Publish();
    }

private:
    void Publish() {
        const auto entry = GetActiveEntry();
        _current = entry ? entry->Data : nullptr;
    }

    std::atomic<Ref<const ErrorReportingConfig>> _current;
    Subscription _changed;
};

}  // namespace Kavo::Features::ErrorHandling
