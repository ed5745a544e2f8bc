// The application, the device and the player's session, as requests show them.
#include <unistd.h>

#include <filesystem>

#include "engine/net/Encoding.h"
#include "quarrow/backend_client/BackendFixture.h"
#include "quarrow/backend_client/base/DeviceIdentity.h"
#include "quarrow/backend_client/base/Errors.h"
#include "quarrow/backend_client/requests/DescribeRequest.h"

namespace Velmora::Services {
namespace {

using namespace GameServer;
using namespace testing;

TEST_F(BackendTest, TheFacadeKnowsWhoPlays) {
    auto log = std::make_shared<RecordingLogger>();
    std::string idfa = "00000000-0000-0000-0000-000000000000";
    auto initialize = [&](std::string appKey, std::function<std::string()> getIdfa) {
        VelmoraServices::Instance().Initialize({.appKey = std::move(appKey),
                                                .getIdfa = std::move(getIdfa),
                                                .getLevel = [this] { return level; },
                                                .logger = log,
                                                .network = &network});
    };
    initialize(settings.appKey, [&idfa] { return idfa; });
    // This start has no getIdfa and would log a warning if it went through. The log stays empty
    // because Initialize returns at once when a chain exists.
    initialize("a second start", {});
    EXPECT_EQ(log->text, "");
    VelmoraServices::Instance().ChangeAppKey("another");
    EXPECT_EQ(VelmoraServices::Instance().AppKey(), "another");
    EXPECT_EQ(VelmoraServices::Instance().Idfa(), "") << "this id means: not to be recognised";
    // The getter holds idfa by reference and is asked at each call, so the new value shows without
    // another start.
    idfa = "known now";
    EXPECT_EQ(VelmoraServices::Instance().Idfa(), idfa);
    EXPECT_EQ(VelmoraServices::Instance().GetLevel(), 12);
    EXPECT_NO_THROW(LogIn()) << "requests keep the key of the start";

    VelmoraServices::Instance().Shutdown();
    // Shutdown clears the changed key as well, so none is left to return.
    EXPECT_THROW(VelmoraServices::Instance().GetRequiredAppKey(), std::logic_error);
    initialize(settings.appKey, {});
    // After Shutdown the start is a real one, and the missing getIdfa is now reported.
    EXPECT_THAT(log->text, EndsWith("\nIdfa not specified.\n"));
}

TEST(VelmoraServices, NeedsToBeStarted) {
    // An object of its own, so that the shared instance and what other tests did to it play no
    // part.
    VelmoraServices services;
    EXPECT_THROW(services.Initialize({}), Exceptions::ArgumentNullException);
    Engine::FrameClock clock;
    Engine::TaskLoop loop(clock);
    // The call itself doesn't throw: the coroutine keeps the error in its task, and Result brings
    // it out.
    auto task = services.ExecuteRequestAsync(GetUsersRequest());
    EXPECT_THAT([&] { task.Result(); },
                ThrowsMessage<std::logic_error>(StrEq("VelmoraServices are not initialized!")));
}

TEST(DeviceIdentity, IsMadeOnceAndReadableByItsOwnerOnly) {
    // The process id in the name keeps test runs at the same time out of each other's folder.
    std::string folder = TempDir() + "identity_" + std::to_string(::getpid()), file = folder + "/id";
    std::string id = LoadDeviceId(file);
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(LoadDeviceId(file), id);
    EXPECT_EQ(std::filesystem::status(file).permissions(),
              std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    // The id file is no folder, so nothing can be created below it. The caller still gets a full
    // id.
    EXPECT_EQ(LoadDeviceId(file + "/below").size(), 32u) << "on a full disk as well";
    std::filesystem::remove_all(folder);
    EXPECT_NE(LoadDeviceId(file), id);
    std::filesystem::remove_all(folder);
}

TEST(Session, ReadsItsTokens) {
    // Builds the three parts of a token, of which only the middle one carries data.
    auto token = [](const std::string& payload) { return "x." + Engine::ToBase64(payload) + ".y"; };
    Session session(token(R"({"exp":86400,"usn":"ann","uid":7,"vrs":{"a":1,"b":"x"}})"), "", true);
    // 86400 s is exactly one day after the start of 1970. The uid, given as the number 7, is read
    // as text.
    EXPECT_EQ(session.expireTime, Engine::DateTime(1970, 1, 2));
    EXPECT_EQ(session.userId, "7");
    // The empty refresh token counts as expired; the later one runs until 2100.
    EXPECT_TRUE(session.HasRefreshExpired());
    session.Refresh(token(R"({"exp":1,"usn":"ann","uid":"7"})"), token(R"({"exp":4102444800})"));
    EXPECT_EQ(session.vars["a"], "1") << "what a later token leaves out stays";
    EXPECT_FALSE(session.HasRefreshExpired());
    // Real tokens are in the web's base64.
    std::string web = token(R"({"exp":1,"usn":"?>?>~~","uid":"7"})");
    // Without one of these characters in the token, the replacements below would change nothing
    // and prove nothing.
    ASSERT_NE(web.find_first_of("+/"), std::string::npos);
    std::ranges::replace(web, '+', '-');
    std::ranges::replace(web, '/', '_');
    EXPECT_EQ(Session(web, "", false).username, "?>?>~~");
    // In turn: no parts at all, a middle that isn't base64, a payload that is no object, a missing
    // uid, and a time beyond any date.
    for (const std::string& broken :
         {std::string("nothing"), std::string("a.&&&.c"), token("[]"), token(R"({"exp":1,"usn":"a"})"),
          token(R"({"exp":1e300,"usn":"a","uid":"b"})")}) {
        EXPECT_ANY_THROW(Session(broken, "", false)) << broken;
    }
}

}  // namespace
}  // namespace Velmora::Services
