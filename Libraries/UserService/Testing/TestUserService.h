#pragma once

#include "Base/Testing/Settle.h"
#include "Base/Testing/TestFolder.h"
#include "Base/Testing/TestServer.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"
#include "Libraries/Halcy.PersistentStorage/IPersistentStorage.h"
#include "Libraries/SecureStorage/DeviceSecureStorage.h"
#include "Libraries/UserService/Builder/UserServiceModule.h"
#include "Libraries/UserService/IAuthorizationContextProvider.h"
#include "Libraries/UserService/IUserServiceFacade.h"

namespace UserService {

// The stored settings of a device. They fail if the test wants it.
struct TestSettings final : SecureStorage::IStoredSettings {
    std::optional<std::string> Get(const std::string& key) override;
    void Set(const std::string& key, const std::string& text) override;
    void Delete(const std::string& key) override;
    void Save() override {}

    std::map<std::string, std::string> Texts;
    bool CanRead = true;
    bool CanWrite = true;
};

// Answers consents by their names.
struct TestPlayer final : Object, IUserInfoProvider {
    Task<ConsentAnswers> GetFilledConsentDataAsync(bool isFirstRegistration, Consent consent,
                                                   CancellationToken token) override;
    bool SupportsBatchProcessing() const override { return AnswersAllAtOnce; }
    Task<OrderedMap<std::string, ConsentAnswers>> GetFilledBatchConsentDataAsync(bool isFirstRegistration,
                                                                                 std::vector<Consent> consents,
                                                                                 CancellationToken token) override;

    OrderedMap<std::string, ConsentAnswers> Answers;
    bool AnswersAllAtOnce = false;
    std::vector<std::string> Asked;
};

// The library as a game uses it, with its real storage and a server with queued answers. It doesn't report sessions.
// Give tokens the text SECRET in their middle: the test fails if that is ever logged.
class TestUserService {
public:
    TestUserService();
    ~TestUserService();

    // Starts the game again on the same device. `add` registers further services.
    void Restart(const std::function<void(IContainerBuilder&)>& add = nullptr);

    template <class T>
    Ref<T> Get() const {
        return _container->Resolve<T>();
    }
    // Logs in as a guest.
    Task<bool> LogIn(CancellationToken token = {});
    Ref<const AuthorizationContext> Context() const;

    // Queue answers for the next calls: to register a guest, to log him in again, and to the login service.
    void AnswerRegistration(const std::string& installationToken);
    void AnswerReturn(const std::string& installationToken);
    void AnswerLogin(const std::string& sessionToken);
    void AnswerRenewal(const std::string& sessionToken);
    void Refuse(const std::string& path, const std::string& code);
    // The last part of each path that was requested since the last call.
    std::vector<std::string> TakePaths();

    static constexpr auto RegistrationPath = "/installation-id-user-registration-service/public/v1/registration";
    static constexpr auto ReturnPath = "/installation-id-user-registration-service/public/v1/registration/refresh";
    static constexpr auto LoginPath = "/login-service/v2/login/mobile";
    static constexpr auto RenewalPath = "/login-service/v2/refresh/mobile";
    static constexpr auto InstallationTokenKey = "InstallationTokenStorageKey";

    TestServer Server{Make<SteppedClock>(UtcTime(Seconds(1'767'600'000)))};  // 2026-01-05T08:00:00Z
    const TestFolder Folder;
    const Ref<TestSettings> Settings = std::make_shared<TestSettings>();
    const Ref<SecureStorage::DeviceSecureStorage> Secrets =
        Make<SecureStorage::DeviceSecureStorage>(Settings, SecureStorage::CryptoService("0123456789abcdef"));
    const Ref<Halcy::PersistentStorage::IPersistentStorage> Records;
    const Ref<TestPlayer> Player = Make<TestPlayer>();
    Annalo::CapturedLog Log{Annalo::LogLevel::Trace};

private:
    void AnswerSession(const std::string& path, const std::string& sessionToken);

    Ref<IContainer> _container;
};

}  // namespace UserService
