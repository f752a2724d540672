#pragma once

#include "Libraries/EventStream/EventsBatch.h"

namespace EventStream {

// An upload that will be tried again. A service that has refused it stands in the exception, an ApiResponseException.
struct HalcyEventStreamSendFailed {
    JsonLineEventsBatch Batch;
    std::exception_ptr Exception;
};

// For hosts: what is lost on the way. All of it comes on workers.
class IHalcyEventStreamObserver {
public:
    virtual ~IHalcyEventStreamObserver() = default;

    // There was too much on this device.
    virtual Event<BatchFile>& BatchEviction() = 0;
    virtual Event<HalcyEventStreamSendFailed>& SendFailed() = 0;
    // The event's line, which was dropped.
    virtual Event<std::string>& EventSizeOverLimit() = 0;
    // The service refused it too often; says why.
    virtual Event<JsonLineEventsBatch, std::string>& BrokenBatch() = 0;
};

// And what else happens to the files and batches.
class HalcyEventStreamObserver final : public Object, public IHalcyEventStreamObserver {
public:
    Event<BatchFile>& BatchEviction() override { return _batchEviction; }
    Event<HalcyEventStreamSendFailed>& SendFailed() override { return _sendFailed; }
    Event<std::string>& EventSizeOverLimit() override { return _eventSizeOverLimit; }
    Event<JsonLineEventsBatch, std::string>& BrokenBatch() override { return _brokenBatch; }

    // The open file has become a batch.
    Event<BatchFile>& BatchFull() { return _batchFull; }
    Event<JsonLineEventsBatch>& BatchSent() { return _batchSent; }
    // A pass has nothing more to send of the user, and of nobody.
    Event<>& AuthorisedSendFinished() { return _authorisedSendFinished; }
    Event<>& UnAuthorisedSendFinished() { return _unAuthorisedSendFinished; }
    // A file that can't be read, written, deleted, or made a batch.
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
