/*
 * Carries a cancellation from a source to the waits that hold its token, and tells a cancelled
 * wait from a real failure. Source and tokens share one counted state, which goes with its last
 * holder. A state with leaders holds their tokens and listens to them. Neither count nor flag is
 * locked, so this belongs on one thread.
 */
#include "platform/tasks/Cancel.h"

#include <exception>
#include <utility>
#include <vector>

#include "platform/memory/Reused.h"
#include "platform/tasks/Wait.h"

std::optional<std::string> CaughtFailure() {
    try {
        // Throws the current exception again to sort it by type. Outside a catch block this would
        // end the program.
        throw;
    } catch (const Cancelled&) {
        return std::nullopt;
    } catch (const std::exception& error) {
        return error.what();
    } catch (...) {
        return "an unknown error";
    }
}

/// Shared by a source and its tokens.
class CancelState : public Reused {
public:
    explicit CancelState(std::vector<CancelToken> givenLeaders) : leaders(std::move(givenLeaders)) {
        for (const CancelToken& leader : leaders) {
            if (leader.state) leader.state->onCancelled.Add(this, &CancelState::Cancel);
            // A leader cancelled earlier won't raise its event again, so its flag is taken over
            // here.
            cancelled |= leader.IsCancelled();
        }
    }
    // `leaders` keeps those states alive until this body has run. A listener left behind would be
    // called on a deleted object.
    ~CancelState() {
        for (const CancelToken& leader : leaders) {
            if (leader.state) leader.state->onCancelled.Remove(this, &CancelState::Cancel);
        }
    }

    void Cancel() {
        if (std::exchange(cancelled, true)) return;
        // A wait that ends may drop the last other token; this one keeps the state until the event
        // has been raised.
        const CancelToken alive(this);
        while (!waits.IsAlone()) static_cast<Wait*>(waits.Next())->Cancel();
        // States that follow this one are cancelled here, after its own waits have ended.
        onCancelled();
    }

    std::vector<CancelToken> leaders;
    Event<> onCancelled;
    Link<InToken> waits;
    int holders = 0;
    bool cancelled = false;
};

CancelToken::CancelToken(CancelState* state) : state(state) {
    if (state) state->holders++;
}
CancelToken::CancelToken(const CancelToken& other) : CancelToken(other.state) {}
CancelToken& CancelToken::operator=(CancelToken other) noexcept {
    std::swap(state, other.state);
    return *this;
}
CancelToken::~CancelToken() {
    if (state && --state->holders == 0) delete state;
}

bool CancelToken::IsCancelled() const { return state && state->cancelled; }

Event<>& CancelToken::OnCancelled() const { return state->onCancelled; }

void CancelToken::Register(Link<InToken>& wait) const {
    // Before the head means last in the ring: after A and B it reads head, A, B, and `Cancel`
    // takes A first.
    if (state) wait.JoinBefore(state->waits);
}

CancelSource::CancelSource(std::vector<CancelToken> leaders) : token(new CancelState(std::move(leaders))) {}

CancelToken CancelSource::Token() const {
    if (!token.state) token = CancelToken(new CancelState({}));
    return token;
}

void CancelSource::Cancel() { Token().state->Cancel(); }

void CancelSource::Renew() {
    // The fresh token is in place before the old state is cancelled, so a task that goes on during
    // the cancel already gets the new one.
    const CancelToken old = std::exchange(token, CancelToken());
    if (!old.state) return;
    if (!old.state->leaders.empty()) token = CancelToken(new CancelState(old.state->leaders));
    old.state->Cancel();
}
