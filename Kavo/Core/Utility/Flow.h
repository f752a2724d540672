#pragma once

namespace Kavo::Core {

// Steps one after the other, with lines in the log for when each began and how long it took:
//
//     co_await Flow(token, "CreateCardsAsync")
//         .WithTask([this] { return CreateLayoutAsync(); })
//         .WithVoid([this] { ActivateCards(); })
//         .RunAsync();
//
// A step begins only while the token is not cancelled; those left out are no failure of the flow. A step
// that fails is reported, and fails the flow.
class Flow {
public:
    Flow(CancellationToken token, std::string name) : _token(std::move(token)), _name(std::move(name)) {}

    // A step without a name is called by its number, from 0.
    Flow& WithTask(std::function<Task<>()> step, std::string name = {});
    Flow& WithVoid(std::function<void()> step, std::string name = {});

    // The Flow itself may be gone before this ends; what its steps capture may not.
    Task<> RunAsync() const { return RunAsync(_token, _name, _steps); }

private:
    struct Step {
        std::string Name;
        std::function<Task<>()> Run;
    };
    static Task<> RunAsync(CancellationToken token, std::string name, std::vector<Step> steps);

    CancellationToken _token;
    std::string _name;
    std::vector<Step> _steps;
};

}  // namespace Kavo::Core
