/*
 * Passes messages between the session and the inner stream, and handles the control messages that
 * move a game to another server. Reading drives a move: its start makes writers wait on _held, and
 * its finish gives the connector the new address and marks this stream as expired. The next read
 * step then throws, and the caller has to answer with Restart. That fails the waiting writes,
 * connects again, and sends what the move left over before it reports the move as finished.
 */
#include "Libraries/Skein.V6/MigrationStream.h"

#include "Base/Guid.h"
#include "Libraries/Corbel.V6/Utils/CorbelAddress.h"
#include "Libraries/Skein.V6/SkeinExceptions.h"

namespace Skein::V6 {

static constexpr auto startMigration = "Start-Migration";

Task<SkeinMessage> MigrationStream::ReadAsync(CancellationToken token) {
    while (true) {
        // Checked on each turn, so after a finish message nothing more is read from the old
        // server.
        if (_isExpired) {
            // The reader answers this exception by restarting the stream.
            throw CorbelAddressExpiredException(_migration->Address);
        }
        auto message = co_await _inner->ReadAsync(token);
        const auto control = message.Control();
        if (!control) {
            co_return message;
        }
        _services.Observer->OnMessageSkipped(message);
        if (control == startMigration) {
            co_await OnStarted(std::move(message));
        } else if (control == "Migrate-Message") {
            co_await OnReturned(std::move(message));
        } else if (control == "Finish-Migration") {
            OnFinished();
        } else {
            _log->Warn("Unknown control message " + message.Id + " has been skipped");
        }
    }
}

Task<> MigrationStream::OnStarted(SkeinMessage message) {
    const auto header = message.Headers.find(startMigration);
    // The address is in a header that has the same name as the control value. An address that
    // can't be converted leaves the state as it was, so writes aren't held.
    auto address = header != message.Headers.end() ? Uri::Decode(header->second, false) : "";
    try {
        (void)ConvertToUri(address);
    } catch (const ArgumentError&) {
        _log->Warn("Migration without a valid address has been skipped", std::current_exception());
        co_return;
    }
    _migration = std::make_shared<Migration>(Migration{Guid::New().Text(), std::move(address)});
    // A second start replaces the migration but keeps this source, so writers that already wait
    // stay attached to the one that ReleaseWriters fails.
    if (!_held) {
        _held = std::make_shared<CompletionSource<>>();
    }
    _log->Info("Migration " + _migration->Id + " to " + _migration->Address + " started");
    _services.Observer->OnMigrationStarted();
    co_await Accept({});
}

Task<> MigrationStream::Accept(CancellationToken token) {
    // Keeps hold of the migration being confirmed, since the field may change during the write.
    const auto migration = _migration;
    SkeinMessage accept("", "");
    accept.Headers[SkeinMessage::ControlHeader] = startMigration;
    accept.Headers[startMigration] = "OK";
    // Goes directly to the inner stream, because this class's own WriteAsync would wait for _held.
    // If it fails, IsAccepted stays false and Resume confirms again.
    co_await _inner->WriteAsync(std::move(accept), std::move(token));
    migration->IsAccepted = true;
    _log->Info("Migration " + migration->Id + " confirmation sent");
}

Task<> MigrationStream::OnReturned(SkeinMessage message) {
    _log->Info("Rejected message " + message.Id);
    // Outside a move the message is sent again at once. During a move, or if that fails, it is
    // queued for Resume.
    if (!_migration) {
        // The server returned the message because the game had moved before it arrived.
        const auto sent = co_await Settled(_inner->WriteAsync(message, {}));
        if (sent.IsCompleted()) {
            co_return;
        }
    }
    // If the connection is lost, the next read reports it.
    _returned.push_back(std::move(message));
}

void MigrationStream::OnFinished() {
    if (!_migration) {
        _log->Warn("The end of a migration that has not started has been skipped");
        return;
    }
    _log->Info("Migration " + _migration->Id + " updates address");
    // The address has to change before the stream expires, because the restart that follows
    // connects to wherever the connector points.
    _services.Connector->MoveTo(_migration->Address);
    _migration->IsFinished = true;
    _isExpired = true;
    _services.Observer->OnAddressUpdated(_migration->Id, _migration->Address);
}

Task<> MigrationStream::WriteAsync(SkeinMessage message, CancellationToken token) {
    // The local reference keeps the source alive while ReleaseWriters clears the field. The source
    // is only ever failed, so a held write ends with an exception here.
    if (const auto held = _held) {
        co_await Attached(held->Task(), token);
    }
    co_await _inner->WriteAsync(std::move(message), std::move(token));
}

Task<> MigrationStream::Restart(CancellationToken token) {
    token.ThrowIfCancelled();
    ReleaseWriters();
    (void)co_await Settled(_inner->Stop(true));
    co_await _services.Delays->Delay(_delay, token);
    // The new connection goes to the address that is valid now. The game may move again while it is being made.
    _isExpired = false;
    // A move that has started but not finished isn't taken here; Resume confirms it if necessary.
    const auto moving = _migration && _migration->IsFinished ? _migration : nullptr;
    auto restart = [inner = _inner](CancellationToken restarting) { return inner->Restart(std::move(restarting)); };
    auto restarted = co_await Settled(_services.Connector->Repeat(
        _reconnects, [](const std::exception_ptr&) { return true; }, std::move(restart), token));
    // Cancellation and a deliberate stop aren't migration failures, so they are rethrown unchanged
    // below.
    if (restarted.IsFailed() && !token.IsCancelled() && !As<StoppedException>(restarted.Error())) {
        throw SkeinMigrationException(restarted.Error());
    }
    restarted.Rethrow();
    co_await Resume(std::move(token));
    if (moving) {
        _services.Observer->OnMigrationFinished(moving->Id, moving->Address);
        _log->Info("Migration " + moving->Id + " finished successfully");
        // If another move has replaced this one meanwhile, it has to stay. If Resume throws, this
        // isn't reached, and the next Restart reports the finished move.
        if (_migration == moving) {
            _migration = nullptr;
        }
    }
}

Task<> MigrationStream::Resume(CancellationToken token) {
    if (_migration && !_migration->IsAccepted && !_migration->IsFinished) {
        co_await Accept(token);
    }
    while (!_returned.empty()) {
        // If the server returns the message once more, it is put at the end again.
        auto message = _returned.front();
        co_await _inner->WriteAsync(message, token);
        // Removed only after the write, so a failed write leaves the message first in line for the
        // next restart.
        _returned.pop_front();
    }
}

Task<> MigrationStream::Stop(bool graceful) {
    ReleaseWriters();
    return _inner->Stop(graceful);
}

Task<> MigrationStream::DisposeAsync() {
    ReleaseWriters();
    return _inner->DisposeAsync();
}

// Lets waiting writes fail. They are repeated on the next connection.
void MigrationStream::ReleaseWriters() {
    // Clearing the field first lets later writes pass, and makes a second call do nothing.
    if (const auto held = std::exchange(_held, nullptr)) {
        held->TryFail(std::make_exception_ptr(StoppedException("The connection of the game ends")));
    }
}

}  // namespace Skein::V6
