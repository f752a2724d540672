#pragma once

namespace Kavo::Core {

// What errors of the user services mean to the game. All are false for an empty error.
namespace LoginErrors {

// The next attempt may succeed: no answer came, or not the server's own, or the server can't cope.
bool IsRetryable(const std::exception_ptr& error);
// The server shuts this player out.
bool IsUserBlocked(const std::exception_ptr& error);
// No attempt of this version of the game can succeed, until the server thinks better of it.
bool IsFinal(const std::exception_ptr& error);
// The error is only worth a warning, because nothing of the game or the server is broken: no answer came, for example,
// or the player has declined the terms.
bool IsWarning(const std::exception_ptr& error);
// The server refuses the guest's own credential for good. Other tokens can be invalid as well, which says nothing about
// the guest's.
bool IsInstallationTokenInvalid(const std::exception_ptr& error);

}  // namespace LoginErrors

}  // namespace Kavo::Core
