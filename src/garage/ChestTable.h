#pragma once
#include "core/interfaces/IGameSettingsProvider.h"

/// Which of three variants of a table counts, by the chest experiment that the player takes part in.
template <class Table>
Table& ByChestTable(const Interfaces::IGameSettingsProvider& settings, Table& usual, Table& tierA,
                    Table& tierB) {
    if (settings.ChestTierA() || settings.ChestTierC()) return tierA;
    return settings.ChestTierB() ? tierB : usual;
}
