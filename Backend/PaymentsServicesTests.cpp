#include <gtest/gtest.h>

#include "Backend/Products.h"
#include "Base/Crypto.h"
#include "Base/Testing/TestFolder.h"
#include "Base/Uri.h"

namespace Backend {

class PaymentsServicesTests : public testing::Test {
protected:
    std::string Send(const std::string& player, const std::string& path, const std::string& body = "") {
        HttpCall http;
        http.Method = "POST";
        http.Path = path;
        http.Body = body;
        Call call(http, _records, UtcTime(Seconds(1'767'600'000)), *_realtime);
        call.Player = player;
        return Service::Find(call)->Handle(call).Body;
    }
    // What the phone's store has sold. Gives the status, and the ticket of what was paid.
    std::pair<std::string, std::int64_t> Bring(const std::string& player, const std::string& purchaseToken) {
        const auto receipt = R"({"productId":"kavo.coins_10000.199","purchaseToken":")" + purchaseToken + "\"}";
        const auto reply = Json::Parse(Send(player, "/android-api/transaction/update",
                                            "signedData=" + Uri::Encode(receipt) +
                                                "&signature=" + Crypto::Hex(Crypto::Sha256(receipt))))
                               .at("result");
        const auto& info = reply.at("transactionInfo");
        return {std::string(reply.at("status").as_string()),
                info.is_null() ? 0 : info.at("transactionTicket").to_number<std::int64_t>()};
    }
    void Acknowledge(const std::string& player, std::int64_t ticket) {
        Send(player, "/transaction-service/public/transaction/" + std::to_string(ticket) + "/client/acknowledge");
    }

    const TestFolder _folder;
    const Store _records{_folder.Path};
    const Ref<Realtime> _realtime = Make<Realtime>();
};

// The phone's store shows each player of the phone what any has paid.
TEST_F(PaymentsServicesTests, WhoHasPaidGetsItOnceWhoeverHeIsByThen) {
    const auto [status, ticket] = Bring("anna", "t1");
    EXPECT_EQ(status, "OK") << "He paid before the game had asked for a transaction here.";
    EXPECT_EQ(Bring("anna", "t1"), std::pair(status, ticket));
    EXPECT_EQ(Bring("ben", "t1"), std::pair(status, ticket)) << "Anna didn't get it.";
    Acknowledge("ben", ticket);
    EXPECT_EQ(Bring("ben", "t1").first, "ACKNOWLEDGED_BY_USER");
    EXPECT_EQ(Bring("anna", "t1").first, "FULFILLED_EXTERNALLY");
    EXPECT_EQ(Bring("anna", "t2").first, "OK");
}

}  // namespace Backend
