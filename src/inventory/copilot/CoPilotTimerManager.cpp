/*
 * Runs the co-pilot through ready, helping and resting, and opens a short window for an ad when
 * his first help ends. The state is two end times and a few flags; Tick compares them with the
 * clock once a second and tells the hub what changed. Invitations, ads and extensions come in as
 * hub events and move the same end times, mostly through HelpUntil. The state is saved to
 * Preferences when it changes phase, on pause and on disabling, and LoadState works out from it
 * what happened in between.
 */
#include <algorithm>

#include "core/hub/InventoryEventManager.h"
#include "core/interfaces/IAdManager.h"
#include "inventory/InventoryLogger.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"
#include "platform/storage/Preferences.h"
#include "platform/time/Clock.h"

using InventoryHub = InventorySystem::InventoryEventManager;
using Managers::IAdManager;

namespace InventorySystem {

/// When a co-pilot may be invited, and how long he helps. After that he rests; for the first seconds of it an
/// ad brings him back, once. Help and rest go on while the game is closed.
class CoPilotTimerManager final : public Component {
public:
    double activeDurationMinutes = 3;
    double cooldownDurationMinutes = 30;
    double extraCoPilotTimeAvailableDurationSeconds = 30;
    double extraCoPilotDurationMinutes = 4;
    FIELDS(activeDurationMinutes, cooldownDurationMinutes, extraCoPilotTimeAvailableDurationSeconds,
           extraCoPilotDurationMinutes)

private:
    void OnEnabled() override {
        Listen(InventoryHub::OnCoPilotInvited, &CoPilotTimerManager::StartActiveTimer);
        Listen(InventoryHub::IsCoPilotReadyToInvite, [this] { return _isReadyToInvite; });
        Listen(InventoryHub::GetCoPilotTimes, [this]() -> CoPilotTimes {
            const TimeSpan extraTime = TimeSpan::FromSeconds(_extraTimeLeft);
            return {.active = Remaining(_activeEndTime),
                    .cooldown = Remaining(_cooldownEndTime),
                    .extraTime = IsExtraTimeAvailable() ? std::optional(extraTime) : std::nullopt};
        });
        // Holding stops the count but leaves the window open, so a rest that ends meanwhile waits
        // in Tick until the window is closed.
        Listen(InventoryHub::HoldExtraTime, [this](bool isHeld) { _isExtraTimeHeld = isHeld; });
        Listen(InventoryHub::ExtendActiveTime, &CoPilotTimerManager::ExtendActiveTime);
        Listen(IAdManager::OnBeforeRewardedDisplayed, &CoPilotTimerManager::OnBeforeAdDisplayed);
        Listen(IAdManager::OnBeforeInterstitialDisplayed, &CoPilotTimerManager::OnBeforeAdDisplayed);
        Listen(IAdManager::OnRewardedHidden, &CoPilotTimerManager::OnAdHidden);
        Listen(IAdManager::OnInterstitialHidden, &CoPilotTimerManager::OnAdHidden);
        // The first load waits for OnStarted. Later enablings load here what OnDisabled saved, so
        // the time spent disabled counts too.
        if (_isLoaded) LoadState();
    }
    void OnStarted() override {
        _isLoaded = true;
        LoadState();
    }
    void OnDisabled() override {
        // Before the first load the members are still empty, and saving them would wipe the stored
        // times.
        if (_isLoaded) SaveState();
    }
    void OnApplicationPause(bool paused) override {
        if (paused && _isLoaded) SaveState();
    }

    void OnFrame() override {
        _sinceTick += Clock::Delta();
        if (_sinceTick < 1) return;
        // Keeps the fraction: after 1.02 seconds, 0.02 count towards the next tick. A long frame
        // gives one tick now and the others in the frames that follow.
        _sinceTick -= 1;
        Tick();
    }

    /// Once a second.
    void Tick() {
        // Set while an ad covers a running help time. Without this stop the end time would pass
        // behind the ad.
        if (_remainingActiveTimeAtAdStart) return;
        const DateTime now = Clock::UtcNow();
        // Counted before the active time is checked, so a window that EndActiveTime opens in this
        // tick loses its first second only in the next one.
        if (IsExtraTimeAvailable() && !_isExtraTimeHeld) CountExtraTime();
        if (_activeEndTime && now >= *_activeEndTime) EndActiveTime();
        // An open window holds back readiness even when the rest is over; otherwise the ad offer
        // and the invitation would stand side by side.
        if (_cooldownEndTime && now >= *_cooldownEndTime && !IsExtraTimeAvailable()) {
            InventoryHub::CoPilotOnCooldownEnded();
            SetReadyToInvite();
        }
        if (_isReadyToInvite)
            CountReadyTime();
        else
            InventoryHub::OnCoPilotTimeChanged(Remaining(_activeEndTime), Remaining(_cooldownEndTime));
    }

