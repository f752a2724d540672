/*
 * Tests the frame format, the heart-beat negotiation, the message codec and the check for missed
 * heart-beats. The format and negotiation tests compare exact texts and bytes. The heart-beat
 * check runs on a fake stream and a clock that moves only when told, so its cases need no real
 * waiting and can hit the limit exactly.
 */
#include <gmock/gmock.h>

#include "Base/AsyncQueue.h"
#include "Base/SteppedClock.h"
#include "Libraries/Corbel.V6/Stomp/StompCodecs.h"
#include "Libraries/Corbel.V6/Stomp/StompHeartbeatCheck.h"

namespace Corbel::V6 {

using namespace std::string_literals;
using testing::ElementsAre;
using testing::HasSubstr;

// The headers hold each character that needs an escape, and an empty value. The body has a double
// newline, which must not be taken for the end of the head, and is written without escapes.
TEST(StompFrame, IsReadAsItWasWritten) {
    StompFrame frame{.Command = StompCommand::Send,
                     .Headers = {{"a:b", "1\n2\\n"}, {"empty", ""}, {"c", "\\"}},
                     .Body = "line\n\nä: \xF0\x9F\x8E\xB1"};
    auto bytes = frame.Write();
    // The s suffix keeps the null byte at the end, where a plain literal would be cut off.
    EXPECT_EQ(bytes, "SEND\na\\cb:1\\n2\\\\n\nempty:\nc:\\\\\n\nline\n\nä: \xF0\x9F\x8E\xB1\0"s);
    // What follows the null byte must not reach the body.
    auto read = StompFrame::Read(bytes + "\n\nignored");
    EXPECT_EQ(read.Command, frame.Command);
    EXPECT_EQ(read.Headers, frame.Headers);
    EXPECT_EQ(read.Body, frame.Body);

    EXPECT_EQ(StompFrame().Write(), "\n");
    EXPECT_EQ(StompFrame::Read("\n").Command, StompCommand::Heartbeat);
    EXPECT_THAT((StompFrame{.Command = StompCommand::NAck}.Write()), HasSubstr("NACK\n\n"));
    // Covers lenient reading: the first of two equal headers wins, an unknown escape and a lone
    // backslash at the end survive, and the damaged byte FF becomes EF BF BD, which is U+FFFD in
    // UTF-8.
    read = StompFrame::Read("RECEIPT\nreceipt-id:1\nreceipt-id:2\nodd:\\x\\\n\nbro\xFFken\0"s);
    EXPECT_EQ(read.Header("receipt-id"), "1");
    EXPECT_EQ(read.Header("odd"), "\\x\\");
    EXPECT_EQ(read.Header("none"), "");
    EXPECT_EQ(read.Body, "bro\xEF\xBF\xBDken");
}

// Each case fails at a different point of Read() or in a different way. Two newlines are no
// heart-beat, since only a single one is. With "\r\n" the carriage return stays in the command,
// which is then unknown, and so is a command in lower case.
TEST(StompFrame, RefusesWhatIsNone) {
    const std::pair<std::string, std::string> cases[] = {
        {"", "array length is zero"},
        {"\n\n", "no null byte"},
        {"\0"s, "can't find double newline"},
        {"MESSAGE\r\n\r\n\n\n\0"s, "Unknown STOMP command: MESSAGE\r"},
        {"\nMESSAGE\n\n\0"s, "Unknown STOMP command: "},
        {"message\n\n\0"s, "Unknown STOMP command: message"},
        {"MESSAGE\na:b:c\n\n\0"s, "Invalid header format: a:b:c"},
        {"MESSAGE\nab\n\n\0"s, "Invalid header format: ab"},
    };
    for (const auto& [bytes, reason] : cases) {
        try {
            StompFrame::Read(bytes);
            // Reached only if Read() accepts the bytes.
            ADD_FAILURE() << bytes;
        } catch (const StompValidationException& error) {
            EXPECT_THAT(error.Message(), HasSubstr(reason));
        }
    }
}

TEST(StompHeartbeat, GoesByTheSlowerSide) {
    StompHeartbeat offer{10000, 10000};
    // Sending takes max(10000, 20000) and receiving max(10000, 5000). The space after the comma
    // must not matter.
    EXPECT_EQ(offer.NegotiateWith(StompHeartbeat::Parse("5000, 20000")).Text(), "20000,10000");
    // The server never sends, so the client must not expect anything: receiving becomes 0.
    EXPECT_EQ(offer.NegotiateWith(StompHeartbeat::Parse("0,20000")).Text(), "20000,0");
    for (auto none : {"", "5000", "1,2,3"}) {
        EXPECT_EQ(StompHeartbeat::Parse(none).Text(), "0,0");
    }
    EXPECT_THROW(StompHeartbeat::Parse("a,b"), StompException);
    // The second number doesn't fit into an int.
    EXPECT_THROW(StompHeartbeat::Parse("1,99999999999"), StompException);
}

// The message's id comes from its "message-id" header and becomes the receipt, so its own
// "receipt" header collides and raises the one alert. The content length is 2 because "ä" takes
// two bytes.
TEST(StompMessageCodec, KeepsItsOwnHeaders) {
    struct Alerts : NullAlertEventHandler {
        void HandleEvent(const std::string& type, std::any data, std::exception_ptr) override {
            Texts.push_back(type + " " + std::any_cast<std::string>(data));
        }
        std::vector<std::string> Texts;
    };
    auto alerts = std::make_shared<Alerts>();
    StompMessageCodec codec(alerts, "/topic/a");
    auto frame = codec.Encode(CorbelMessage("ä", {{"message-id", "7"}, {"receipt", "mine"}, {"x", "y"}}));
    EXPECT_THAT(frame.Text(), "Send:destination=/topic/a content-length=2 receipt=7 message-id=7 x=y ");
    EXPECT_THAT(alerts->Texts, ElementsAre(HasSubstr("DuplicatedMessageHeader Message Details")));
    EXPECT_EQ(codec.Decode(frame).Id, "7");
    EXPECT_EQ(codec.Decode(frame).Payload, "ä");
}

TEST(StompHeartbeatCheck, TellsWhoWasSilent) {
    // Reads come from a queue that the test fills, and writes succeed at once.
    struct Frames : Object, IStream<StompFrame> {
        Task<> Start(CancellationToken) override { return ReadyTask(); }
        Task<> Stop(bool) override { return ReadyTask(); }
        Task<> DisposeAsync() override { return ReadyTask(); }
        Task<StompFrame> ReadAsync(CancellationToken token) override { return Incoming.Pop(token); }
        Task<> WriteAsync(StompFrame, CancellationToken) override { return ReadyTask(); }
        // Closing it with an error plays the lost connection.
        AsyncQueue<StompFrame> Incoming;
    };
    // The server's answer, for how long the client is silent, what ends the connection, and the error that the reader
    // gets.
    const std::tuple<std::string, double, std::exception_ptr, std::string> cases[] = {
        {"5000,1000", 1.9, std::make_exception_ptr(IoError("lost")), "lost"},
        {"5000,1000", 2, std::make_exception_ptr(IoError("lost")), "Heartbeat was not send during 2000 ms"},
        {"5000,1000", 2, std::make_exception_ptr(StoppedException("end")), "end"},
        {"5000,0", 9, std::make_exception_ptr(IoError("lost")), "lost"},
    };
    // The client offers 2000 ms, and the second number of the answer is what the server wants to
    // receive. So 1000 gives max(2000, 1000) = 2000 ms: a silence of 1.9 s is still in time, and 2
    // s is not. With 0 there is no limit, and a stop keeps its own error.
    for (const auto& [answer, silence, end, expected] : cases) {
        auto frames = Make<Frames>();
        auto clock = Make<SteppedClock>(UtcTime());
        auto check = Make<StompHeartbeatCheck>(frames, clock);
        (void)check->WriteAsync({.Command = StompCommand::Connect, .Headers = {{"heart-beat", "2000,2000"}}}, {});
        (void)check->WriteAsync({.Command = StompCommand::Subscribe, .Headers = {{"receipt", "r"}}}, {});
        frames->Incoming.Push({.Command = StompCommand::Connected, .Headers = {{"heart-beat", answer}}});
        frames->Incoming.Push({.Command = StompCommand::Receipt, .Headers = {{"receipt-id", "r"}}});
        // These two reads let the check see the answer and the receipt, which starts its timing.
        EXPECT_EQ(check->ReadAsync({}).Status(), TaskStatus::Completed);
        EXPECT_EQ(check->ReadAsync({}).Status(), TaskStatus::Completed);
        // The heart-beat after one second must restart the count. Otherwise the first case would
        // reach 2.9 s and blame the client.
        clock->Advance(Seconds(1));
        (void)check->WriteAsync({}, {});
        clock->Advance(Seconds(silence));
        frames->Incoming.Close(end);
        EXPECT_THAT(Describe(check->ReadAsync({}).State()->Error()), HasSubstr(expected));
    }
}

}  // namespace Corbel::V6
