#pragma once

/// Describes a class to saves, scenes, templates, configuration and the debug console: `FIELDS(speed, owner)`
/// in its public part. A class whose base has fields uses `FIELDS_AFTER`. Costs nothing until the class is
/// really described somewhere, so headers may use it freely.
#define FIELDS(...)                            \
    template <class Visitor>                   \
    void VisitFields(Visitor& visitor) const { \
        visitor(#__VA_ARGS__, __VA_ARGS__);    \
    }

/// The fields of the base class, then these.
#define FIELDS_AFTER(Base, ...)                \
    template <class Visitor>                   \
    void VisitFields(Visitor& visitor) const { \
        Base::VisitFields(visitor);            \
        visitor(#__VA_ARGS__, __VA_ARGS__);    \
    }
