/*
 * Runs a SubscribableStream on a real runner over a fake source, while the test's thread
 * subscribes, pushes letters and waits. Results are read from the handler's log, to which some
 * subscriptions add their own lines. Messages are delivered one after the other, so Send() closes
 * its batch with a marker letter: once that is handled, all letters before it are done and the log
 * can be compared.
 */
#include <gmock/gmock.h>

#include "Base/Testing/Join.h"
#include "Libraries/Corbel.V6/CorbelMessage.h"
#include "Libraries/Corbel.V6/Subscriptions/MessageSubscription.h"
#include "Libraries/Corbel.V6/Subscriptions/SubscribableStream.h"

namespace Corbel::V6 {

using testing::ElementsAre;

struct Letter : CorbelMessage {
    // Has neither a type nor a payload. The fake source turns such a letter into a failed read.
    Letter() = default;
    Letter(const std::string& type, std::string payload) : CorbelMessage(std::move(payload), {{"type", type}}) {}
    // Throws if there is no type header. A default letter doesn't get this far, as its read fails
    // first.
    const std::string& PayloadType() const { return Headers.at("type"); }
};

class SubscriptionsTests : public testing::Test {
protected:
    struct Stream : Object, IStream<Letter> {
        Task<> Start(CancellationToken) override { return ReadyTask(); }
        Task<> Stop(bool) override { return ReadyTask(); }
        Task<Letter> ReadAsync(CancellationToken token) override {
            auto outcome = co_await Settled(Items.Pop(token));
            auto letter = outcome.Value();
            // Fails this one read and leaves the queue open, so that a later start can read the
            // letters behind it.
            if (letter.Payload.empty()) {
                throw IoError("lost");
            }
            co_return letter;
        }
        Task<> WriteAsync(Letter, CancellationToken) override { return ReadyTask(); }
        Task<> DisposeAsync() override { return ReadyTask(); }
        AsyncQueue<Letter> Items;
    };

    struct Handler : Object, ISubscribableStreamHandler<Letter> {
        void OnMessageReceived(const Letter& message) override { Log.push_back(message.Payload); }
        void OnUnsubscribedMessage(const Letter&) override { Log.emplace_back("unsubscribed"); }
        void OnMessageHandlingFailed(const Letter&, const std::exception_ptr&) override { Log.emplace_back("failed"); }
        void OnTerminated(const std::exception_ptr& exception) override { Log.push_back(Describe(exception)); }
        std::vector<std::string> Log;
    };

    ~SubscriptionsTests() override {
        // Disposal runs on the runner, so the runner may be stopped only afterwards.
        Join(OnRunner(&SubscribableStream<Letter>::DisposeAsync));
        _runner->Stop();
        EXPECT_EQ(LiveCoroutines(), 0);
    }

    template <class TFunction, class... TArgs>
    Task<> OnRunner(TFunction function, TArgs... arguments) {
        // Copies the arguments, since the call happens later on the runner. The raw pointer is
        // needed because shared pointers have no `->*`.
        return _runner->Run([=, this] { return (_stream.get()->*function)(arguments...); });
    }
    Subscription Subscribe(const std::string& type, std::function<void(const MessageContext<int>&)> handler,
                           MessageMetadataSettings settings = {}) {
        auto subscription = std::make_shared<MessageSubscription<Letter, int>>(
            type,
            [handler](const MessageContext<int>& context) {
                handler(context);
                return ReadyTask();
            },
            settings,
            [this](const Letter& letter) {
                // Copies the Id, because the letter is only borrowed during this call while the
                // confirmation may come later. MessageSubscription asks for this callback only if
                // the settings enable confirmation.
                return [this, id = letter.Id] {
                    _confirmed.push_back(id);
                    return ReadyTask();
                };
            });
        return _registry->Add(subscription, settings.IsConfirmationEnabled);
    }
    // Sends these letters, and waits until the last one has been handled.
    void Send(std::vector<Letter> letters) {
        CompletionSource<> through;
        // The subscription ends with this function, so no handler stays registered that refers to
        // the local `through`.
        auto last = Subscribe("last", [&](const auto&) { through.TryComplete(); });
        // The payload must be a number, as Subscribe() reads integers. It appears as the final "0"
        // in the logs.
        letters.emplace_back("last", "0");
        for (auto& letter : letters) {
            _source->Items.Push(std::move(letter));
        }
        Join(through.Task());
    }

