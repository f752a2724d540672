#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Base/HttpServer.h"
#include "Base/Json.h"

namespace TestAutomation {

using namespace Base;

// Answers one request. If a handler throws, the server answers with the error.
using RouteHandler = std::function<Task<HttpAnswer>(Ref<HttpCall> call)>;

// Method and path are compared without regard to case.
struct Route {
    std::string Method;
    std::string Path;
    RouteHandler Handler;
};
using Routes = std::vector<Route>;

HttpAnswer TextAnswer(std::string text, int status = 200);
HttpAnswer JsonAnswer(const JsonValue& value, int status = 200);
// {"code": 0, "message": "OK"}
HttpAnswer OkAnswer();
HttpAnswer ErrorAnswer(const std::exception_ptr& error);

// Has the handler run on the main thread, for answers that look at the game. A stepped game in this process goes on
// without waiting for the answer.
RouteHandler OnMain(RouteHandler handler);
template <class T>
RouteHandler OnMain(Ref<T> object, Task<HttpAnswer> (T::*method)(Ref<HttpCall> call)) {
    return OnMain(
        [object = std::move(object), method](Ref<HttpCall> call) { return (object.get()->*method)(std::move(call)); });
}

// Gives the body, and writes it to the console as well, for people who read along.
std::string ReadBody(const HttpCall& call);
template <class T>
T ReadRequest(const HttpCall& call) {
    return Json::Read<T>(ReadBody(call));
}

}  // namespace TestAutomation
