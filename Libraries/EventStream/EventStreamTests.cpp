/*
 * Runs a whole stream against a service, a disk and a clock that the test controls, with real
 * files in a test folder. A test changes _config first, since Start() copies it, then sends events
 * and calls Uploads(), which moves the clock by one default wake-up period and returns the
 * requests made since the last call. Requests read as the endpoint's name and the buttons of their
 * events, so one string shows destination, grouping and order. End() followed by Start() plays a
 * restart of the app on the same files.
 */
#include <gmock/gmock.h>

#include "Base/SteppedClock.h"
#include "Base/Testing/Settle.h"
#include "Base/Testing/TestFolder.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"
#include "Libraries/EventStream/TypedHalcyEventStream.h"
#include "Libraries/Halcy.FileSystem/StandardFileSystem.h"

namespace EventStream {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

struct Tap : TypedEventBase {
    explicit Tap(std::string button) : Button(std::move(button)) { EventType = "tap"; }
    JsonValue ToJson() const override {
        if (Button == "broken") {
            throw JsonError("Button", "can't be written");
        }
        return Json::ToValue(*this);
    }
    std::string Button;
};
BOOST_DESCRIBE_STRUCT(Tap, (TypedEventBase), (Button))

// A collecting service whose answers the test decides. It records the requests, as "authenticated Play,Close".
class Service final : public Object, public IHttpService {
public:
    Task<Veltrano::Http::HttpResponse> GetStringResponseAsync(HttpRequest request, CancellationToken token) override {
        // Seven is the length of "stream/", so "client-event-stream/authenticated/events/file"
        // leaves "authenticated/events/file", which the next line cuts to "authenticated ".
        std::string text = request.Url.substr(request.Url.find("stream/") + 7);
        text = text.substr(0, text.find('/')) + " ";
        const auto id = request.Headers.Get("Request_Id").value();
        for (std::string_view lines = request.Body->Content; !lines.empty();) {
            // Each line keeps its line break. The body must end with one: without it, npos + 1
            // gives 0, and the piece is empty.
            const auto line = lines.substr(0, lines.find('\n') + 1);
            lines.remove_prefix(line.size());
            const auto event = Json::Parse(line);
            const auto* button = event.as_object().if_contains("button");
            // A trailing space means that no event was added yet, so the comma is left out. Events
            // without a button are the stream's own reports and go by their type.
            text += (text.ends_with(' ') ? "" : ",") +
                    std::string(button ? button->as_string() : event.at("event_type").as_string());
            Last = event;
        }
        Ids.push_back(id);
        Requests.push_back(text);
        // The request is recorded before this wait, so a test sees it although no answer comes.
        // Cancelling the token ends the wait.
        if (Status == 0) {
            co_await UntilCancelled(token);
            throw OperationCanceled();
        }
        co_return Veltrano::Http::HttpResponse{.StatusCode = Status};
    }
    Task<Ref<HttpReply>> SendRequestAsync(HttpRequest, CancellationToken) override { throw NotSupportedError(""); }
    void Dispose() override {}
    std::vector<std::string> Take() { return std::exchange(Requests, {}); }

    // The status of all answers; with 0 it never answers.
    int Status = 200;
    std::vector<std::string> Requests;
    std::vector<std::string> Ids;
    JsonValue Last;
};

// A disk that can be full. Then it writes only half of the data and fails.
class Disk final : public Halcy::FileSystem::StandardFileSystem {
public:
    Task<> WriteAllBytesAsync(Path path, std::string data, Halcy::FileSystem::FileWriteMode mode,
                              CancellationToken token) override {
        // Of 101 bytes, 50 reach the file before the error, which leaves half a line behind for
        // the storage to deal with.
        const auto size = IsFull ? data.size() / 2 : data.size();
        co_await StandardFileSystem::WriteAllBytesAsync(std::move(path), data.substr(0, size), mode, std::move(token));
        if (size < data.size()) {
            if (OnFull) {
                OnFull();
            }
            throw IoError("The disk is full.");
        }
    }
    Task<std::string> ReadAllBytesAsync(Path path, CancellationToken token) override {
        if (path.parent_path().filename() == "unreadable") {
            return FailedTask<std::string>(std::make_exception_ptr(IoError("The disk is damaged.")));
        }
        return StandardFileSystem::ReadAllBytesAsync(std::move(path), std::move(token));
    }
    Task<> DeleteFileAsync(Path path) override {
        return IsLocked ? FailedTask(std::make_exception_ptr(IoError("The file is in use.")))
                        : StandardFileSystem::DeleteFileAsync(std::move(path));
    }
    std::atomic<bool> IsFull = false;
    std::atomic<bool> IsLocked = false;
    std::function<void()> OnFull;
};

}  // namespace

