/*
 * Downloads packs from a service on this machine and checks what then can be loaded. The fixture
 * points the settings at the service; Offer sets the catalog and the file behind it, and Update
 * runs one check and returns its statuses as a line of text, which the tests compare. What was
 * fetched stays in the packs folder, so a later Update in the same test builds on it.
 */
#include "assets/RemoteContent.h"

#include "ContentTest.h"
#include "Damager.h"
#include "TestService.h"
#include "platform/app/Frame.h"
#include "platform/assets/RemotePacks.h"
#include "platform/assets/Template.h"
#include "platform/log/Log.h"
#include "platform/storage/Settings.h"
#include "platform/text/Digest.h"

namespace {

struct RemoteContentTest : ContentTest {
    RemoteContentTest() {
        RemotePacks::Open(folder / "packs");
        Settings::Read(R"({"content": {"address": ")" + service.url + "\"}}", "test");
    }
    // The size is that of the content in each case, so a test can make the digest alone wrong.
    static std::string Catalog(const std::string& file, const std::string& content,
                               const std::string& digest) {
        return R"({"New": [{"file": ")" + file + R"(", "size": )" + std::to_string(content.size()) +
               R"(, "digest": ")" + digest + "\"}]}";
    }
    /// The pack "New" consists of this file.
    void Offer(const std::string& file, const std::string& content, const std::string& digest) {
        service.On("GET /catalog.json", {{.body = Catalog(file, content, digest)}});
        service.On("GET /" + file, {{.body = content}});
    }
    /// How a download goes, status by status.
    std::string Update(const std::vector<std::string>& packs, CancelToken token = {}) {
        std::string told;
        RemoteContent::CheckAndDownload(
            packs, [&](RemoteContentStatus status, float) { told += std::string(NameOf(status)) + " "; },
            [&](const std::string& pack, float bytes) {
                told += pack + " " + std::to_string(int(bytes)) + " ";
            },
            token)
            .Forget();
        // The callbacks write to told, which lives only in this call, so the check has to end
        // within these ten frames.
        for (int frame = 0; frame < 10; frame++) Frame::Run(0.02);
        return told;
    }
    const std::string content = R"({ "type": "Template" })";
    TestService service;
};

}  // namespace

TEST_F(RemoteContentTest, AFolderThatCannotBeEnteredHasNoPacks) {
    std::filesystem::create_directories(folder);
    // The target is relative to the link's own folder, so the link points to itself and cannot be
    // followed.
    std::filesystem::create_symlink("packs", folder / "packs");  // leads nowhere, also for root
    EXPECT_FALSE(Assets::Exists("cars/New"));
}

TEST_F(RemoteContentTest, APackIsFetchedOnceAndFound) {
    EXPECT_EQ(Update({}), "Checking UpToDate ");
    EXPECT_FALSE(Assets::Exists("new/Thing"));
    Offer("new/Thing.json", content, Digest(content));
    // 22 is the length of content in bytes.
    EXPECT_EQ(Update({"New"}), "Checking UpdateAvailable Downloading New 22 Downloaded ");
    EXPECT_TRUE(Assets::Load<Template>("new/Thing"));
    EXPECT_EQ(Update({"New"}), "Checking UpToDate ");
    EXPECT_EQ(service.Requests("GET /new/Thing.json").size(), 1u);
    // A pack that is already there is up to date even when the catalog cannot be had.
    service.On("GET /catalog.json", {{.status = 503}});
    EXPECT_EQ(Update({"New"}), "Checking UpToDate ");
}

TEST_F(RemoteContentTest, WhatIsNotAsTheCatalogSaysIsNotUsed) {
    const LogCapture quiet;
    // The size is right and only the digest is not, so this shows after the download, and the file
    // must not be found.
    Offer("new/Thing.json", content, Digest("something else"));
    EXPECT_EQ(Update({"New"}), "Checking UpdateAvailable Downloading Error ");
    EXPECT_FALSE(Assets::Exists("new/Thing"));
    // Paths that climb out, start at the root or are empty are refused while checking, before any
    // download.
    for (const char* file : {"../../escaped.json", "/tmp/escaped.json", ""}) {
        Offer(file, content, Digest(content));
        EXPECT_EQ(Update({"New"}), "Checking Error ") << file;
    }
    EXPECT_EQ(Update({"Unknown"}), "Checking Error ");

    CancelSource source;
    source.Cancel();
    EXPECT_EQ(Update({"New"}, source.Token()), "Checking Cancelled ");
}

TEST_F(RemoteContentTest, ADamagedCatalogBringsNothingElse) {
    const LogCapture quiet;
    // Answers each other route with the right content, so a catalog whose file name was damaged
    // can still lead to a complete download, under that other name.
    service.On("", {{.body = content}});
    std::filesystem::create_directories(folder);
    for (const int seed : Damager::Seeds(20)) {
        const std::string damaged = Damager(seed).Damage(Catalog("new/Thing.json", content, Digest(content)));
        service.On("GET /catalog.json", {{.body = damaged}});
        const std::string told = Update({"New"});
        // UpToDate can come once an earlier seed has brought the pack, as it stays on disk between
        // the rounds.
        EXPECT_TRUE(told.ends_with("Error ") || told.ends_with("Downloaded ") || told.ends_with("UpToDate "))
            << damaged << told;
        for (const auto& entry : std::filesystem::directory_iterator(folder))
            EXPECT_EQ(entry.path().filename(), "packs") << damaged;
    }
}
