#pragma once

namespace UserService {

using namespace Base;

// A credential to log in or to link an account with. The library uses it only during the call that it is given to. With
// the session it stores the credential's hash and client type.
class IAuthenticator {
public:
    virtual ~IAuthenticator() = default;

    // The kind of credential, by which its strategies are found; see Authenticators.h.
    virtual std::string_view TypeName() const = 0;
    // The secret; empty if it is kept or made elsewhere.
    virtual std::optional<std::string> Token() const = 0;
    // The kind of client that the app is, such as "static-android".
    virtual std::string ClientType() const = 0;
    // Tells at a later start whether the stored session began with this credential.
    virtual std::int32_t GetPersistentHash() const = 0;
};

}  // namespace UserService
