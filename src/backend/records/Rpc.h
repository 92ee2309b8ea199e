/*
 * Wraps the single text sent with a remote call and the single text answered.
 */
#pragma once
#include "backend/records/Values.h"

namespace VessikFramework {

struct CallRPCBody {
    String Payload;
    FIELDS(Payload)
};

struct RPCResponse {
    String Response;
    FIELDS(Response)
};

}  // namespace VessikFramework
