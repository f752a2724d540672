/*
 * Builds the errors, joins several into one and turns a chain of causes into text. Errors travel
 * as std::exception_ptr, so their type is learned through As(), which rethrows and catches.
 * Describe() walks the chain and serves both the message of an AggregateError and the output of
 * ReportUnhandled() when no handler has taken the error. That handler is one atomic pointer for
 * the whole process.
 */
#include "Base/Errors.h"

#include "Base/Object.h"

#include <atomic>
#include <cstdio>

namespace Base {

Exception::Exception(std::string message, std::exception_ptr cause)
    : _message(std::move(message)), _cause(std::move(cause)) {}

// The base is built before _parameter, so the message still reads the name before it is moved
// from. ("name", "Bad.") gives "Bad. (Parameter 'name')".
ArgumentError::ArgumentError(std::string parameter, const std::string& message)
    : Exception(message + " (Parameter '" + parameter + "')"), _parameter(std::move(parameter)) {}

// The base takes the texts and the first error as its cause before _errors takes the vector over.
// Two IoErrors "a" and "b" give "Several errors occurred: (IOException : a) (IOException : b)".
AggregateError::AggregateError(std::vector<std::exception_ptr> errors)
    : Exception(
          "Several errors occurred: " +
              [&] {
                  std::string texts;
                  for (const auto& error : errors) {
                      texts += (texts.empty() ? "(" : " (") + Describe(error) + ")";
                  }
                  return texts;
              }(),
          errors.empty() ? nullptr : errors.front()),
      _errors(std::move(errors)) {}

void ThrowAll(std::vector<std::exception_ptr> errors) {
    // Keeps its type, so a catch for that type, or for a cancellation, still works in the caller.
    if (errors.size() == 1) {
        std::rethrow_exception(errors.front());
    }
    if (!errors.empty()) {
        throw AggregateError(std::move(errors));
    }
}

bool IsCancellation(const std::exception_ptr& error) {
    return As<OperationCanceled>(error) != nullptr;
}

// Stops at the first error without a cause or that is no Exception. Of an AggregateError it
// follows the first error only.
std::exception_ptr RootCause(std::exception_ptr error) {
    while (const auto* known = As<Exception>(error)) {
        if (!known->Cause()) {
            break;
        }
        // `known` lives inside `error`, so the cause is copied out before the assignment can
        // release its owner.
        auto cause = known->Cause();
        error = std::move(cause);
    }
    return error;
}

std::string Describe(const std::exception_ptr& error) {
    std::string text;
    auto current = error;
    while (current) {
        if (!text.empty()) {
            text += " ---> ";
        }
        if (const auto* known = As<Exception>(current)) {
            text += std::string(known->TypeName()) + " : " + known->Message();
            // The message of an AggregateError already contains those of its causes.
            auto cause = dynamic_cast<const AggregateError*>(known) ? nullptr : known->Cause();
            current = std::move(cause);
        } else if (const auto* standard = As<std::exception>(current)) {
            text += TypeNameOf(*standard) + " : " + standard->what();
            break;
        } else {
            text += "unknown error";
            break;
        }
    }
    return text;
}

static std::atomic<UnhandledErrorHandler> unhandledErrorHandler = nullptr;

void ReportUnhandled(const std::exception_ptr& error) noexcept {
    try {
        if (auto handler = unhandledErrorHandler.load()) {
            handler(error);
            return;
        }
    } catch (...) {
        // The handler itself failed; the error still has to be seen.
    }
    std::fprintf(stderr, "Unhandled error: %s\n", Describe(error).c_str());
}

// Swaps in one step, so two threads setting a handler can't both get the same previous one. Null
// brings back standard error.
UnhandledErrorHandler SetUnhandledErrorHandler(UnhandledErrorHandler handler) {
    return unhandledErrorHandler.exchange(handler);
}

}  // namespace Base
