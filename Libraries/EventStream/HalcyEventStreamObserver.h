#pragma once

#include "Libraries/EventStream/EventsBatch.h"

namespace EventStream {

// An upload failed and will be tried again. If the service refused it, the exception is an ApiResponseException.
struct HalcyEventStreamSendFailed {
    JsonLineEventsBatch Batch;
    std::exception_ptr Exception;
};

// Tells the app when events are lost or can't be uploaded. All of these are raised on workers.
class IHalcyEventStreamObserver {
public:
    virtual ~IHalcyEventStreamObserver() = default;

    // A batch was deleted because too many events were stored on the device.
    virtual Event<BatchFile>& BatchEviction() = 0;
    virtual Event<HalcyEventStreamSendFailed>& SendFailed() = 0;
    // An event was dropped because it is too large. Carries its line.
    virtual Event<std::string>& EventSizeOverLimit() = 0;
    // A batch was dropped because the service refused it too often. Carries the reason.
    virtual Event<JsonLineEventsBatch, std::string>& BrokenBatch() = 0;
};

// Adds more events, about what happens to the files and batches.
class HalcyEventStreamObserver final : public Object, public IHalcyEventStreamObserver {
public:
    Event<BatchFile>& BatchEviction() override { return _batchEviction; }
    Event<HalcyEventStreamSendFailed>& SendFailed() override { return _sendFailed; }
    Event<std::string>& EventSizeOverLimit() override { return _eventSizeOverLimit; }
    Event<JsonLineEventsBatch, std::string>& BrokenBatch() override { return _brokenBatch; }

    // The open file has become a batch.
    Event<BatchFile>& BatchFull() { return _batchFull; }
    Event<JsonLineEventsBatch>& BatchSent() { return _batchSent; }
    // Raised when a pass has ended without a failure: AuthorisedSendFinished() for the current user's events,
    // UnAuthorisedSendFinished() for events without a user.
    Event<>& AuthorisedSendFinished() { return _authorisedSendFinished; }
    Event<>& UnAuthorisedSendFinished() { return _unAuthorisedSendFinished; }
    // The …Error() events are raised for a file that can't be read, written, deleted or made a batch.
    Event<Path, std::exception_ptr>& ReadError() { return _readError; }
    Event<Path, std::exception_ptr>& WriteError() { return _writeError; }
    Event<Path, std::exception_ptr>& DeleteError() { return _deleteError; }
    Event<Path, std::exception_ptr>& MoveError() { return _moveError; }

private:
    Event<BatchFile> _batchEviction;
    Event<HalcyEventStreamSendFailed> _sendFailed;
    Event<std::string> _eventSizeOverLimit;
    Event<JsonLineEventsBatch, std::string> _brokenBatch;
    Event<BatchFile> _batchFull;
    Event<JsonLineEventsBatch> _batchSent;
    Event<> _authorisedSendFinished;
    Event<> _unAuthorisedSendFinished;
    Event<Path, std::exception_ptr> _readError;
    Event<Path, std::exception_ptr> _writeError;
    Event<Path, std::exception_ptr> _deleteError;
    Event<Path, std::exception_ptr> _moveError;
};

}  // namespace EventStream
