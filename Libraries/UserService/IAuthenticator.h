#pragma once

namespace UserService {

using namespace Base;

// A credential to log in or to link with. The library reads it during the call that it is handed to, and remembers its
// hash and its client type with the session.
class IAuthenticator {
public:
    virtual ~IAuthenticator() = default;

    // Which kind of credential it is, and who registers it; see Authenticators.h.
    virtual std::string_view TypeName() const = 0;
    // Empty for credentials that are kept or made elsewhere.
    virtual std::optional<std::string> Token() const = 0;
    // What the host runs as, such as "static-android".
    virtual std::string ClientType() const = 0;
    // Tells at a later start whether the stored session belongs to this credential.
    virtual std::int32_t GetPersistentHash() const = 0;
};

}  // namespace UserService
