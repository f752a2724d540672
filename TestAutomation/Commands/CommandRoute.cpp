/*
 * Runs a posted command and packs how it ended into JSON. On the main thread, it asks the source
 * for the commands, finds the one that the query names and awaits it. A result, an unknown name
 * and an error thrown while it runs all leave as a status and a body.
 */
#include "TestAutomation/Commands/CommandRoute.h"

#include "Engine/Console.h"

namespace TestAutomation {

// Takes both by value: the iterator points into this frame's own list, which has to last while the
// command is awaited.
static Task<CommandResult> Execute(CommandRequest request, std::vector<Ref<IAutomationCommand>> commands) {
    auto command = std::ranges::find_if(
        commands, [&](const auto& each) { return Text::EqualsIgnoreCase(each->Name(), request.Name); });
    if (command == commands.end()) {
        co_return CommandResult::NotFound("Unknown command '" + request.Name + "'.");
    }
    co_return co_await (*command)->ExecuteAsync(request);
}

static std::string MessageOf(const std::exception_ptr& error) {
    const auto* known = As<std::exception>(error);
    return known ? known->what() : Describe(error);
}

static Task<HttpAnswer> AnswerCommand(AutomationCommandSource commands, Ref<HttpCall> call) {
    auto name = call->QueryValue("name").value_or("");
    // The source is asked again for each call, so the list is that of the moment, not of when the
    // route was made.
    auto outcome = co_await Settled(Execute(
        {.Name = name, .RawParams = call->Body, .IsAbandoned = [call] { return call->IsAbandoned(); }}, commands()));
    if (!outcome.IsCompleted()) {
        Engine::Console::Warning(Text::Format("[Command] '{0}' failed: {1}", name, Describe(outcome.Error())));
    }
    auto result = outcome.IsCompleted() ? outcome.Value() : CommandResult::Error(MessageOf(outcome.Error()));
    co_return JsonAnswer({{"status", result.Status}, {"body", result.Body}});
}

Route CommandRoute(AutomationCommandSource commands) {
    return {"POST", "/command", OnMain([commands = std::move(commands)](Ref<HttpCall> call) {
                return AnswerCommand(commands, std::move(call));
            })};
}

}  // namespace TestAutomation
