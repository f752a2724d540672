#pragma once

#include "Libraries/Halcy.Payments/TransactionModels.h"

namespace Halcy::PaymentFlow {

using namespace Base;

// Why a purchase failed or isn't finished yet. A cancellation isn't one of these.
class PaymentFlowException : public Exception {
public:
    using Exception::Exception;
};

class InvalidProductException final : public PaymentFlowException {
public:
    InvalidProductException(std::string message, std::string mobileProductName)
        : PaymentFlowException(std::move(message)), MobileProductName(std::move(mobileProductName)) {}
    const char* TypeName() const noexcept override { return "InvalidProductException"; }

    const std::string MobileProductName;
};

// The server has ended the transaction without a success.
class PaymentTransactionFailedException final : public PaymentFlowException {
public:
    explicit PaymentTransactionFailedException(const std::string& transactionStatus)
        : PaymentFlowException("Payment transaction failed. TransactionStatus : " + transactionStatus),
          TransactionStatus(transactionStatus) {}
    const char* TypeName() const noexcept override { return "PaymentTransactionFailedException"; }
    // Whether the transaction may still succeed.
    bool CanRecover() const { return TransactionStatus == Payments::TransactionStatus::Pending; }

    const std::string TransactionStatus;
};

// The store has refused the purchase or has failed.
class PurchaseFailedException final : public PaymentFlowException {
public:
    PurchaseFailedException(std::string message, std::string reason, std::exception_ptr cause = nullptr)
        : PaymentFlowException(std::move(message), std::move(cause)), Reason(std::move(reason)) {}
    const char* TypeName() const noexcept override { return "PurchaseFailedException"; }

    const std::string Reason;
};

class PurchaseForbiddenException final : public PaymentFlowException {
public:
    using PaymentFlowException::PaymentFlowException;
    const char* TypeName() const noexcept override { return "PurchaseForbiddenException"; }
};

// The player will pay later, for example in cash at a shop.
class PurchaseIsPendingException final : public PaymentFlowException {
public:
    PurchaseIsPendingException(const std::string& productName, std::int64_t transactionTicket)
        : PaymentFlowException("Cannot complete transaction for Pending status purchases. Product name : '" +
                               productName + "' ."),
          ProductName(productName),
          TransactionTicket(transactionTicket) {}
    const char* TypeName() const noexcept override { return "PurchaseIsPendingException"; }

    const std::string ProductName;
    const std::int64_t TransactionTicket;
};

// No store can be reached at the moment.
class PurchasingUnavailableException : public PaymentFlowException {
public:
    using PaymentFlowException::PaymentFlowException;
    const char* TypeName() const noexcept override { return "PurchasingUnavailableException"; }
};

class TransactionCreationFailedException final : public PaymentFlowException {
public:
    using PaymentFlowException::PaymentFlowException;
    const char* TypeName() const noexcept override { return "TransactionCreationFailedException"; }
};

// The player has paid, but the server couldn't be told or hasn't finished the transaction.
class TransactionIncompleteException final : public PaymentFlowException {
public:
    using PaymentFlowException::PaymentFlowException;
    const char* TypeName() const noexcept override { return "TransactionIncompleteException"; }
};

// The server has refused to open a transaction.
class TransactionNotCreatedException final : public PaymentFlowException {
public:
    TransactionNotCreatedException(const std::string& status, std::int64_t pageAttributeId)
        : PaymentFlowException("Transaction creation rejected by server. Status : " + status),
          Status(status),
          PageAttributeId(pageAttributeId) {}
    const char* TypeName() const noexcept override { return "TransactionNotCreatedException"; }

    const std::string Status;
    const std::int64_t PageAttributeId;
};

namespace MessageHelper {

// Describes the cause, for the messages of the exceptions above.
std::string GetErrorMessage(const std::exception_ptr& error);

}  // namespace MessageHelper

}  // namespace Halcy::PaymentFlow
