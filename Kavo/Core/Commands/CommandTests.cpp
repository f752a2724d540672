/*
 * Checks that a factory makes a new command for each run from the objects of its scope, and that
 * cancelling an asynchronous command only informs it.
 */
#include "Kavo/Core/Commands/Command.h"

#include <gtest/gtest.h>

namespace Kavo::Core {

namespace {

struct Purse {
    int Coins = 0;
};

class GiveCoinCommand final : public Command<int> {
public:
    explicit GiveCoinCommand(Ref<Purse> purse) : _purse(std::move(purse)) {}

private:
    // Adds 1 in the first run of an object and 2 in the second, so a reused command would bring
    // the purse from 11 to 13 instead of 12.
    int OnExecute() override { return _purse->Coins += ++_runs; }
    Ref<Purse> _purse;
    int _runs = 0;
};

class WaitCommand final : public CommandAsync<bool> {
    Task<bool> OnExecute() override {
        co_await _told.Task();
        co_return ExecutionToken().IsCancelled();
    }
    void OnCommandCancelled() override { _told.TryComplete(); }
    CompletionSource<> _told;
};

}  // namespace

TEST(CommandTests, EachRunIsANewCommandOfTheScope) {
    ContainerBuilder builder;
    builder.RegisterInstance(Purse{10});
    RegisterCommand<GiveCoinCommand>(builder);
    auto scope = builder.Build();
    auto giveCoin = scope->Resolve<CommandFactory<GiveCoinCommand>>();
    EXPECT_EQ(giveCoin->Create()->Execute(), 11);
    EXPECT_EQ(giveCoin->Create()->Execute(), 12);
    scope->Dispose();
}

TEST(CommandTests, ACancelledCommandIsToldAndEndsByItself) {
    CancellationSource source;
    auto running = Make<WaitCommand>()->ExecuteAsync(source.Token());
    EXPECT_FALSE(running.IsFinished());
    source.Cancel();
    // The command ends with true as a normal result instead of being cancelled.
    EXPECT_TRUE(Outcome<bool>(running.State()).Value());
    // With a token that is already cancelled, the command is told before it begins to wait.
    EXPECT_TRUE(Make<WaitCommand>()->ExecuteAsync(source.Token()).IsFinished());
}

}  // namespace Kavo::Core
