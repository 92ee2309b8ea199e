#pragma once
#include <string>
#include <string_view>

/// How a part of the world writes numbers and capital letters.
struct Culture {
    /// The one of machine text: saves, requests, logs. Functions use it where nothing else is said.
    static const Culture& Neutral();
    /// The player's own, for texts on screen. The program sets it at its start.
    static Culture& Current();
    /// By language and region, "de-AT". Unknown ones write like "en-US".
    static Culture Named(std::string_view name);

    std::string name;
    char decimalPoint = '.';
    std::string_view groupSeparator = ",";
};
