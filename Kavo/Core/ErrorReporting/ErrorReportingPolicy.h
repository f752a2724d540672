#pragma once

#include "Kavo/Core/ErrorReporting/IErrorReportingConfiguration.h"
#include "Kavo/Core/Settings/IUserSegmentSeed.h"

namespace Kavo::Core {

class IErrorReportingPolicy {
public:
    virtual ~IErrorReportingPolicy() = default;
    virtual bool ShouldReportToQuib(const ReportableError& report) const = 0;
};

// Samples the players by their segment seed: 30 percent are those with seeds from 0 to 29. Of several rules that fit,
// the smallest percentage decides; without one everybody reports.
class ErrorReportingPolicy : public IErrorReportingPolicy {
public:
    ErrorReportingPolicy(Ref<IErrorReportingConfiguration> configuration, Ref<IUserSegmentSeed> seed)
        : _configuration(std::move(configuration)), _seed(std::move(seed)) {}
    bool ShouldReportToQuib(const ReportableError& report) const override;

private:
    Ref<IErrorReportingConfiguration> _configuration;
    Ref<IUserSegmentSeed> _seed;
};

}  // namespace Kavo::Core
