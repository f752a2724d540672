#pragma once

#include "Kavo/Core/ErrorHandling/Errors.h"
#include "Kavo/Core/ErrorHandling/IErrorHandler.h"

namespace Kavo::Core {

// Where every error is reported:
//
//     ErrorHandler::Report(Errors::Saga::RootControllerError, "The saga could not start.", std::current_exception());
//
// Any thread may report. What the handler throws is logged, not thrown: reports are made where things go wrong already.
// A report inside a report only reaches the log, or a handler that uses what has just failed would never come back.
class ErrorHandler {
public:
    static void Report(Error error, std::string message, std::exception_ptr exception = nullptr) noexcept;

    // The app has a handler only while its scope lives. Without one, reports go to the log.
    static void SetHandler(Ref<IErrorHandler> handler);
    static Ref<IErrorHandler> Handler();
};

}  // namespace Kavo::Core
