#pragma once
#include <optional>
#include <string>
#include <string_view>

/// Small texts by key, a file each, which the services around the game keep apart from its saves.
class KeyFiles {
public:
    /// All of them stand in this folder. Before that, and in tests, they stay in memory.
    static void Open(const std::string& folder);

    /// The file of a key is called "prefixkey.json", whatever it holds.
    explicit constexpr KeyFiles(const char* prefix) : prefix(prefix) {}

    std::optional<std::string> Get(std::string_view key) const;
    std::string Get(std::string_view key, std::string_view otherwise) const {
        return Get(key).value_or(std::string(otherwise));
    }
    /// What is no "True" or "False" counts as false.
    bool GetBool(std::string_view key, bool otherwise) const;
    void Set(std::string_view key, std::string_view text) const;
    void SetBool(std::string_view key, bool value) const;
    void Delete(std::string_view key) const;

private:
    std::string NameOf(std::string_view key) const;
    const char* prefix;
};
