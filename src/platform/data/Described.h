#pragma once

/// Base of objects that data can ask for by the name of their class: components, configuration assets, and
/// saved records that come in several kinds.
struct Described {
    virtual ~Described() = default;
};
