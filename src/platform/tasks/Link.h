#pragma once

/// A place in a ring of neighbours: joining and leaving need no memory and no search. A ring's head is a
/// plain Link; the tag keeps apart the rings that one object stands in.
template <class Tag>
class Link {
public:
    Link() = default;
    ~Link() { Leave(); }
    Link(const Link&) = delete;
    Link& operator=(const Link&) = delete;

    void JoinBefore(Link& other) {
        Leave();
        previous = other.previous;
        next = &other;
        previous->next = this;
        other.previous = this;
    }
    void Leave() {
        previous->next = next;
        next->previous = previous;
        previous = next = this;
    }
    bool IsAlone() const { return next == this; }
    Link* Next() const { return next; }
    Link* Previous() const { return previous; }

private:
    Link* previous = this;
    Link* next = this;
};
