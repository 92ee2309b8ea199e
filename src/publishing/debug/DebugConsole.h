#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/injection/Container.h"
#include "platform/objects/Ref.h"

/// What developers can do and read in the running game: every part adds its own, from the program's start on.
/// Players have it, too, but locked: it asks for a password, which the remote configuration holds.
class DebugConsole : public Referable {
public:
    struct Method {
        std::string name, category;
        std::function<void()> run;
    };
    struct Info {
        std::string title, name;
        std::function<std::string()> value;
    };
    DebugConsole();

    const std::vector<Method>& Methods() const { return methods; }
    const std::vector<Info>& Infos() const { return infos; }

    bool IsUnlocked() const;
    /// Whether the password that holds now was entered on this device.
    static bool KnowsPassword();
    /// Remembers it until there is another. Answers whether it is the right one; small letters or large
    /// don't matter.
    static bool EnterPassword(std::string_view entered);
    /// What the game keeps of a password that it is told: a digest, in which small letters and large are the
    /// same.
    static std::string TakePassword(const std::string& password);

private:
    void AddDebugMethod(const std::string& name, const std::function<void()>& run,
                        const std::string& category);
    void AddOrUpdateMethod(const std::string& name, const std::function<void()>& run,
                           const std::string& category);
    void AddDebugInfo(const std::string& name, const std::function<std::string()>& value,
                      const std::string& title);

    std::vector<Method> methods;
    std::vector<Info> infos;
};
