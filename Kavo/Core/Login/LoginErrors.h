#pragma once

namespace Kavo::Core {

// What errors of the user services mean to the game. Each takes an empty error, which means nothing.
namespace LoginErrors {

// The next attempt may succeed: there was no answer, a page of somebody on the way, or a server that can't cope.
bool IsRetryable(const std::exception_ptr& error);
// The server shuts this player out.
bool IsUserBlocked(const std::exception_ptr& error);
// No attempt of this version of the game can succeed, until the server thinks better of it.
bool IsFinal(const std::exception_ptr& error);
// Nothing of ours is broken.
bool IsWarning(const std::exception_ptr& error);
// The guest's own credential is refused for good. Other tokens can be invalid as well, and say nothing about it.
bool IsInstallationTokenInvalid(const std::exception_ptr& error);

}  // namespace LoginErrors

}  // namespace Kavo::Core
