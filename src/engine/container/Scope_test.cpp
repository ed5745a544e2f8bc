#include "engine/container/Scope.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"

namespace Engine {
namespace {

struct ISpeaks {
    virtual ~ISpeaks() = default;
    virtual std::string Say() const = 0;
};
struct IUnused {
    virtual ~IUnused() = default;
};
struct Config {
    std::string word = "hello";
};
struct Speaker : ISpeaks {
    explicit Speaker(Config& config) : config(config) {}
    std::string Say() const override { return config.word; }
    Config& config;
};
struct Parrot : ISpeaks {
    Parrot(const Speaker& teacher, IUnused* missing, int& times)
        : teacher(teacher), missing(missing), times(times) {}
    std::string Say() const override {
        std::string text;
        for (int i = 0; i < times; ++i) text += teacher.Say();
        return text;
    }
    const Speaker& teacher;
    IUnused* missing;
    int times;
};
struct Choir {
    explicit Choir(const Collection<ISpeaks>& voices) : voices(voices) {}
    const Collection<ISpeaks>& voices;
};
struct Screen {
    void Construct(ISpeaks& voice, Scope& scope) {
        said = voice.Say();
        home = &scope;
    }
    std::string said;
    Scope* home = nullptr;
};

using Contracts = TypeList<IUnused, ISpeaks>;

TEST(Scope, HandsConstructorsWhatTheyName) {
    Scope scope([](ScopeBuilder& services) {
        services.Register<Config>();
        services.Register<Speaker>().AsImplemented(Contracts{});
        services.Register<Parrot>().AsImplemented(Contracts{}).WithValue(2);
        services.Register<Choir>();
    });
    EXPECT_EQ(scope.Resolve<Parrot>().Say(), "hellohello");
    EXPECT_EQ(scope.Resolve<Parrot>().missing, nullptr);
    auto& voices = scope.Resolve<Choir>().voices;
    ASSERT_EQ(voices.size(), 2u);
    EXPECT_EQ(voices[0], &scope.Resolve<Speaker>());
    Screen screen;
    scope.Inject(screen);
    EXPECT_EQ(screen.said, "hellohello");  // the latest registration holds
    EXPECT_EQ(screen.home, &scope);
    int three = 3;
    EXPECT_EQ(scope.Make<Parrot>(three)->Say(), "hellohellohello");
}

TEST(Scope, MakesEagerServicesWithItself) {
    std::string said;
    Scope scope([&](ScopeBuilder& services) {
        services.RegisterNonLazy<Speaker>([&](Speaker& speaker) { said = speaker.Say(); });
        services.Register<Config>();
    });
    EXPECT_EQ(said, "hello");
}

TEST(Scope, ScopesBelowShareOrMakeTheirOwn) {
    struct Shared {};
    struct Own {};
    Scope root([](ScopeBuilder& services) {
        services.Register<Shared>();
        services.Register<Own>().Scoped();
    });
    Scope child([](ScopeBuilder&) {}, &root);
    EXPECT_EQ(&root.Resolve<Shared>(), &child.Resolve<Shared>());
    EXPECT_NE(&root.Resolve<Own>(), &child.Resolve<Own>());
    EXPECT_EQ(&child.Resolve<Own>(), &child.Resolve<Own>());
}

struct First {
    explicit First(std::string& heard) : heard(heard) {}
    ~First() { heard += '1'; }
    std::string& heard;
};
struct Second {
    Second(First&, std::string& heard) : heard(heard) {}
    ~Second() { heard += '2'; }
    std::string& heard;
};

TEST(Scope, ServicesGoBeforeWhatTheyNeeded) {
    std::string heard;
    {
        Scope scope([&](ScopeBuilder& services) {
            services.Instance(heard);
            services.Register<Second>();
            services.Register<First>();
        });
        scope.Resolve<Second>();
    }
    EXPECT_EQ(heard, "21");
}

struct Hen;
struct Egg {
    explicit Egg(Hen&) {}
};
struct Hen {
    explicit Hen(Egg&) {}
};

std::string ErrorOf(const std::function<void()>& call) {
    try {
        call();
    } catch (const ContainerError& error) {
        return error.what();
    }
    return "";
}

TEST(Scope, NamesWhatIsMissingOrCircular) {
    Scope scope([](ScopeBuilder& services) {
        services.Register<Speaker>();
        services.Register<Hen>();
        services.Register<Egg>();
    });
    LogRecorder log;
    EXPECT_NE(ErrorOf([&] { scope.Resolve<Speaker>(); }).find("Speaker is not there"), std::string::npos);
    EXPECT_TRUE(log.Contains("Speaker needs")) << log.Take();
    EXPECT_NE(ErrorOf([&] { scope.Resolve<Hen>(); }), "");
    EXPECT_TRUE(log.Contains("Hen needs Egg needs Hen: a circle")) << log.Take();
}

TEST(Scope, LeavesOutWhatCantBeMade) {
    struct Faulty : ISpeaks {
        explicit Faulty(int& times) { std::vector<int>().at(++times); }
        std::string Say() const override { return ""; }
    };
    int times = 0;
    Scope scope([&](ScopeBuilder& services) {
        services.Instance(times);
        services.Register<Config>();
        services.Register<Faulty>().As<ISpeaks>();
        services.Register<Speaker>().As<ISpeaks>();
    });
    LogRecorder log;
    EXPECT_EQ(scope.ResolveAll<ISpeaks>().size(), 1u);
    EXPECT_EQ(scope.TryResolve<Faulty>(), nullptr);
    EXPECT_EQ(times, 1);
    EXPECT_TRUE(log.Contains("Faulty can't be made")) << log.Take();
    // What a scope needs stops it.
    auto demanding = [](ScopeBuilder& services) { services.RegisterNonLazy<Speaker>(); };
    EXPECT_THROW(Scope{demanding}, ContainerError);
}

}  // namespace
}  // namespace Engine
