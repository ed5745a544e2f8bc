#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/toolkit/assets/AssetResolveException.h"
#include "quarrow/toolkit/assets/Instantiator.h"

namespace Infrastructure {
namespace {

using namespace Engine;
using testing::HasSubstr;

// An asset that comes from far away: it is here when `arrival` is.
struct FarAsset {
    Completion<std::shared_ptr<const std::string>> arrival;
    int loads = 0;

    void AddTo(AssetCatalogue& catalogue, const std::string& key) {
        catalogue.Add<std::string>(key, [this]() -> Task<std::shared_ptr<const std::string>> {
            ++loads;
            co_return co_await arrival.Wait();
        });
    }
};

struct AssetProviderTest : testing::Test {
    // The text once it is there, or why it isn't.
    Task<> Load(std::string& answer, std::string key, CancellationToken token = {}) {
        try {
            answer = *co_await provider.AddressableLoadAssetAsync<std::string>(key, token);
        } catch (...) {
            answer = DescribeException(std::current_exception());
        }
    }

    FrameClock clock;
    TaskLoop loop{clock};
    AssetCatalogue catalogue;
    AssetProvider provider{catalogue};
    FarAsset letter;
    TaskScope work;
};

TEST_F(AssetProviderTest, AllWhoAskShareOneLoadAndHoldAReferenceEach) {
    letter.AddTo(catalogue, "Letter");
    std::string first, second, third;
    CancellationSource source;
    work.Run(Load(first, "Letter"));
    work.Run(Load(second, "Letter", source.Token()));
    EXPECT_EQ(provider.GetRefCount("Letter"), 2);
    source.Cancel();
    loop.Tick();
    EXPECT_THAT(second, HasSubstr("cancelled"));
    EXPECT_EQ(provider.GetRefCount("Letter"), 1);

    letter.arrival.SetResult(std::make_shared<const std::string>("Hello"));
    EXPECT_EQ(first, "Hello");
    work.Run(Load(third, "Letter"));
    EXPECT_EQ(third, "Hello");
    EXPECT_EQ(letter.loads, 1);

    // Read again only after its last reference has gone.
    provider.ReleaseAsset("Letter");
    provider.ReleaseAsset("Letter");
    provider.ReleaseAsset("Letter");
    EXPECT_EQ(provider.GetRefCount("Letter"), 0);
    work.Run(Load(third, "Letter"));
    EXPECT_EQ(letter.loads, 2);
    provider.Deinitialize();
    EXPECT_EQ(provider.GetRefCount("Letter"), 0);

    // A load that ends after its scope holds no reference.
    FarAsset parcel;
    parcel.AddTo(catalogue, "Parcel");
    work.Run(Load(first, "Parcel"));
    provider.Deinitialize();
    work.Run(Load(second, "Parcel"));
    parcel.arrival.SetResult(std::make_shared<const std::string>("Socks"));
    EXPECT_THAT(first, HasSubstr("Addressable asset result is null"));
    EXPECT_EQ(second, "Socks");
    EXPECT_EQ(provider.GetRefCount("Parcel"), 1);
}

TEST_F(AssetProviderTest, ResourcesAreThereAtOnceAndKept) {
    int loads = 0;
    catalogue.Add<std::string>("Note", [&]() -> Task<std::shared_ptr<const std::string>> {
        co_return std::make_shared<const std::string>(std::to_string(++loads));
    });
    letter.AddTo(catalogue, "Letter");
    const std::string& note = provider.ResourcesLoadAsset<std::string>("Note");
    provider.ReleaseAsset("Note");
    EXPECT_EQ(&provider.ResourcesLoadAsset<std::string>("Note"), &note);
    EXPECT_EQ(note, "1");

    auto messageOf = [&](const std::string& path) -> std::string {
        try {
            provider.ResourcesLoadAsset<int>(path);
        } catch (const AssetResolveException& error) {
            return error.BodyText();
        }
        return "none";
    };
    EXPECT_THAT(messageOf("Note"),
                HasSubstr("Cached resource asset type mismatch. Actual type: 'basic_string"));
    EXPECT_EQ(messageOf(""), "Path is not valid: null or empty");
    EXPECT_THAT(messageOf("Letter"), HasSubstr("none without waiting"));
    EXPECT_THAT(messageOf("Nowhere"), HasSubstr("There is no template at the path"));
}

TEST_F(AssetProviderTest, FailuresSayWhoAskedForWhatAndHoldNothing) {
    letter.AddTo(catalogue, "Letter");
    catalogue.Add<int>("Number",
                       []() -> Task<std::shared_ptr<const int>> { co_return std::make_shared<int>(1); });
    catalogue.Add<std::string>("Nothing",
                               []() -> Task<std::shared_ptr<const std::string>> { co_return nullptr; });
    letter.arrival.SetError(std::make_exception_ptr(std::runtime_error("no network")));
    for (auto [key, message] :
         {std::pair<std::string, std::string>{"",
                                              "[AssetProvider] Msg: 'AssetGUID is not valid: null or empty'. "
                                              "AssetTypeRequested: 'basic_string"},
          {"Shop", "[AssetProvider] Msg: 'Addressable with key is not found in locators'. Key: 'Shop'. "},
          {"Number", "Addressable asset type mismatch. Actual type: 'int'"},
          {"Nothing", "Addressable asset result is null"},
          {"Letter", "Addressable asset load failed"}}) {
        std::string answer;
        work.Run(Load(answer, key));
        EXPECT_THAT(answer, HasSubstr(message));
        EXPECT_EQ(provider.GetRefCount(key), 0) << key;
    }
    std::string answer;
    work.Run(Load(answer, "Letter"));
    EXPECT_THAT(answer, HasSubstr("<- runtime_error: no network"));
}

// ---- Instantiator

struct Bell {
    int rings = 0;
};
class Door final : public Component {
public:
    void Construct(Bell& bell) { bell_ = &bell; }
    void OnCreated() override { ++bell_->rings; }

private:
    Bell* bell_ = nullptr;
};
Door& BuildDoor(SceneObject& object, Bell& bell) {
    object.GetTransform().SetLocalPosition({float(bell.rings), 0, 0});
    return object.Add<Door>();
}

TEST(InstantiatorTest, NothingRunsBeforeTheServicesAreThere) {
    FrameClock clock;
    World world(clock);
    SceneObject& room = world.AddRoot("Room");
    Bell bell;
    AssetCatalogue catalogue;
    catalogue.Add(BuildDoor);
    catalogue.Add("Wall", ObjectTemplate("Wall", [](SceneObject&) {}));
    catalogue.Add("Broken",
                  ObjectTemplate("Broken", [](SceneObject&) { throw std::runtime_error("no wood"); }));
    Scope services([&](ScopeBuilder& list) {
        list.Instance(bell);
        list.Instance(catalogue);
        list.Register<AssetProvider>().Scoped();
        list.Register<Instantiator>().Scoped();
    });
    auto& instantiator = services.Resolve<Instantiator>();

    Door& door = instantiator.Instantiate<Door>(BuildDoor, room);
    EXPECT_EQ(bell.rings, 1);
    instantiator.Instantiate<Door>(BuildDoor, room, {.isActive = false});
    EXPECT_EQ(bell.rings, 1);
    Ref<Door> far =
        instantiator.InstantiateAsync<Door>("Door", room, {.pose = ObjectPose{.at = {5, 0, 0}}}).Result();
    EXPECT_EQ(bell.rings, 2);
    EXPECT_EQ(far->GetTransform().Position().x, 5);
    EXPECT_EQ(door.GetTransform().Position().x, 0);

    // What fails leaves no object and no reference behind.
    auto& provider = services.Resolve<AssetProvider>();
    EXPECT_EQ(provider.GetRefCount("Door"), 1);
    world.EndFrame();
    const size_t objects = room.Children().size();
    for (const char* key : {"Wall", "Broken"}) {
        EXPECT_THROW(instantiator.InstantiateAsync<Door>(key, room).Result(), AssetResolveException);
        EXPECT_EQ(provider.GetRefCount(key), 0);
    }
    world.EndFrame();
    EXPECT_EQ(room.Children().size(), objects);
    EXPECT_NE(instantiator.InstantiateAsync<SceneObject>("Wall", room).Result(), nullptr);
}

}  // namespace
}  // namespace Infrastructure
