#pragma once

#include "Kavo/Core/FeatureManager/FeatureState.h"

namespace Kavo::Core {

// A state that the server owns, as the sync sees it. Changes count at once and are stored by Commit().
class IRemoteFeatureStateSyncTarget {
public:
    virtual ~IRemoteFeatureStateSyncTarget() = default;

    virtual std::string FeatureKey() const = 0;
    virtual std::vector<std::string> EventIds() const = 0;
    // The hash by which the server knows what the game has already.
    virtual std::optional<std::string> GetStateHash(const std::string& eventId) const = 0;
    // Called when the server is asked: its answer may not know what the game changes from now on.
    virtual void OnAsked(const std::string& eventId) = 0;
    // Returns what the server said, as JSON; "null" for nothing.
    virtual std::string WriteRemote(const std::string& eventId) const = 0;
    virtual Event<>& Changed() = 0;
    // Throws a JsonError for what doesn't fit, and keeps the old state.
    virtual void Update(const std::string& eventId, const JsonValue& remote, std::optional<std::string> stateHash) = 0;
    virtual void RemoveEvent(const std::string& eventId) = 0;
    virtual void Commit() = 0;
};

// A change that the game has made in a state of the server's. It is applied to the server's answers, too, until they
// know of it.
struct RemoteEdit {
    std::function<void(void* remote)> Apply;
    // Set by whoever tells the server, once that has taken the edit.
    bool IsTold = false;
};

// The part of RemoteFeatureState that doesn't depend on its data. What the server owns stays on this device: if the
// state also has a part of the game's own, the server's part is stored apart, as the auxiliary record.
class RemoteFeatureStateBase : public FeatureStateBase, public IRemoteFeatureStateSyncTarget {
public:
    std::string FeatureKey() const override = 0;
    std::string Key() const final { return _localType ? FeatureKey() : RemoteKey(); }
    std::string AuxiliaryKey() const final { return _localType ? RemoteKey() : ""; }

    std::string Serialize() const final;
    void Restore(const JsonValue& saved) final;
    void RestoreAuxiliary(const JsonValue& saved) final;
    // Resets the game's part only; the server's part follows what the server says of the new run.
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
    // Forgets an edit that the server may have refused. The next sync brings what the server has, also if that didn't
    // change.
    void ForgetEdit(const std::string& eventId, const Ref<RemoteEdit>& edit);
    void ForgetStateHash(const std::string& eventId);
    Ref<void> AnyLocal(const std::string& eventId) const;
    void SetAnyLocal(const std::string& eventId, Ref<void> local);

private:
    using LocalParts = OrderedMap<std::string, Ref<void>>;
    struct RemotePart {
        Ref<void> Data;
        std::optional<std::string> StateHash;
        // Whether the game has changed the data since the server sent it. Such data is stored without its hash: whether
        // the server has learned of the edit is only known while the app runs.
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
    // By event, the edits that the server hadn't heard of when it was last asked.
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

    // Changes the server's part as the server is about to do itself. If there is no such part yet, the edit waits for
    // it. Whoever tells the server sets IsTold, or calls ForgetEdit when that fails. `mutate` is kept, so it must own
    // what it needs, and it may meet a state that has the change already.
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

// Registers one object that the feature, the feature manager and the sync share.
template <std::derived_from<RemoteFeatureStateBase> T>
Registering<T> RegisterRemoteFeatureState(ContainerBuilder& builder) {
    auto registration = builder.Register<T>(Lifetime::Singleton);
    registration.template As<IFeatureState, IRemoteFeatureStateSyncTarget>();
    return registration;
}

}  // namespace Kavo::Core
