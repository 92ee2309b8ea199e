#pragma once

struct CustomerInfo;

namespace Interfaces {

class ICustomerDataProvider {
public:
    virtual ~ICustomerDataProvider() = default;

    /// Who orders the cars of the current garage, or none.
    virtual const CustomerInfo* GetCustomerData() const = 0;
    virtual const CustomerInfo* GetCustomerOf(int garage) const = 0;
};

}  // namespace Interfaces
