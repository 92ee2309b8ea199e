#pragma once

class FieldCollector;

/// Each class with FIELDS converts to a mark of its own. One that inherits a second mark converts to no
/// `AnyFieldsMark`, since it could take either: so it is found out when the fields of its base would vanish.
struct AnyFieldsMark {};
template <int line, int length>
struct FieldsMark : AnyFieldsMark {};

/// Describes a class to saves, scenes, templates, configuration and the debug console: `FIELDS(speed,
/// owner)`. A class whose base has fields uses `FIELDS_AFTER`. Costs nothing until the class is really
/// described somewhere, so headers may use it freely.
#define FIELDS(...)                                              \
    friend class ::FieldCollector;                               \
    operator FieldsMark<__LINE__, sizeof(#__VA_ARGS__)>() const; \
    template <class Visitor>                                     \
    void VisitFields(Visitor& visitor) const {                   \
        visitor(#__VA_ARGS__, __VA_ARGS__);                      \
    }

/// What saves call this class, below its FIELDS. It never changes, whatever becomes of the class in the code:
/// players have it on their devices.
#define SAVED_AS(name) static constexpr const char* savedAs = name;

/// The fields of the base class, then these.
#define FIELDS_AFTER(Base, ...)                  \
    template <class Visitor>                     \
    void VisitFields(Visitor& visitor) const {   \
        visitor.template VisitBase<Base>(*this); \
        visitor(#__VA_ARGS__, __VA_ARGS__);      \
    }
