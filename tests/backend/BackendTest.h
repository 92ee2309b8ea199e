/*
 * Sets up a local service and a client pointed at it, for tests to build on. Each sign-in route
 * answers with a session under its own name, so a user id or token tells which route was taken. A
 * test may replace these answers through On. Requests and events pile up here for the tests to
 * compare.
 */
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "TestService.h"
#include "backend/client/VessikClient.h"
#include "backend/game/VessikAuth.h"
#include "core/hub/PipwhistleAPI.h"
#include "platform/app/Frame.h"
#include "platform/log/Log.h"
#include "platform/partners/TestPartners.h"
#include "platform/storage/Credentials.h"
#include "platform/storage/Preferences.h"

/// A backend on this machine, and a player who may sign in there.
struct BackendTest : testing::Test {
    BackendTest() {
        service.On("POST /v1/account/session/refresh", {{.body = Session("refreshed")}});
        service.On("POST /v1/account/authenticate/playgames", {{.body = Session("social")}});
        service.On("POST /v1/account/authenticate/device", {{.body = Session("guest")}});
        // The empty route answers whatever has no answer of its own.
        service.On("", {{}});
        PipwhistleAPI::TrackCustomEvent.Add(this, &BackendTest::OnEvent);
    }

    static std::string Session(std::string_view name) {
        return Text::Format(R"({"access_token":"{0}-access","refresh_token":"{0}-refresh","user_id":"{0}"})",
                            name);
    }
    void OnEvent(std::string_view name, const OrderedMap<std::string, std::string>& parameters) {
        events.push_back(std::string(name) + " " + parameters.Get("success"));
    }
    /// The last words of the routes that were asked since the last time.
    std::string Asked() {
        // Only what follows the last slash counts: "PUT /v1/storage" gives "storage". seen moves
        // past each request, so none is told twice.
        std::string words;
        const std::vector<TestService::Request> requests = service.Requests();
        for (; seen < requests.size(); seen++) {
            const std::string& route = requests[seen].route;
            words += (words.empty() ? "" : " ") + route.substr(route.rfind('/') + 1);
        }
        return words;
    }

    LogCapture log;
    TestService service;
    TestPartners partners;
    // Reads service.url, so the service has to be declared before it.
    VessikFramework::VessikClient client{service.url, VessikFramework::WebRequestHandler(1)};
    std::vector<std::string> events;
    size_t seen = 0;
};
