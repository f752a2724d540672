#pragma once

#include <functional>

#include "Base/Json.h"
#include "Base/ParseNumber.h"
#include "Base/Task.h"
#include "Base/Text.h"

namespace TestAutomation {

using namespace Base;

struct CommandResult {
    int Status = 200;
    std::string Body;

    static CommandResult Ok(std::string body = "ok") { return {200, std::move(body)}; }
    static CommandResult BadRequest(std::string body) { return {400, std::move(body)}; }
    static CommandResult NotFound(std::string body) { return {404, std::move(body)}; }
    static CommandResult Error(std::string body) { return {500, std::move(body)}; }
};

struct CommandRequest {
    std::string Name;       // as the caller wrote it
    std::string RawParams;  // JSON
    std::function<bool()> IsAbandoned = [] { return false; };

    // Commands that wait call this now and then: the client may have gone, and no other call is served meanwhile.
    void ThrowIfAbandoned() const {
        if (IsAbandoned()) {
            throw OperationCanceled("Nobody waits for it any more.");
        }
    }

    // Reads the parameters into a described struct; empty if there are none.
    template <class T>
    std::optional<T> GetParams() const {
        return Json::ReadOptional<T>(Text::Trim(RawParams));
    }
};

// A parameter that names one of an enum's values, in any case, or gives its number.
template <class TEnum>
std::optional<TEnum> ReadEnum(const std::string& text) {
    const auto number = ParseNumber<std::underlying_type_t<TEnum>>(text);
    return number ? static_cast<TEnum>(*number) : Enums::Parse<TEnum>(text);
}

// Something that a program outside may ask of the running game. Runs on the main thread; what it throws becomes an
// answer of 500.
class IAutomationCommand {
public:
    virtual ~IAutomationCommand() = default;
    virtual std::string Name() const = 0;
    virtual Task<CommandResult> ExecuteAsync(CommandRequest request) = 0;
};

// Gives the commands of the running app scope. Called on the main thread.
using AutomationCommandSource = std::function<std::vector<Ref<IAutomationCommand>>()>;

}  // namespace TestAutomation
