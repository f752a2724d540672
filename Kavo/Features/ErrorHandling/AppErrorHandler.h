#pragma once

#include "Kavo/Core/ErrorReporting/EventStreamErrorReporter.h"

namespace Kavo::Features::ErrorHandling {

// What the game does with reported errors while its app scope lives: it logs them, and sends them to the developers.
class AppErrorHandler final : public Object, public IErrorHandler {
public:
    explicit AppErrorHandler(Ref<IErrorReporter> reporter) : _reporter(std::move(reporter)) {}

    void Handle(const ReportableError& report) override;
    // Afterwards, reported errors are only logged.
    void Dispose() override;

private:
    const Ref<IErrorReporter> _reporter;
};

}  // namespace Kavo::Features::ErrorHandling
