#pragma once

namespace Kavo::Core {

// An action as a class with its own dependencies, a new one for each run:
//
//     class GiveCoinsCommand final : public Command<int> { ... };
//     RegisterCommand<GiveCoinsCommand>(builder);
//     ...
//     _giveCoins->Create()->Execute();  // a Ref<CommandFactory<GiveCoinsCommand>>
template <class TResult = void>
class Command : public Object {
public:
    TResult Execute() { return OnExecute(); }

protected:
    virtual TResult OnExecute() = 0;
};

// An action that takes time, as a class like Command. Cancelling doesn't stop it by itself: OnCommandCancelled() is
// called, and the command may look at ExecutionToken().
template <class TResult = void>
class CommandAsync : public Object {
public:
    Task<TResult> ExecuteAsync(CancellationToken token = {}) {
        _executionToken = token;
        auto cancelling = token.Register(this, &CommandAsync::OnCommandCancelled);
        co_return co_await OnExecute();
    }

protected:
    virtual Task<TResult> OnExecute() = 0;
    virtual void OnCommandCancelled() {}
    const CancellationToken& ExecutionToken() const { return _executionToken; }

private:
    CancellationToken _executionToken;
};

// Makes commands of one class from the scope that it is registered in.
template <class TCommand>
class CommandFactory final : public Object {
public:
    explicit CommandFactory(Ref<Resolver> scope) : _scope(std::move(scope)) {}
    Ref<TCommand> Create() const { return _scope->Create<TCommand>(); }

private:
    Ref<Resolver> _scope;
};

template <class TCommand>
void RegisterCommand(ContainerBuilder& builder) {
    builder.Register<CommandFactory<TCommand>>(Lifetime::Singleton);
}

}  // namespace Kavo::Core
