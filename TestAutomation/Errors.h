#pragma once

#include "Base/Errors.h"

namespace TestAutomation {

using namespace Base;

// What a client can tell apart by its code.
class TestAutomationException : public Exception {
public:
    TestAutomationException(int code, std::string message) : Exception(std::move(message)), _code(code) {}
    const char* TypeName() const noexcept override { return "TestAutomationException"; }
    int ErrorCode() const noexcept { return _code; }

private:
    int _code;
};

namespace ErrorCodes {

inline constexpr int Other = -1;
inline constexpr int NoGame = 521;
inline constexpr int NotFound = 522;
inline constexpr int OutOfScreen = 523;
inline constexpr int Overlapped = 524;
inline constexpr int NoRaycastTarget = 525;

}  // namespace ErrorCodes

}  // namespace TestAutomation
