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

// The stored settings of a device, which may fail.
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

// The library as a game has it, with its real storage, on a server with queued answers. Sessions are not reported. Name
// tokens with SECRET in their middle: the test fails if that ever stands in the log.
class TestUserService {
public:
    TestUserService();
    ~TestUserService();

    // The next start of the game, on the same device. `add` registers more.
    void Restart(const std::function<void(IContainerBuilder&)>& add = nullptr);

    template <class T>
    Ref<T> Get() const {
        return _container->Resolve<T>();
    }
    // As a guest.
    Task<bool> LogIn(CancellationToken token = {});
    Ref<const AuthorizationContext> Context() const;

    // For the next calls to the registration of guests, to their return, and to the login service.
    void AnswerRegistration(const std::string& installationToken);
    void AnswerReturn(const std::string& installationToken);
    void AnswerLogin(const std::string& sessionToken);
    void AnswerRenewal(const std::string& sessionToken);
    void Refuse(const std::string& path, const std::string& code);
    // The last parts of the paths that were asked for since the last call.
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
