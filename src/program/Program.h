#pragma once
#include <memory>

#include "core/parameters/ParameterInstaller.h"
#include "platform/partners/TestPartners.h"
#include "platform/random/Random.h"
#include "platform/ui/TouchFile.h"
#include "program/Options.h"
#include "program/TestCardView.h"
#include "publishing/debug/LogStore.h"

/// The running game, with a window or without. It opens the player's data and the first scene, and ends
/// everything in order.
class Program {
public:
    /// Throws a std::runtime_error of one line when the game can't start.
    explicit Program(const Options& options);
    ~Program();
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;

    /// One frame. Answers whether the game goes on.
    bool Step(double seconds);
    void Play(double seconds);
    /// Whether the player of `--touches` has done everything.
    bool IsTouchedOut() const { return !touches || touches->IsOver(); }
    /// Writes what happened so far. Answers whether it could.
    bool Report(const std::string& file) const;
    /// Whoever sits at a window answers the cards of the test services; without one they answer themselves.
    void ShowTestCards() { partners.cards.screen = &cardScreen; }

private:
    /// Makes each game of a process like the first. Comes before all else, and goes last.
    struct FreshStart {
        FreshStart();
        ~FreshStart();
    };

    void SetParameter(std::string_view name, std::string_view value) const;
    /// What is kept by car is loaded with the first car, over what was set before.
    Task<> SetByCar(std::vector<std::pair<std::string, std::string>> values) const;

    FreshStart freshStart;
    LogStore log;  // reports of problems also tell what was wrong with the save
    Random random;
    TestPartners partners;
    TestCardScreen cardScreen;
    QuillmereSDK::ParameterSystem::ParameterInstaller parameters;
    std::unique_ptr<TouchFile> touches;
    double started;
};
