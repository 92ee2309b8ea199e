#pragma once
#include <memory>
#include <vector>

class Asset;
class Container;

/// Binds the configuration assets of the core, which live as long as this.
class DataInstaller {
public:
    DataInstaller();
    ~DataInstaller();
    void InstallBindings(Container& container);

private:
    template <class T, class... Contracts>
    void Bind(Container& container, const char* key);

    std::vector<std::shared_ptr<Asset>> assets;
};
