#pragma once
#include <string>
#include <string_view>

#include "platform/data/Enum.h"

namespace Managers {
class SaveSystem;
}

namespace QuillmereSDK::ParameterSystem {

/// How long the value of a parameter lasts: while the program runs, for ever, or for ever with a value of its
/// own for each level and car.
ENUM(Kept, Run, Game, Level)

/// A parameter whatever its type, as saves and analytics see it.
class ParameterAsset {
public:
    const std::string SaveKey;  // its name, which is its id in the container too
    const Kept kept;

    bool IsSaved() const { return kept != Kept::Run; }
    /// Whether each level and car has a value of its own.
    bool SaveByLevel() const { return kept == Kept::Level; }

    virtual ~ParameterAsset() = default;
    ParameterAsset(const ParameterAsset&) = delete;
    ParameterAsset& operator=(const ParameterAsset&) = delete;

    /// "True", "12", "0.5", the name of an enumeration's member, a list as JSON.
    virtual std::string GetAsString() const = 0;
    /// Throws a std::invalid_argument when the text is no such value; the parameter stays as it is.
    virtual void SetFromString(std::string_view text) = 0;
    /// Back to its default. Nobody is told.
    virtual void Reset() = 0;
    /// Comes before each load. What is kept for the whole game stays as it is; all else starts anew, so that
    /// no car gets what belongs to another.
    void BeforeBind() {
        if (kept != Kept::Game) Reset();
    }

protected:
    ParameterAsset(std::string name, Kept kept) : SaveKey(std::move(name)), kept(kept) {}

    /// Answers false, and logs it, for infinities and not-a-numbers: they would spoil all that is reckoned
    /// from them, and no save could be read that holds them.
    bool Takes(double number) const;

    bool changed = false;  // since it was saved or loaded

private:
    friend class Managers::SaveSystem;
};

}  // namespace QuillmereSDK::ParameterSystem
