#pragma once

namespace Kavo::Core {

// A transaction that is the cause of another.
struct TransactionReference {
    std::string FeatureId;  // its partition: "room", "payments"
    std::string TransactionId;
    std::string SubPartitionId;

    bool operator==(const TransactionReference&) const = default;
    static constexpr auto JsonRules =
        Json::Stored(Json::Member(&TransactionReference::FeatureId, Json::Name("fId")),
                     Json::Member(&TransactionReference::SubPartitionId, Json::Name("eId"), Json::OmitDefault),
                     Json::Member(&TransactionReference::TransactionId, Json::Name("trxId")));
};
BOOST_DESCRIBE_STRUCT(TransactionReference, (), (FeatureId, SubPartitionId, TransactionId))

// An entry of a partition's log: what one committed transaction did to it. The back end gets those that it has not
// confirmed.
struct PartitionTransaction {
    std::string Id;           // 32 hexadecimal digits
    std::int64_t SeqNum = 0;  // the partition's after this transaction
    std::string Type;
    std::string SubPartition;
    // By how much whole numbers changed, by their keys' names within the partition.
    OrderedMap<std::string, std::int64_t> Data;
    std::optional<TransactionReference> CausedBy;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&PartitionTransaction::SubPartition, Json::OmitDefault),
                                                 Json::Member(&PartitionTransaction::Data, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(PartitionTransaction, (), (Id, SeqNum, Type, SubPartition, Data, CausedBy))

}  // namespace Kavo::Core
