#pragma once

#include "Backend/Store.h"

namespace Backend {

// A way in that a player has: an installation, a Google account.
struct Credential {
    // The type of an installation. The game knows the others: "googleId", "facebookId".
    static constexpr auto Guest = "installationId";
    static constexpr auto Device = "deviceId";
    std::string Type;
    // Who shows the same token is the same player; the store knows only its hash.
    std::string TokenHash;
};
BOOST_DESCRIBE_STRUCT(Credential, (), (Type, TokenHash))

enum class TokenUse : std::uint8_t {
    Login,    // from a registration, for the login service
    Session,  // for all calls; short-lived, so that sessions are renewed in play
    Refresh,  // for the next session
};
BOOST_DESCRIBE_ENUM(TokenUse, Login, Session, Refresh)

// Who plays, with which credentials, and the tokens handed out to them.
class Players {
public:
    Players(const Store& store, UtcTime now) : _store(store), _now(now) {}

    // Return the player's id.
    std::string Create() const;
    std::optional<std::string> Find(const std::string& type, std::string_view token) const;
    // And whether the player is new.
    std::pair<std::string, bool> FindOrCreate(const std::string& type, std::string_view token) const;
    // Gives the token with which a device is that player's.
    std::string NewInstallation(const std::string& player) const;
    // Whoever had the credential before loses it.
    void Link(const std::string& player, const std::string& type, std::string_view token) const;
    std::vector<Credential> CredentialsOf(const std::string& player) const;

    bool Exists(std::string_view player) const;
    // Has a session that hasn't run out.
    bool IsOnline(const std::string& player) const;

    // A deleted player's sessions end, and he gets no other until he is brought back.
    void SetDeleted(const std::string& player, bool isDeleted) const;
    bool IsDeleted(const std::string& player) const;

    static TimeSpan LifetimeOf(TokenUse use);
    std::string Issue(const std::string& player, TokenUse use) const;
    // Whose token that is; empty for one that is unknown, has run out or is for something else.
    std::optional<std::string> Owner(const std::string& token, TokenUse use) const;

private:
    struct Record;
    std::optional<Record> Read(std::string_view player) const;
    // The players' ids, by type and hash of their credentials.
    OrderedMap<std::string, std::string> ReadOwners() const;

    const Store& _store;
    UtcTime _now;
};

}  // namespace Backend
