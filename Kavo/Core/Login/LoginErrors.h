#pragma once

namespace Kavo::Core {

// What errors of the user services mean to the game. Each takes an empty error, which means nothing.
namespace LoginErrors {

// The next attempt may succeed.
bool IsRetryable(const std::exception_ptr& error);
// The server shuts this player out.
bool IsUserBlocked(const std::exception_ptr& error);
// Nothing of ours is broken.
bool IsWarning(const std::exception_ptr& error);
// The guest's own credential is refused for good. Other tokens can be invalid as well, and say nothing about it.
bool IsInstallationTokenInvalid(const std::exception_ptr& error);

}  // namespace LoginErrors

}  // namespace Kavo::Core
