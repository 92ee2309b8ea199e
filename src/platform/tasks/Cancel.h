#pragma once
#include <optional>
#include <string>
#include <vector>

#include "platform/events/Event.h"

class CancelState;
template <class Tag>
class Link;

/// What a cancelled wait throws. It ends the task quietly; destructors on the way run.
struct Cancelled {};

/// For a catch block: why something failed, as the log tells it. None for a cancelled wait, which is no
/// failure.
std::optional<std::string> CaughtFailure();

/// Tells a task's waits when to give up. An empty token never does.
class CancelToken {
public:
    CancelToken() = default;
    CancelToken(const CancelToken& other);
    CancelToken& operator=(CancelToken other) noexcept;
    ~CancelToken();

    bool IsCancelled() const;
    void ThrowIfCancelled() const {
        if (IsCancelled()) throw Cancelled{};
    }
    /// Raised once, inside `Cancel`. Only for a token that came from a source.
    Event<>& OnCancelled() const;

private:
    friend class CancelSource;
    friend class CancelState;
    friend class Wait;
    explicit CancelToken(CancelState* state);
    /// The wait is cancelled with this token.
    void Register(Link<struct InToken>& wait) const;

    CancelState* state = nullptr;
};

/// Cancels the waits that carry its token. Its end does not cancel.
class CancelSource {
public:
    CancelSource() = default;
    /// Also cancelled when one of the given tokens is.
    explicit CancelSource(std::vector<CancelToken> leaders);

    CancelToken Token() const;
    bool IsCancelled() const { return token.IsCancelled(); }
    /// Every wait with this token ends before this returns, in the order in which they began.
    void Cancel();
    /// Cancels, and starts afresh for the next token, with the same leaders.
    void Renew();

private:
    mutable CancelToken token;  // its state is made when first asked for
};