    static std::optional<TimeSpan> Remaining(const std::optional<DateTime>& end) {
        if (!end) return {};
        // An end that has just passed gives zero, so listeners get no negative time.
        return std::max(*end - Clock::UtcNow(), TimeSpan());
    }
    static DateTime In(double minutes) { return Clock::UtcNow() + TimeSpan::FromMinutes(minutes); }

    // Ready. After a while of nobody being invited, others are on offer.

    void SetReadyToInvite() {
        // Both end times are cleared and saved before the event goes out, so a listener that asks
        // for the times finds the new state.
        _isReadyToInvite = true;
        _activeTimeExtendedOnce = false;
        _activeEndTime = _cooldownEndTime = {};
        _readySeconds = 0;
        SaveState();
        InventoryHub::OnCoPilotReadyToInvite();
    }
    void CountReadyTime() {
        // While the invite panel is open the counter is not even raised, so the choice does not
        // change under the player's eyes. Otherwise the 300th tick brings others and the count
        // starts again.
        if (InventoryHub::IsCoPilotInvitePanelOpen() || ++_readySeconds < patience) return;
        _readySeconds = 0;
        InventoryHub::RefreshCoPilots();
    }

    // Helping.

    void StartActiveTimer() {
        // ExtendActiveTime raises the same event after clearing the flag. Without this return the
        // regular 3 minutes would replace the 4 it has just set.
        if (!_isReadyToInvite) return;  // brought back by an ad
        _isReadyToInvite = false;
        HelpUntil(In(activeDurationMinutes));
    }
    // Sets the end of the help and drops any rest, which keeps at most one of the two end times
    // set.
    void HelpUntil(DateTime end) {
        _activeEndTime = end;
        _cooldownEndTime = {};
        SaveState();
        InventoryHub::OnCoPilotTimeChanged(Remaining(_activeEndTime), {});
    }
    void EndActiveTime() {
        InventoryLogger::Log("The CoPilot's time has ended");
        _activeEndTime = {};
        // The rest starts at once, so the window for the ad is part of it: by default the first 30
        // seconds of 30 minutes.
        _cooldownEndTime = In(cooldownDurationMinutes);
        // Help that an ad brought back opens no second window; others are put on offer straight
        // away.
        if (_activeTimeExtendedOnce) {
            InventoryHub::RefreshCoPilots();
            InventoryHub::CoPilotOnActiveTimeEndedAfterExtraTime();
        } else {
            SetExtraTimeAvailable(true);
            _extraTimeLeft = extraCoPilotTimeAvailableDurationSeconds;
            InventoryHub::OnExtraTimeAvailableStateChanged(true);
            InventoryHub::OnAvailableExtraTimeCooldownTimeChanged(TimeSpan::FromSeconds(_extraTimeLeft));
        }
        SaveState();
        InventoryHub::OnAttributesUpdated();
    }

    // Extra time.

    static constexpr const char* extraTimeKey = "ExtraCoPilotTimeAvailable";
    // The flag lives in Preferences and not in a member, so LoadState can tell that a window was
    // open when the game closed.
    static bool IsExtraTimeAvailable() { return Preferences::GetInt(extraTimeKey) == 1; }
    static void SetExtraTimeAvailable(bool isAvailable) {
        Preferences::Set(extraTimeKey, isAvailable ? 1 : 0);
    }

    void CountExtraTime() {
        // From 30 seconds, 29 ticks announce 29 down to 1 and the 30th closes the window. The flag
        // is cleared before the refresh, so listeners already see it closed.
        _extraTimeLeft -= 1;
        if (_extraTimeLeft > 0)
            return InventoryHub::OnAvailableExtraTimeCooldownTimeChanged(
                TimeSpan::FromSeconds(_extraTimeLeft));
        SetExtraTimeAvailable(false);
        InventoryHub::RefreshCoPilots();
        InventoryHub::OnExtraTimeAvailableStateChanged(false);
    }
    void ExtendActiveTime(const CoPilotData& coPilot) {
        InventoryLogger::Log("The CoPilot comes back for {} minutes", extraCoPilotDurationMinutes);
        // Help is still running, so the minutes are added to its end: 1 minute left becomes 5 by
        // default.
        if (_activeEndTime)  // another ad was faster
            return HelpUntil(*_activeEndTime + TimeSpan::FromMinutes(extraCoPilotDurationMinutes));
        // Once the window has closed, others have been put on offer, so the given co-pilot must be
        // fetched first. This has to be asked before the flag is cleared below.
        if (!IsExtraTimeAvailable()) InventoryHub::BringCoPilotBack(coPilot);
        _isReadyToInvite = false;
        SetExtraTimeAvailable(false);
        _activeTimeExtendedOnce = true;
        HelpUntil(In(extraCoPilotDurationMinutes));
        InventoryHub::OnExtraTimeAvailableStateChanged(false);
        InventoryHub::OnCoPilotInvited();
        InventoryHub::OnAttributesUpdated();
    }

