#pragma once
#include "platform/injection/Container.h"

/// What a part of the game binds. It stands in a source file of that part and needs no other entry:
///
///     INSTALLER(RoadInstaller) {
///         container.Bind<IRoadBuilder>().New<RoadBuilder>();
///         BindAsset<RoadSetSO, IRoadSetProvider>(container, "GameSettings/RoadSet");
///     }
///
/// Installers run at the start of the program, in the order of their names. None may ask for what another
/// binds; `Eager` services can.
class Installer {
public:
    Installer(const char* name, void (*install)(Container& container));

    static void RunAll(Container& container);
    /// A single one, for a test that needs only a part of the game.
    static void Run(std::string_view name, Container& container);
};

#define INSTALLER(name)                                   \
    static void name(Container& container);               \
    static const Installer registered##name(#name, name); \
    static void name([[maybe_unused]] Container& container)
