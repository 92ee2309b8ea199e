#pragma once
#include <functional>
#include <string>
#include <vector>

#include "platform/injection/Container.h"
#include "platform/objects/Ref.h"

/// What developers can do and read in the running game: every part adds its own, from the program's start on.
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

private:
    void AddDebugMethod(const std::string& name, const std::function<void()>& run,
                        const std::string& category);
    void AddDebugInfo(const std::string& name, const std::function<std::string()>& value,
                      const std::string& title);

    std::vector<Method> methods;
    std::vector<Info> infos;
};
