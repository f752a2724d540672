/*
 * Gives failures of the automation a number and a name that clients can rely on. An ErrorKind
 * travels inside the exception, and its number ends up as the "code" of the error answer.
 */
#pragma once

#include "Base/Errors.h"

namespace TestAutomation {

using namespace Base;

// Clients can tell errors apart by this code, or by the name that begins the message.
struct ErrorKind {
    int Code;
    // Only the pointer is kept, so the text has to outlive every exception that carries it, as the
    // literals below do.
    const char* Name;
};

class TestAutomationException : public Exception {
public:
    TestAutomationException(ErrorKind kind, std::string message) : Exception(std::move(message)), _kind(kind) {}
    const char* TypeName() const noexcept override { return _kind.Name; }
    int ErrorCode() const noexcept { return _kind.Code; }

private:
    ErrorKind _kind;
};

namespace ErrorKinds {

inline constexpr ErrorKind NoGame{521, "EventSystemIsNullException"};
inline constexpr ErrorKind NotFound{522, "SceneObjectNotFoundException"};
// Shares 522 with NotFound, so only the name tells the two apart.
inline constexpr ErrorKind NotFoundByXPath{522, "SceneObjectNotFoundByXPathException"};
inline constexpr ErrorKind OutOfScreen{523, "OutOfScreenException"};
inline constexpr ErrorKind Overlapped{524, "TargetSceneObjectOverlappedException"};
inline constexpr ErrorKind NoRaycastTarget{525, "TargetSceneObjectNotRaycastTargetException"};

}  // namespace ErrorKinds

}  // namespace TestAutomation
