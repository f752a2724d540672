#include <gtest/gtest.h>

#include "Base/Testing/Settle.h"
#include "Libraries/Halcy.Api/ApiServiceBase.h"

namespace Halcy::Api {

namespace {

class Offers : public ApiServiceBase {
public:
    explicit Offers(const std::string& url) : ApiServiceBase(url, nullptr) {}
    using ApiServiceBase::Request;
};

struct Purchase {
    std::string sku;
    std::optional<std::string> coupon;
};
BOOST_DESCRIBE_STRUCT(Purchase, (), (sku, coupon))

}  // namespace

TEST(ApiServiceTests, PathsAndBodiesJoinTheServicesAddress) {
    for (const auto* url : {"https://server/offers", "https://server/offers//"}) {
        for (const auto* path : {"buy", "/buy"}) {
            const auto request = Offers(url).Request("POST", path, Purchase{"coins"});
            EXPECT_EQ(request.Url, "https://server/offers/buy");
            EXPECT_EQ(request.Body->Content, R"({"sku":"coins","coupon":null})");
        }
    }
    EXPECT_THROW(Offers(" "), ArgumentError);
}

TEST(ApiServiceTests, AFailedStatusIsNamed) {
    const std::pair<int, const char*> cases[] = {{204, "NoContent"},          {401, "Unauthorized"},
                                                 {404, "Not Found"},          {500, "Internal server error"},
                                                 {503, "ServiceUnavailable"}, {599, "599"}};
    for (const auto& [status, message] : cases) {
        EXPECT_EQ(ApiResponseException({.StatusCode = status}).Message(), message);
    }
}

TEST(ApiServiceTests, AMissingAnswerTellsItsAddressWithoutTheQuery) {
    const auto wrap = [](const std::exception_ptr& error) {
        return Settle(WrapWithApiExceptionsAsync(FailedTask<HttpResponse>(error), "https://server/buy?code=secret"));
    };
    const auto missing = wrap(std::make_exception_ptr(NoResponseError("Offline."))).Error();
    ASSERT_TRUE(As<NoApiResponseException>(missing));
    EXPECT_EQ(As<Exception>(missing)->Message(), "Failed to get response. Url: https://server/buy");
    EXPECT_TRUE(wrap(std::make_exception_ptr(OperationCanceled())).IsCancelled());
}

}  // namespace Halcy::Api
