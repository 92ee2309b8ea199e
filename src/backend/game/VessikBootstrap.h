#pragma once
#include <memory>

#include "backend/client/VessikClient.h"
#include "backend/game/VessikAuth.h"
#include "core/interfaces/IVessikBootstrap.h"
#include "core/util/Singleton.h"
#include "platform/assets/Asset.h"

class VessikSaveMirror;
class VessikSettings;

/// Brings the backend up, once in a run of the game. It stays idle unless the remote configuration wants a
/// cloud save.
class VessikBootstrap : public RaceMechanics::Scripts::Extensions::Singleton<VessikBootstrap>,
                        public IVessikBootstrap {
public:
    AssetRef<VessikSettings> settings;
    Ref<VessikSaveMirror> saveMirror;
    int bootTimeoutSeconds = 120;  // of game time, for the precondition
    FIELDS(settings, saveMirror, bootTimeoutSeconds)

    void Initialize() override;
    void Boot(std::function<bool()> precondition) override;

    bool IsReady() const { return Auth && Auth->IsReady(); }
    // None before `Initialize`.
    std::unique_ptr<VessikFramework::VessikClient> Client;
    std::unique_ptr<VessikAuth> Auth;

private:
    void OnEnabled() override;
    Task<> BootRoutine(std::function<bool()> precondition);
    Task<bool> SignInAsync();
    void OnStaminaReport(int levelId, int staminaLevel);
    Task<> WriteStaminaRecord(int levelId, int staminaLevel, CancelToken token);

    Inject<ISignIn> signIn{this};
    CancelSource staminaReport;  // a newer one takes the place of an older one that still waits
};