    // While an ad is on the screen, nobody's time runs out.

    void OnBeforeAdDisplayed() { _remainingActiveTimeAtAdStart = Remaining(_activeEndTime); }
    void OnAdHidden() {
        // Taking the value out also lets Tick go on. The end is set anew from now: 2 minutes left
        // before the ad are 2 minutes after it, however long it ran.
        const auto remaining = std::exchange(_remainingActiveTimeAtAdStart, std::nullopt);
        if (remaining && _activeEndTime) HelpUntil(Clock::UtcNow() + *remaining);
        InventoryHub::OnAttributesUpdated();
    }

    // What outlives the game. Times are those of the device's clock, to the second.

    static constexpr const char* activeKey = "ActiveEndTimeKey";
    static constexpr const char* cooldownKey = "CooldownEndTimeKey";
    static constexpr const char* readyKey = "IsReadyToInviteKey";
    static constexpr const char* logoutKey = "LastLogoutTimestampKey";

    // Stores local time as text, which Read turns back. No time deletes the key, so an old end
    // cannot come back at the next load.
    static void Write(const char* key, const std::optional<DateTime>& time) {
        time ? Preferences::Set(key, time->ToLocal().Format("yyyy-MM-dd,HH:mm:ss"))
             : Preferences::Delete(key);
    }
    /// None when there is none, or no time.
    static std::optional<DateTime> Read(const char* key) {
        std::string text(Preferences::GetText(key));
        // Write puts a comma between day and time; it becomes a space before parsing.
        std::ranges::replace(text, ',', ' ');
        const std::optional<DateTime> time = DateTime::Parse(text);
        return time ? std::optional(time->FromLocal()) : std::nullopt;
    }

    void SaveState() const {
        Write(activeKey, _activeEndTime);
        Write(cooldownKey, _cooldownEndTime);
        Preferences::Set(readyKey, _isReadyToInvite ? 1 : 0);
        // Stamped at each save, so it tells when the state was last written, not only when the
        // game was left.
        Write(logoutKey, Clock::UtcNow());
    }

    // Rebuilds the phase from the saved end times: first caps them, then ends a help that ran out,
    // then a rest that ran out, and becomes ready if neither is left.
    void LoadState() {
        const DateTime now = Clock::UtcNow();
        // Must be read first, since SetReadyToInvite and SaveState below overwrite it with the
        // present time.
        const std::optional<DateTime> logout = Read(logoutKey);
        // However wrong the device's clock was, nobody is away for years.
        _activeEndTime = std::min(
            Read(activeKey), std::optional(In(std::max(activeDurationMinutes, extraCoPilotDurationMinutes))));
        // An empty optional compares less than any time, so std::min keeps none as none. A rest
        // that seems to end in 5 hours is cut to 30 minutes from now by default.
        _cooldownEndTime = std::min(Read(cooldownKey), std::optional(In(cooldownDurationMinutes)));
        _isReadyToInvite = false;
        // The seconds left are not saved, so a window does not go on after a load. It is closed,
        // and others take the place of the co-pilot who waited in it.
        bool areOthersOnOffer = IsExtraTimeAvailable();
        SetExtraTimeAvailable(false);
        // The rest counts from the end of the help, not from now. If he stopped 10 minutes ago, 20
        // of 30 minutes remain; if 40 minutes ago, the next check clears the rest as well.
        if (_activeEndTime && now >= *_activeEndTime) {
            if (!_cooldownEndTime)
                _cooldownEndTime = *_activeEndTime + TimeSpan::FromMinutes(cooldownDurationMinutes);
            _activeEndTime = {};
            areOthersOnOffer = true;
        }
        if (_cooldownEndTime && now >= *_cooldownEndTime) _cooldownEndTime = {};
        if (!_activeEndTime && !_cooldownEndTime) {
            SetReadyToInvite();
            // An absence counts like waiting in CountReadyTime: after 300 seconds away, others are
            // on offer.
            if (logout && now - *logout >= TimeSpan::FromSeconds(patience)) areOthersOnOffer = true;
        }
        SaveState();
        if (areOthersOnOffer) InventoryHub::RefreshCoPilots();
        InventoryHub::OnAttributesUpdated();
    }

    static constexpr int patience = 300;  // seconds until others are on offer

    std::optional<DateTime> _activeEndTime, _cooldownEndTime;  // one of them, or none
    std::optional<TimeSpan> _remainingActiveTimeAtAdStart;
    double _extraTimeLeft = 0;  // seconds
    float _sinceTick = 0;
    int _readySeconds = 0;
    bool _isReadyToInvite = false;
    bool _activeTimeExtendedOnce = false;
    bool _isExtraTimeHeld = false;
    bool _isLoaded = false;
};
REGISTER(CoPilotTimerManager)

}  // namespace InventorySystem
