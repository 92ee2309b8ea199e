/*
 * Unwraps nested errors one by one; the ApiException handler comes first because that type is a
 * nested_exception, too.
 */
#include "backend/client/ApiException.h"

int VessikFramework::StatusOf(const std::exception_ptr& error) {
    if (!error) return 0;
    try {
        std::rethrow_exception(error);
    } catch (const ApiException<>& answer) {
        return answer.StatusCode;
    } catch (const std::nested_exception& outer) {
        return StatusOf(outer.nested_ptr());
    } catch (...) {
        return 0;
    }
}
