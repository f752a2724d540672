#pragma once

#include "Kavo/Core/FeatureManager/FeatureState.h"

namespace Kavo::Core {

// A state that the server owns, for the sync that brings it. Changes count at once and are stored by Commit().
class IRemoteFeatureStateSyncTarget {
public:
    virtual ~IRemoteFeatureStateSyncTarget() = default;

    virtual std::string FeatureKey() const = 0;
    virtual std::vector<std::string> EventIds() const = 0;
    // By which the server knows what the game has already.
    virtual std::optional<std::string> GetStateHash(const std::string& eventId) const = 0;
    // The question to the server is made: its answer may not know what the game changes from now on.
    virtual void OnAsked(const std::string& eventId) = 0;
    // What the server said, as JSON; "null" for nothing.
    virtual std::string WriteRemote(const std::string& eventId) const = 0;
    virtual Event<>& Changed() = 0;
    // Throws a JsonError for what doesn't fit, and keeps the old state.
    virtual void Update(const std::string& eventId, const JsonValue& remote, std::optional<std::string> stateHash) = 0;
    virtual void RemoveEvent(const std::string& eventId) = 0;
    virtual void Commit() = 0;
};

// What the game has changed in a state of the server's. The server's answers get it again until they know of it.
struct RemoteEdit {
    std::function<void(void* remote)> Apply;
    // For whoever tells the server, when it has taken it.
    bool IsTold = false;
};

// What RemoteFeatureState does whatever its parts are. The server's part stays on this device, in the second record of
// a state that has a part of the game's own.
class RemoteFeatureStateBase : public FeatureStateBase, public IRemoteFeatureStateSyncTarget {
public:
    std::string FeatureKey() const override = 0;
    std::string Key() const final { return _localType ? FeatureKey() : RemoteKey(); }
    std::string AuxiliaryKey() const final { return _localType ? RemoteKey() : ""; }

    std::string Serialize() const final;
    void Restore(const JsonValue& saved) final;
    void RestoreAuxiliary(const JsonValue& saved) final;
    // The game's part; the server's goes by what the server says of the new run.
    void ResetEvent(const std::string& eventId) final;

    std::vector<std::string> EventIds() const final;
    std::optional<std::string> GetStateHash(const std::string& eventId) const final;
    void OnAsked(const std::string& eventId) final;
    std::string WriteRemote(const std::string& eventId) const final;
    Event<>& Changed() final { return FeatureStateBase::Changed(); }
    void Update(const std::string& eventId, const JsonValue& remote, std::optional<std::string> stateHash) override;
    void RemoveEvent(const std::string& eventId) final;
    void Commit() final;

protected:
    // Without a type there is no local part.
    RemoteFeatureStateBase(const FeatureDataType* localType, const FeatureDataType& remoteType)
        : FeatureStateBase(LocalPartsType()), _localType(localType), _remoteType(remoteType) {}

    Ref<void> AnyRemote(const std::string& eventId) const;
    void OnRemoteChanged(const std::string& eventId);
    Ref<RemoteEdit> EditRemote(const std::string& eventId, std::function<void(void* remote)> apply);
    // The server may have refused it: the next sync brings what it has, also if that didn't change.
    void ForgetEdit(const std::string& eventId, const Ref<RemoteEdit>& edit);
    void ForgetStateHash(const std::string& eventId);
    Ref<void> AnyLocal(const std::string& eventId) const;
    void SetAnyLocal(const std::string& eventId, Ref<void> local);

private:
    using LocalParts = OrderedMap<std::string, Ref<void>>;
    struct RemotePart {
        Ref<void> Data;
        std::optional<std::string> StateHash;
        // By the game, since the server sent it. It is stored without its hash: whether the server has learned of the
        // edit is only known while the app runs.
        bool IsEdited = false;
    };

    static const FeatureDataType& LocalPartsType();
    void InitializeAny(Ref<void>) final {}
    std::string RemoteKey() const { return "local/" + FeatureKey(); }
    std::string SerializeRemote() const;
    LocalParts& RunningLocals() const { return *static_cast<LocalParts*>(AnyRunningData().get()); }
    LocalParts* Locals() const { return static_cast<LocalParts*>(AnyData().get()); }

    const FeatureDataType* _localType;
    const FeatureDataType& _remoteType;
    OrderedMap<std::string, RemotePart> _remotes;
    // By event: of which the server wasn't told when it was last asked.
    std::map<std::string, std::vector<Ref<RemoteEdit>>> _newEdits;
    bool _hasPendingSyncChanges = false;
};

// RemoteFeatureState<TRemote>: a state that the server owns, such as the player's profile; there is one for each event.
// RemoteFeatureState<TLocal, TRemote>: beside it the game keeps a part of its own, which the server only stores.
// Register them with RegisterRemoteFeatureState.
template <class TLocal, class TRemote = void>
class RemoteFeatureState;

template <class TRemote>
class RemoteFeatureState<TRemote, void> : public RemoteFeatureStateBase {
public:
    RemoteFeatureState() : RemoteFeatureState(nullptr) {}

    // Empty before the first sync.
    Ref<const TRemote> GetRemote(const std::string& eventId = FeatureEventIds::Default) const {
        return std::static_pointer_cast<const TRemote>(AnyRemote(eventId));
    }

protected:
    explicit RemoteFeatureState(const FeatureDataType* localType)
        : RemoteFeatureStateBase(localType, FeatureDataTypeOf<TRemote>) {}

    // What the server is about to answer, before it does. Nothing happens yet without a state to change. Whoever tells
    // the server sets IsTold, or calls ForgetEdit when that fails. `mutate` is kept, so it holds what it needs, and it
    // may meet a state that has the change already.
    Ref<RemoteEdit> UpdateRemote(const std::string& eventId, std::function<void(TRemote&)> mutate) {
        return EditRemote(eventId,
                          [mutate = std::move(mutate)](void* remote) { mutate(*static_cast<TRemote*>(remote)); });
    }
};

template <class TLocal, class TRemote>
class RemoteFeatureState : public RemoteFeatureState<TRemote> {
public:
    RemoteFeatureState() : RemoteFeatureState<TRemote>(&FeatureDataTypeOf<TLocal>) {}

    Ref<const TLocal> GetLocal(const std::string& eventId) const {
        return std::static_pointer_cast<const TLocal>(this->AnyLocal(eventId));
    }

protected:
    void SetLocal(const std::string& eventId, TLocal local) {
        this->SetAnyLocal(eventId, std::make_shared<TLocal>(std::move(local)));
    }
};

// One object for the feature, for the feature manager and for the sync.
template <std::derived_from<RemoteFeatureStateBase> T>
Registering<T> RegisterRemoteFeatureState(ContainerBuilder& builder) {
    auto registration = builder.Register<T>(Lifetime::Singleton);
    registration.template As<IFeatureState, IRemoteFeatureStateSyncTarget>();
    return registration;
}

}  // namespace Kavo::Core
