#pragma once

/// Holds a flag for as long as it lives.
class Busy {
public:
    explicit Busy(bool& flag) : flag(flag) { flag = true; }
    ~Busy() { flag = false; }
    Busy(const Busy&) = delete;

private:
    bool& flag;
};
