/*
 * Writes the backend's log lines and turns a caught exception into one line of fields. Format
 * rethrows the exception to learn its type, then adds kind, type, what the backend answered and
 * the message, in this order. Log is silent unless Enabled is set, while warnings are written
 * regardless.
 */
#include "backend/game/VessikLogger.h"

#include <algorithm>

#include "backend/client/ApiException.h"
#include "backend/client/WebRequestHandler.h"
#include "backend/records/Status.h"
#include "platform/data/TypeName.h"
#include "platform/log/Log.h"
#include "platform/text/Format.h"

using namespace VessikFramework;

namespace {

constexpr size_t MaxMessageLength = 256;

/// An error tells more than what it caused: the outermost one that we know counts.
std::string_view ResolveKind(const std::exception_ptr& exception) {
    if (!exception) return "other";
    try {
        std::rethrow_exception(exception);
    } catch (const RequestError&) {
        return "network";
    } catch (const Cancelled&) {
        return "timeout";
    } catch (const ApiException<>&) {
        return "http";
    } catch (const std::nested_exception& outer) {
        // A wrapper of no known kind passes the question on to what it holds. That can be null,
        // which the check at the top answers with "other".
        return ResolveKind(outer.nested_ptr());
    } catch (...) {
        return "other";
    }
}

/// The class without namespaces and parameters.
std::string ShortName(const std::exception& error) {
    std::string name = TypeName(typeid(error));
    // The parameters go first, because they may contain colons themselves: "A::B<C::D>" becomes
    // "A::B" and then "B". Without a colon, rfind gives npos, and adding 1 makes it 0, the whole
    // name.
    name.resize(std::min(name.find('<'), name.size()));
    return name.substr(name.rfind(':') + 1);
}

std::string TypesOf(const std::exception& error) {
    const auto* outer = dynamic_cast<const std::nested_exception*>(&error);
    try {
        // Without the check for null, rethrow_nested would end the program.
        if (outer && outer->nested_ptr()) outer->rethrow_nested();
    } catch (const std::exception& inner) {
        return ShortName(error) + "/" + ShortName(inner);
    } catch (const Cancelled&) {
        return ShortName(error) + "/Cancelled";
    }
    return ShortName(error);
}

std::string Truncate(const std::string& text) {
    size_t length = 0;
    for (size_t i = 0; i < text.size(); i++) {
        // Counts UTF-8 characters, not bytes, by skipping continuation bytes, so a cut never
        // splits one. A text of 256 characters stays whole; a 257th makes the cut just before it.
        const bool startsSign = (text[i] & 0xC0) != 0x80;
        if (startsSign && length++ == MaxMessageLength) return text.substr(0, i) + "...";
    }
    return text;
}

std::string Describe(const Status& status) {
    std::string text;
    if (status.Code) text += Text::Format(" code={0}", *status.Code);
    if (!status.Message.value_or("").empty()) text += " statusMsg=" + Truncate(*status.Message);
    for (const ErrorInfo& detail : status.Details.value_or(std::vector<ErrorInfo>())) {
        // A missing reason counts like the default one and is passed over. The first other one is
        // told, and the rest are left out.
        if (detail.Reason.value_or(ErrorReason{}) == ErrorReason{}) continue;
        return text + Text::Format(" reason={0}", *detail.Reason);
    }
    return text;
}

}  // namespace

void VessikLogger::Log(std::string_view message) {
    if (Enabled) ::Log::Info("[Vessik] {}", message);
}

void VessikLogger::Warn(std::string_view message) { ::Log::Warning("[Vessik] {}", message); }

std::string VessikLogger::Warn(std::string_view op, const std::exception_ptr& exception) {
    std::string description = Format(exception);
    Warn(Text::Format("{0}: {1}", op, description));
    return description;
}

std::string VessikLogger::Format(const std::exception_ptr& exception) {
    if (!exception) return "kind=other msg=null";
    std::string text = Text::Format("kind={0}", ResolveKind(exception));
    try {
        std::rethrow_exception(exception);
    } catch (const std::exception& error) {
        text += " type=" + TypesOf(error);
        if (const auto* answer = dynamic_cast<const ApiException<>*>(&error))
            text += Text::Format(" status={0}", answer->StatusCode);
        // Only this type carries a Status to describe; another ApiException adds just its number.
        if (const auto* refusal = dynamic_cast<const ApiException<Status>*>(&error))
            text += Describe(refusal->Result);
        if (*error.what()) text += " msg=" + Truncate(error.what());
    } catch (const Cancelled&) {
        text += " type=Cancelled";
    } catch (...) {
    }
    return text;
}
