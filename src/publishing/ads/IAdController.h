#pragma once
#include "core/hub/PipwhistleRecords.h"

/// Where full-screen ads of one format come from.
class IAdController {
public:
    virtual ~IAdController() = default;
    virtual bool IsReady() const = 0;
    virtual void Show(const PipwhistleAPI::AdCallbacks& callbacks) = 0;
};
