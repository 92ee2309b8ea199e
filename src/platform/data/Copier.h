#pragma once
#include "platform/data/Type.h"

/// Copies described fields into another object of the same class, as when a template becomes a scene object.
/// Objects that a field owns are copied too, assets are shared.
class Copier {
public:
    virtual ~Copier() = default;
    /// Both of one registered class.
    void CopyObject(const Described& from, Described& to) const;
    void Copy(const Type& type, const void* from, void* to) const;

protected:
    /// What a reference of the copy points at, where that of the original points at `target`.
    virtual Described* Counterpart(Described* target) const { return target; }

private:
    void CopyFields(const std::vector<Field>& fields, const void* from, void* to) const;
    void CopyList(const Type& type, const void* from, void* to) const;
    void CopyOwned(const Type& type, const void* from, void* to) const;
};
