#pragma once

#include "Libraries/Halcy.Payments/TransactionModels.h"

namespace Halcy::PaymentFlow {

using namespace Base;

// Why a purchase came to nothing, or to nothing yet. A cancellation is none of these.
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

// The server has ended the transaction without success.
class PaymentTransactionFailedException final : public PaymentFlowException {
public:
    explicit PaymentTransactionFailedException(const std::string& transactionStatus)
        : PaymentFlowException("Payment transaction failed. TransactionStatus : " + transactionStatus),
          TransactionStatus(transactionStatus) {}
    const char* TypeName() const noexcept override { return "PaymentTransactionFailedException"; }
    // It may still complete.
    bool CanRecover() const { return TransactionStatus == Payments::TransactionStatus::Pending; }

    const std::string TransactionStatus;
};

// The store has refused, or failed.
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

// The player pays later, as in a shop.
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

// There is no store to buy from, now.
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

// It is paid, but the server couldn't be told, or hasn't come to an end.
class TransactionIncompleteException final : public PaymentFlowException {
public:
    using PaymentFlowException::PaymentFlowException;
    const char* TypeName() const noexcept override { return "TransactionIncompleteException"; }
};

// The server refuses to sell this.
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

// What the messages above say of their cause.
std::string GetErrorMessage(const std::exception_ptr& error);

}  // namespace MessageHelper

}  // namespace Halcy::PaymentFlow
