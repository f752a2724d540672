#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Base/HttpServer.h"
#include "Base/Json.h"

namespace TestAutomation {

using namespace Base;

// What one request is answered with. A handler that throws is answered for by the server.
using RouteHandler = std::function<Task<HttpAnswer>(Ref<HttpCall> call)>;

// Method and path count in any case.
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

// For what looks at the game: runs there, and a stepped game waits for it only between its own waits.
RouteHandler OnMain(RouteHandler handler);
template <class T>
RouteHandler OnMain(Ref<T> object, Task<HttpAnswer> (T::*method)(Ref<HttpCall> call)) {
    return OnMain(
        [object = std::move(object), method](Ref<HttpCall> call) { return (object.get()->*method)(std::move(call)); });
}

// The body, written to the console as well, for whoever reads along.
std::string ReadBody(const HttpCall& call);
template <class T>
T ReadRequest(const HttpCall& call) {
    return Json::Read<T>(ReadBody(call));
}

}  // namespace TestAutomation