class EventStreamTests : public testing::Test {
protected:
    // The stream calls lambdas that use this fixture's members, so it must have ended before they
    // are destroyed.
    ~EventStreamTests() override { End(); }

    void Start() { _stream = Make<TypedHalcyEventStream>(EventStreamConfig(_config)); }
    void End() {
        if (_stream) {
            // Dispose() only starts the ending. The wait lets the last saves finish, so that a
            // following Start() finds the files complete.
            _stream->Dispose();
            _stream = nullptr;
            Workers::WaitUntilQuiet();
        }
    }
    void Send(const std::string& button) { Settle(_stream->SendAsync(std::make_shared<Tap>(button))).Rethrow(); }
    std::vector<std::string> Uploads() {
        _clock->Advance(Seconds(10));
        return _service->Take();
    }
    std::vector<Path> Stored(std::string_view pattern = "*") const {
        return _disk->EnumerateFiles(_folder.Path / "es0", pattern, true);
    }

    // These come before _config, because its initializers read them and members are initialized in
    // the order of their declaration.
    const TestFolder _folder;
    const Ref<SteppedClock> _clock = Make<SteppedClock>(UtcTime(Seconds(1'767'600'000)));
    const Ref<Service> _service = Make<Service>();
    const Ref<Disk> _disk = Make<Disk>();
    std::string _user = "anna";
    bool _isAuthorized = true;
    // One object stands behind both HTTP services, so a record's first word comes from the path
    // alone. The clock also serves the delays, so advancing it wakes the stream.
    EventStreamConfig _config{.BaseUrl = "http://events/",
                              .HttpService = _service,
                              .AuthHttpService = _service,
                              .UserIdSource = [this] { return _user; },
                              .AuthorizedFlagSource = [this] { return _isAuthorized; },
                              .Enrichment = {.DeviceName = "Phone"},
                              .Clock = _clock,
                              .Delays = _clock,
                              .FileSystem = _disk,
                              .StorageBaseDir = _folder.Path,
                              .StorageTurn = std::make_shared<AsyncLock>()};
    Ref<TypedHalcyEventStream> _stream;
};

TEST_F(EventStreamTests, EventsArriveCompletedAndInOrder) {
    Start();
    Send("Play");
    // JSON writes the line break as \n, which becomes a space. The backslash before the last n is
    // written as \\, so that n is kept.
    Send("line\nbreak \\n");
    EXPECT_THAT(Uploads(), ElementsAre("authenticated Play,line break \\n"));
    EXPECT_EQ(_service->Last.at("device_name"), "Phone");
    EXPECT_EQ(_service->Last.at("timestamp_client"), 1'767'600'000'000);
    EXPECT_EQ(_service->Last.at("event_id").as_string().size(), 36);
    EXPECT_TRUE(_service->Last.at("os_name").is_null());
    EXPECT_THAT(Stored(), IsEmpty());
    EXPECT_THAT(Uploads(), IsEmpty());
}

TEST_F(EventStreamTests, EachUserHasHisOwn) {
    Start();
    // Without authorization, a user's events are stored but wait, while events without a user go
    // out.
    _isAuthorized = false;
    Send("Anna's");
    // A user id from outside must not lead out of the folder.
    _user = "..";
    Send("Dots'");
    // A blank id counts as nobody, so SendAsync() stores the event without a user and
    // SendAuthorizedAsync() fails.
    _user = " ";
    Send("Nobody's");
    EXPECT_TRUE(Settle(_stream->SendAuthorizedAsync(std::make_shared<Tap>("Lost"))).IsFailed());
    EXPECT_THAT(Uploads(), ElementsAre("non-authenticated Nobody's"));
    _isAuthorized = true;
    _user = "anna";
    EXPECT_THAT(Uploads(), ElementsAre("authenticated Anna's"));

    End();
    Start();
    _user = "..";
    EXPECT_THAT(Uploads(), ElementsAre("authenticated Dots'"));
    // One character more than the default UserIdMaxLength of 64.
    _user = std::string(65, 'x');
    EXPECT_TRUE(Settle(_stream->SendAsync(std::make_shared<Tap>("Lost"))).IsFailed());
}

TEST_F(EventStreamTests, WhatTheServiceRefusesIsSentAgainUnderItsId) {
    Start();
    Send("1");
    _service->Status = 503;
    EXPECT_THAT(Uploads(), ElementsAre("authenticated 1"));
    // The stream has to end even while the service doesn't answer.
    _service->Status = 0;
    EXPECT_THAT(Uploads(), ElementsAre("authenticated 1"));
    Send("2");
    End();
    _service->Status = 200;
    Start();
    EXPECT_THAT(Uploads(), ElementsAre("authenticated 1", "authenticated 2"));
    // Ids collects over all four requests: three tries of the first batch under one id, and one of
    // the second.
    EXPECT_EQ(std::set(_service->Ids.begin(), _service->Ids.end()).size(), 2);
}

TEST_F(EventStreamTests, AFullDiskLosesNothingAndRepeatsNothing) {
    Annalo::CapturedLog log;
    Start();
    Send("1");
    _disk->IsFull = true;
    EXPECT_TRUE(Settle(_stream->SendAsync(std::make_shared<Tap>("2"))).IsFailed());
    // After a failed save, new events wait for the next wake-up, so this one and the broken one
    // join the same round.
    const auto third = _stream->SendAsync(std::make_shared<Tap>("3"));
    (void)_stream->SendAsync(std::make_shared<Tap>("broken"));
    // The failed write isn't repeated before the stream next wakes up.
    Workers::WaitUntilQuiet();
    EXPECT_FALSE(third.IsFinished());
    // The wake-up tries to save again, which fails the round of "3", and then uploads the file's
    // complete line without the half that a failed write left.
    EXPECT_THAT(Uploads(), ElementsAre("authenticated 1"));
    EXPECT_EQ(third.Status(), TaskStatus::Failed);
    _disk->IsFull = false;
    // Although its task failed, "2" stayed in memory, and it goes out ahead of "3".
    EXPECT_THAT(Uploads(), ElementsAre("authenticated 2,3"));
    EXPECT_THAT(log.Lines(), testing::Contains(HasSubstr("An event can't be written: tap")));
}

TEST_F(EventStreamTests, AnEndingStreamStoresWhatItHoldsAndTheNextWaits) {
    const Annalo::CapturedLog log;
    Start();
    _disk->IsFull = true;
    (void)_stream->SendAsync(std::make_shared<Tap>("1"));
    Workers::WaitUntilQuiet();
    _disk->IsFull = false;
    (void)_stream->SendAsync(std::make_shared<Tap>("2"));
    const auto old = std::exchange(_stream, nullptr);
    Start();
    const auto third = _stream->SendAsync(std::make_shared<Tap>("3"));
    Workers::WaitUntilQuiet();
    EXPECT_FALSE(third.IsFinished());
    old->Dispose();
    Settle(third).Rethrow();
    // The new stream goes on writing to the file that the old one left open, so all three events
    // share a batch.
    EXPECT_THAT(Stored(), SizeIs(1));
    EXPECT_THAT(Uploads(), ElementsAre("authenticated 1,2,3"));
}

TEST_F(EventStreamTests, ASaveThatFailsWhileTheStreamEndsIsTriedAgain) {
    const Annalo::CapturedLog log;
    Start();
    _disk->IsFull = true;
    // Ends the stream in the middle of its failing save. The first save of the ending just waits
    // for that one, so the second must store the event.
    _disk->OnFull = [this] {
        _disk->IsFull = false;
        _stream->Dispose();
    };
    (void)_stream->SendAsync(std::make_shared<Tap>("1"));
    Workers::WaitUntilQuiet();
    Start();
    EXPECT_THAT(Uploads(), ElementsAre("authenticated 1"));
}

TEST_F(EventStreamTests, TakesOverWhatAnEarlierRunLeft) {
    const Annalo::CapturedLog log;
    using namespace std::string_view_literals;
    const auto folder = _folder.Path / "es0/anna";
    Files::CreateFolder(folder);
    const auto batch = [&](std::string_view name, int days, std::string_view content) {
        // Batch names carry ticks of 100 ns since 1601, while the clock counts from 1970; the
        // constant is the distance between the two.
        const auto time = (_clock->UtcNow() - std::chrono::days(days)).time_since_epoch().count() + 116444736000000000;
        Base::Files::Write(folder / Text::Format("batch_{0}_{1}", name, time), content);
    };
    const auto guid = Guid::New().Text();
    // At 89 days it is just within the default BatchLifetime of 90. The two damaged lines in the
    // middle must not cost the whole ones around them.
    batch(guid, 89, "{\"button\":\"old\"}\n{\"butt\n\0\0\0\n{\"button\":\"older\"}\n"sv);
    batch(Guid::New().Text(), 91, "{\"button\":\"too old\"}\n");
    batch(Guid::New().Text(), 1, "");
    batch("no guid", 1, "{\"button\":\"bad\"}\n");
    // Open files that end in half a line, as after a crash. The first stays open and takes "new",
    // the second becomes a batch, and the third has no complete line to upload.
    Base::Files::Write(folder / "current_1", "{\"button\":\"open\"}\n{\"button\":\"ha");
    Base::Files::Write(folder / "current_2", "{\"button\":\"spare\"}\n{");
    Base::Files::Write(folder / "current_3", "{\"button\":");
    // A user's folder that can't be read costs the other users nothing.
    Files::CreateFolder(_folder.Path / "es0/unreadable");
    Base::Files::Write(_folder.Path / "es0/unreadable/current_1", "{}");
    Start();
    Send("new");
    EXPECT_THAT(Stored(), SizeIs(4));
    EXPECT_THAT(Uploads(), ElementsAre("authenticated old,older", "authenticated spare", "authenticated open,new"));
    EXPECT_EQ(_service->Ids.front(), guid);
    EXPECT_THAT(Stored(), SizeIs(1));
}

TEST_F(EventStreamTests, FullFilesBecomeBatchesAndTheOldestGoes) {
    _config.CumulativeStorageFileSizeLimitInBytes = 1000;
    _config.StorageSizeLimitInBytes = 3000;
    _isAuthorized = false;
    Start();
    // Twelve events of over 300 bytes exceed the 3000 bytes allowed, so the oldest must go. The
    // steps add up to 1.2 seconds, short of the first wake-up.
    for (int i = 0; i < 12; i++) {
        _clock->Advance(Seconds(0.1));
        Send(std::to_string(i) + std::string(300, '.'));
    }
    std::int64_t size = 0;
    for (const auto& file : Stored()) {
        EXPECT_LE(_disk->FileSize(file), 1000) << file;
        size += static_cast<std::int64_t>(_disk->FileSize(file));
    }
    EXPECT_LE(size, 3000);
    _isAuthorized = true;
    const auto uploads = Uploads();
    EXPECT_THAT(uploads, testing::Contains(HasSubstr("11...")));
    EXPECT_THAT(uploads, testing::Contains(HasSubstr("events_batch_eviction")));
    // The leading space keeps "10..." from matching: event 0 would stand first in its request,
    // right behind the endpoint's name.
    EXPECT_THAT(uploads, testing::Not(testing::Contains(HasSubstr(" 0..."))));
}

TEST_F(EventStreamTests, FiltersDropWhatIsTooMuch) {
    _config.BlackList = {"listed"};
    _config.RateLimitPerSecond = 10;
    Start();
    auto listed = std::make_shared<Tap>("listed");
    listed->EventType = "listed";
    Settle(_stream->SendAsync(listed)).Rethrow();
    const auto sendMany = [&](int count) {
        for (int i = 0; i < count; i++) {
            (void)_stream->SendAsync(std::make_shared<Tap>("1"));
        }
        Workers::WaitUntilQuiet();
    };
    const auto countOf = [](const std::string& upload, char what) { return std::ranges::count(upload, what); };
    // All sixty come at the same moment. The limit of 10 a second over a window of 5 seconds lets
    // 50 pass.
    sendMany(60);
    auto uploads = Uploads();
    EXPECT_EQ(countOf(uploads.at(0), '1'), 50);
    EXPECT_THAT(uploads.at(0), HasSubstr("event_type_circuit_open"));
    // The 51st event breaks the limit: 51 / 5 = 10.2.
    EXPECT_EQ(_service->Last.at("avgEventCountPerSec"), 10.2);
    // The ten seconds of Uploads() have emptied the window, so the event passes, and the stream
    // reports the change ahead of it.
    sendMany(1);
    EXPECT_THAT(Uploads(), ElementsAre("authenticated event_type_circuit_closed,1"));
}

TEST_F(EventStreamTests, ABatchThatIsRefusedTooOftenIsGivenUp) {
    const Annalo::CapturedLog log;
    _config.BrokenBatchSendRetries = 3;
    Start();
    Send("1");
    // The 500 isn't in BrokenBatchErrorCodes and neither counts nor resets the count. The fourth
    // 400 exceeds the 3 retries, and the batch is dropped.
    for (const int status : {400, 500, 400, 400, 400}) {
        _service->Status = status;
        EXPECT_THAT(Uploads(), ElementsAre("authenticated 1"));
    }
    _service->Status = 200;
    EXPECT_THAT(Uploads(), ElementsAre("authenticated broken_batch"));
    EXPECT_TRUE(_service->Last.at("reason").as_string().starts_with("4 times"));
}

TEST_F(EventStreamTests, AHostFollowsWhatBecomesOfItsEvents) {
    const Annalo::CapturedLog log;
    _config.EventSizeLimitInBytes = 500;
    _config.BlackList = {"listed"};
    _config.Observer = Make<HalcyEventStreamObserver>();
    _config.States = Make<TypedEventStateObserver>();
    const auto counts = Make<TypedEventExistenceTracker>(_config.States);
    // Declared before the subscriptions, whose handlers write to it, so it is destroyed after
    // them.
    std::vector<std::string> heard;
    const auto changed = _config.States->Changed().Subscribe([&](const EventState& state) {
        const auto* button = state.Event.as_object().if_contains("button");
        heard.push_back((button ? std::string(button->as_string()).substr(0, 5) : state.EventType()) + " " +
                        Enums::Name(state.Stage));
    });
    const auto failed = _config.Observer->SendFailed().Subscribe([&](const HalcyEventStreamSendFailed& failure) {
        heard.push_back("failed " + failure.Batch.UserId + " " + As<Exception>(failure.Exception)->TypeName());
    });
    const auto tooLarge =
        _config.Observer->EventSizeOverLimit().Subscribe([&](const std::string&) { heard.emplace_back("too large"); });
    Start();
    Send("1");
    EXPECT_EQ(counts->Count("anna", "tap"), 1);
    EXPECT_THAT(std::exchange(heard, {}),
                ElementsAre("1 BeforeProcessing", "1 ProcessingSuccess", "1 BeforeSaving", "1 SavingSuccess"));
    auto listed = std::make_shared<Tap>("2");
    listed->EventType = "listed";
    Settle(_stream->SendAsync(listed)).Rethrow();
    // A filtered event is followed as failed, yet its task succeeds.
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("2 BeforeProcessing", "2 ProcessingFail"));

    _service->Status = 500;
    Uploads();
    EXPECT_THAT(std::exchange(heard, {}),
                ElementsAre("1 BeforeSending", "1 SendingFail", "failed anna ApiResponseException"));
    _service->Status = 200;
    Uploads();
    EXPECT_THAT(std::exchange(heard, {}),
                ElementsAre("1 BeforeSending", "1 SendingSuccess", "1 BeforeRemoving", "1 RemovingSuccess"));
    EXPECT_EQ(counts->Count("anna", "tap"), 0);

    _disk->IsFull = true;
    EXPECT_TRUE(Settle(_stream->SendAsync(std::make_shared<Tap>("3"))).IsFailed());
    EXPECT_EQ(heard.back(), "3 SavingFail");
    EXPECT_EQ(counts->Count("anna", "tap"), 0);
    _disk->IsFull = false;
    Uploads();
    // The line exceeds 500 bytes, as the JSON adds other fields to the button. The sender's task
    // still succeeds.
    Send(std::string(500, 'x'));
    EXPECT_THAT(heard, testing::Contains("too large"));

    Send("4");
    _disk->IsLocked = true;
    Uploads();
    EXPECT_EQ(heard.back(), "4 RemovingFail");
    heard.clear();
    // The second line isn't JSON. The call is logged and raises nothing, not even for the first
    // line.
    _config.States->Tell(EventStage::BeforeSending, "{}\n{\n", "anna");
    EXPECT_THAT(heard, IsEmpty());
    EXPECT_THAT(log.Lines(), testing::Contains(HasSubstr("can't be followed")));
}

TEST_F(EventStreamTests, AHostMaySendByItself) {
    struct Sender final : Object, IHalcyEventSender {
        Task<> SendAsync(JsonLineEventsBatch batch, bool isAuthorized, CancellationToken) override {
            Sent.push_back(batch.UserId + (isAuthorized ? "" : " unauthorized"));
            return ReadyTask();
        }
        std::vector<std::string> Sent;
    };
    const auto sender = Make<Sender>();
    _config.EventSender = sender;
    // HttpEventSender needs an address, so Start() also shows that the stream doesn't create it
    // here.
    _config.BaseUrl = "";
    Start();
    Send("1");
    Settle(_stream->SendUnauthorizedAsync(std::make_shared<Tap>("2"))).Rethrow();
    EXPECT_THAT(Uploads(), IsEmpty());
    // Events without a user come as a batch with the user id _NULL.
    EXPECT_THAT(sender->Sent, ElementsAre("anna", "_NULL unauthorized"));
    EXPECT_THAT(Stored(), IsEmpty());
}

}  // namespace EventStream