    Ref<Stream> _source = Make<Stream>();
    Ref<SubscriptionRegistry<Letter>> _registry = Make<SubscriptionRegistry<Letter>>();
    Ref<TaskRunner> _runner = Make<TaskRunner>();
    Ref<Handler> _handler = Make<Handler>();
    Ref<SubscribableStream<Letter>> _stream = Make<SubscribableStream<Letter>>(_source, _registry, _runner, _handler);
    std::vector<std::string> _confirmed;
};

TEST_F(SubscriptionsTests, EachMessageGoesToAllWhoHaveSubscribedToItsType) {
    auto log = [this](std::string name) {
        return [this, name](const MessageContext<int>& context) {
            _handler->Log.push_back(name + std::to_string(context.Payload));
        };
    };
    // Subscribed first, to show that its failure doesn't keep the message from the two after it.
    auto failing = Subscribe("a", [](const auto&) { throw IoError("broken"); });
    auto first = Subscribe("a", log("first "));
    auto second = Subscribe("a", log("second "));
    Join(OnRunner(&SubscribableStream<Letter>::Start, CancellationToken()));
    Send({{"a", "1"}, {"b", "2"}, {"a", "no number"}});
    // "1" reaches all three subscriptions, of which one fails. "2" has a type without subscribers.
    // "no number" can't be read as an integer, so it fails three times without a handler being
    // called.
    EXPECT_THAT(_handler->Log, ElementsAre("1", "failed", "first 1", "second 1", "2", "unsubscribed", "no number",
                                           "failed", "failed", "failed", "0"));

    // After a failed read, the next start goes on reading.
    _handler->Log.clear();
    second.Reset();
    failing.Reset();
    _source->Items.Push(Letter("a", "3"));
    // Ends the reading after "3", so "4" stays in the queue until the next start.
    _source->Items.Push(Letter());
    _source->Items.Push(Letter("a", "4"));
    // Start() begins a new read loop only if the last one has finished. So this waits for the
    // three entries "3", "first 3" and the error, and asks on the runner, where the log is
    // written.
    for (auto count = 0; count < 3;
         count = Join(_runner->Run([&] { return static_cast<int>(_handler->Log.size()); })).Value()) {
    }
    Join(OnRunner(&SubscribableStream<Letter>::Start, CancellationToken()));
    Send({});
    EXPECT_THAT(_handler->Log, ElementsAre("3", "first 3", "IOException : lost", "4", "first 4", "0"));
}

TEST_F(SubscriptionsTests, HandlersGetWhatTheyAskFor) {
    // The sum over both handlers. The plain one adds 0, the rich one adds 1 for the "type" header.
    std::size_t headers = 0;
    auto plain = Subscribe("plain", [&](const auto& context) {
        (void)context.ConfirmAsync();
        headers += context.Headers.size();
    });
    auto rich = Subscribe("rich",
                          [&](const auto& context) {
                              (void)context.ConfirmAsync();
                              headers += context.Headers.size();
                          },
                          {.IsConfirmationEnabled = true, .IsHeadersEnabled = true});
    // The three forbidden pairs: confirming twice, regular beside confirming, and confirming
    // beside regular. The null handlers are never called, because Add() throws first.
    EXPECT_THROW((void)Subscribe("rich", nullptr, {.IsConfirmationEnabled = true}), InvalidOperationError);
    EXPECT_THROW((void)Subscribe("rich", nullptr), InvalidOperationError);
    EXPECT_THROW((void)Subscribe("plain", nullptr, {.IsConfirmationEnabled = true}), InvalidOperationError);
    Join(OnRunner(&SubscribableStream<Letter>::Start, CancellationToken()));
    // Kept in a variable so that its Id can be compared with the confirmed one. The plain handler
    // also calls ConfirmAsync(), but that adds nothing to the list.
    Letter letter("rich", "1");
    Send({{"plain", "1"}, letter});
    EXPECT_THAT(_confirmed, ElementsAre(letter.Id));
    EXPECT_EQ(headers, 1);

    rich.Reset();
    // Releasing the only subscription removes the entry for its type, and leaves other types
    // alone.
    EXPECT_FALSE(_registry->Contains("rich", true));
    EXPECT_TRUE(_registry->Contains("plain", false));
}

}  // namespace Corbel::V6
