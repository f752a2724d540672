#pragma once

#include "Libraries/UserService/API/ConsentServiceApi.h"

namespace UserService {

// The service has described a consent in a way that can't be answered. The two exceptions below are thrown if an answer
// doesn't fit the description.
class InvalidConsentDataException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "InvalidConsentDataException"; }
};
class IncorrectConsentParameterKeyException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "IncorrectConsentParameterKeyException"; }
};
class IncorrectConsentParameterMatchingException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "IncorrectConsentParameterMatchingException"; }
};

// Has the player answer the required consents, the most important first, and saves his answers. Answers that were saved
// before a failure stay saved.
class UserConsentManager final : public Object, public IUserConsentManager {
public:
    UserConsentManager(Ref<ConsentServiceApi> service, Ref<IUserInfoProvider> answers)
        : _service(std::move(service)), _answers(std::move(answers)) {}

    Task<> ProcessRequiredUserConsentsAsync(SessionRequest request, CancellationToken token) override;
    Task<ConsentDeclinedException> WithDeclinedConsentAsync(SessionRequest request, ConsentDeclinedException exception,
                                                            CancellationToken token) override;

private:
    Task<> AnswerAsync(SessionRequest request, CancellationToken token);
    Task<> AnswerEachAsync(SessionRequest request, std::vector<Consent> pending, CancellationToken token);
    Task<> AnswerAllAsync(SessionRequest request, std::vector<Consent> pending, CancellationToken token);

    Ref<ConsentServiceApi> _service;
    Ref<IUserInfoProvider> _answers;
};

}  // namespace UserService
