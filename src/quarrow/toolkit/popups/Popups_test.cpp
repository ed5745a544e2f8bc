#include <gmock/gmock.h>

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/core/time/PauseService.h"
#include "quarrow/toolkit/assets/AssetResolveException.h"
#include "quarrow/toolkit/popups/OpenCloseAnimator.h"
#include "quarrow/toolkit/popups/PopupFixture.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/popups/PopupOpenedListener.h"
#include "quarrow/toolkit/ui/CostlyButton.h"

namespace Infrastructure {
namespace {

using namespace Engine;

// Notes down its hooks.
class NotingPopup : public PopupBase {
public:
    std::string heard;
    bool hasNothingToShow = false;

private:
    void OnBeginOpen() override {
        heard += "begin-open ";
        if (hasNothingToShow) Close();
    }
    void OnFinishOpen() override { heard += "finish-open "; }
    void OnBeginClose() override { heard += "begin-close "; }
    void OnFinishClose() override { heard += "finish-close "; }
};
class PlainPopup final : public NotingPopup {};  // comes and goes at once
class OnceOnlyPopup final : public PopupBase {
    bool IsDisposeOnClosed() const override { return true; }
};
class CountdownPopup final : public TimerPopup {
public:
    using TimerPopup::TimerPopup;
    void Update() override { UpdateTimer(); }
};

NotingPopup& BuildNoting(SceneObject& popup) {
    SceneObject& content = AddPopupContent(popup);
    for (float x : {-200.0f, 200.0f}) {
        SceneObject& close = Place(content.AddChild("Close")).On(Spot::Middle, {x, 0});
        close.Add<TapArea>();
        close.Add<Button>();
        close.Add<PopupCloseButton>();
    }
    return popup.Add<NotingPopup>();
}
PlainPopup& BuildPlain(SceneObject& popup) {
    return popup.Add<PlainPopup>();
}
OnceOnlyPopup& BuildOnceOnly(SceneObject& popup) {
    AddPopupContent(popup);  // thrown away from within its closing animation
    return popup.Add<OnceOnlyPopup>();
}
// Something to tap, for nothing and for coins; a popup without an animation.
class ShopOfTwo final : public PopupBase {
public:
    int looks = 0, purchases = 0;

private:
    void OnInitialize() override {
        Count("Look", looks);
        Count("Buy", purchases);
    }
    void Count(const char* button, int& clicks) {
        clicks_ += Object().FindChild(button)->Get<Button>().OnClick.Subscribe([&clicks] { ++clicks; });
    }
    Subscriptions clicks_;
};
ShopOfTwo& BuildShopOfTwo(SceneObject& popup) {
    Place(popup).Fill();
    for (auto [name, x] : {std::pair{"Look", -200.0f}, {"Buy", 200.0f}}) {
        SceneObject& button = Place(popup.AddChild(name)).Size(200).On(Spot::Middle, {x, 0});
        button.Add<TapArea>();
        button.Add<Button>();
    }
    popup.FindChild("Buy")->Add<CostlyButton>();
    return popup.Add<ShopOfTwo>();
}
CountdownPopup& BuildCountdown(SceneObject& popup) {
    return popup.Add<CountdownPopup>(popup.AddChild("Time").Add<Text>());
}

struct PopupsTest : testing::Test, PopupFixture {
    PopupsTest() {
        assets.Add(BuildNoting);
        assets.Add(BuildPlain);
        assets.Add(BuildOnceOnly);
        assets.Add(BuildShopOfTwo);
        assets.Add(BuildCountdown);
        states = popups.OnChangeState.Subscribe([this](PopupBase& popup, PopupState state) {
            told += fmt::format("{}:{} ", popup.Object().Name(), EnumName(state));
        });
    }
    std::string Told() { return std::exchange(told, {}); }
    InputService& AddInputService() {
        auto& service = world.AddRoot("Input").Add<InputService>(ui, input);
        service.Construct(configs);
        service.Initialize();
        return service;
    }

    std::string told;
    Subscription states;
};

TEST_F(PopupsTest, OpensAndClosesAgainAndAgain) {
    clock.SetTimeScale(0);  // popups live while the game stands still
    auto& popup = Open<NotingPopup>();
    for (int time = 0; time < 2; ++time) {
        popup.Open();  // is opening already
        EXPECT_EQ(Told(), "NotingPopup:BeginOpen ");
        EXPECT_TRUE(popups.IsPopupOpened<NotingPopup>());
        EXPECT_FALSE(popups.IsPopupOpened<PopupBase>());
        Pass(0.5f);
        EXPECT_EQ(Told(), "NotingPopup:Opened ");
        EXPECT_EQ(popup.Object().FindChild("Content")->GetTransform().LocalScale().x, 1);

        Tap(*popup.Object().FindChild("Content")->Children()[static_cast<size_t>(time)]);
        popup.Close();
        EXPECT_EQ(Told(), "NotingPopup:BeginClose NotingPopup:Closed ");
        EXPECT_EQ(std::exchange(popup.heard, {}), "begin-open finish-open begin-close finish-close ");
        EXPECT_FALSE(popup.Object().ActiveSelf());
        EXPECT_EQ(&Open<NotingPopup>(), &popup);
    }
    // Closed while it opens.
    Pass(0.1f);
    popup.Close();
    popup.Close();
    popup.Open();
    Pass(1);
    EXPECT_EQ(Told(), "NotingPopup:BeginOpen NotingPopup:BeginClose NotingPopup:Closed ");
    // At once, also when a scene ends.
    Open<PlainPopup>();
    popup.Open();
    Told();
    popups.CloseActivePopups();
    EXPECT_EQ(Told(), "PlainPopup:BeginClose PlainPopup:Closed NotingPopup:BeginClose NotingPopup:Closed ");
    EXPECT_FALSE(popups.IsAnyOpened());
    Pass(1);
    EXPECT_EQ(Told(), "");
}

TEST_F(PopupsTest, OneThatClosesTakesNoTap) {
    auto& popup = Open<NotingPopup>();
    Pass(0.5f);
    SceneObject& buy = Place(popup.Object().FindChild("Content")->AddChild("Buy")).Size(200);
    buy.Add<TapArea>();
    int bought = 0;
    Subscription clicks = buy.Add<Button>().OnClick.Subscribe([&] {
        ++bought;
        popup.Close();
    });
    TestScreen::Tap(buy);
    TestScreen::Tap(buy);
    EXPECT_TRUE(popup.Object().IsActive());
    EXPECT_EQ(bought, 1);
    Pass(0.5f);
    popup.Open();
    Pass(0.5f);
    TestScreen::Tap(buy);
    EXPECT_EQ(bought, 2);
}

TEST_F(PopupsTest, WhatHasJustComeIntoViewIsNotTappedByMistake) {
    auto& shop = Get<ShopOfTwo>();
    // Of somebody who taps all the time.
    auto secondsUntilTaken = [&](int& clicks, const char* button) {
        const int before = clicks;
        const double start = clock.UnscaledTime();
        while (clicks == before && clock.UnscaledTime() < start + 3)
            TestScreen::Tap(*shop.Object().FindChild(button));
        return clock.UnscaledTime() - start;
    };
    auto expectHold = [&](const char* when, const std::function<void()>& comesIntoView) {
        SCOPED_TRACE(when);
        comesIntoView();
        EXPECT_NEAR(secondsUntilTaken(shop.looks, "Look"), 0.37, 0.05);
        Pass(1);
        EXPECT_LT(secondsUntilTaken(shop.looks, "Look"), 0.05) << "then it answers at once";
        comesIntoView();
        EXPECT_NEAR(secondsUntilTaken(shop.purchases, "Buy"), 0.82, 0.05);
    };
    auto& above = Get<NotingPopup>();
    expectHold("opened", [&] {
        shop.Close();
        shop.Open();
    });
    expectHold("uncovered", [&] {
        above.Open();
        Pass(1);
        above.Close();
        while (above.IsOpened()) Frame();
    });
    expectHold("an opening above it was cancelled", [&] {
        CancellationSource source;
        work.Run(above.OpenAsync(source.Token()));
        Pass(0.1f);
        source.Cancel();
    });

    above.Open();
    shop.Close();
    shop.Open();
    Pass(1);
    above.Close();
    Pass(0.3f);
    EXPECT_LT(secondsUntilTaken(shop.purchases, "Buy"), 0.05) << "it has been in view all the time";

    // A frame that took long has shown nothing, nor has a phone in a pocket.
    shop.HoldTaps();
    Frame(5);
    TestScreen::Tap(*shop.Object().FindChild("Look"));
    EXPECT_GT(secondsUntilTaken(shop.looks, "Look"), 0.15);
}

TEST_F(PopupsTest, OneThatStillClosesOpensAgainWhenItHasClosed) {
    auto& popup = Open<NotingPopup>();
    Pass(0.5f);
    popup.Close();
    Told();
    work.Run([](PopupService& service) -> Task<> { co_await service.OpenAsync<NotingPopup>(); }(popups));
    Pass(1);
    EXPECT_EQ(Told(), "NotingPopup:Closed NotingPopup:BeginOpen NotingPopup:Opened ");
    EXPECT_TRUE(popup.IsOpened());
}

TEST_F(PopupsTest, OneThatIsClosedWhileItBeginsToOpenStaysClosed) {
    auto check = [&](NotingPopup& popup) {
        SCOPED_TRACE(popup.Object().Name());
        auto openInVain = [&] {
            popup.Open();
            Pass(1);
            EXPECT_FALSE(popup.Object().ActiveSelf());
            EXPECT_FALSE(popups.IsAnyOpened());
            EXPECT_EQ(Told().find("Opened"), std::string::npos);
        };
        Subscription closer = popup.OnChangeState.Subscribe([&](PopupBase&, PopupState state) {
            if (state == PopupState::BeginOpen) popup.Close();
        });
        openInVain();
        closer.Dispose();
        popup.hasNothingToShow = true;
        openInVain();
        popup.hasNothingToShow = false;
        popup.Open();
        Pass(1);
        EXPECT_TRUE(popup.IsOpened());
        popup.Close();
        Pass(1);
        EXPECT_FALSE(popup.Object().ActiveSelf());
        Told();
    };
    check(Get<NotingPopup>());
    check(Get<PlainPopup>());
}

TEST_F(PopupsTest, WhoAwaitsTheOpeningGoesOnHoweverItEnds) {
    std::string ends;
    auto open = [&](PopupBase& popup, CancellationToken token) -> Task<> {
        try {
            co_await popup.OpenAsync(token);
            ends += "open ";
        } catch (const OperationCancelled&) {
            ends += "cancelled ";
        }
    };
    auto& popup = Get<NotingPopup>();
    work.Run(open(popup, {}));
    EXPECT_EQ(ends, "");
    Pass(0.5f);
    EXPECT_EQ(std::exchange(ends, {}), "open ");

    popup.InstantClose();
    work.Run(open(popup, {}));
    Pass(0.1f);
    popup.Close();
    EXPECT_EQ(std::exchange(ends, {}), "open ");
    Pass(0.5f);
    work.Run(open(popup, {}));
    Pass(0.1f);
    popups.CloseActivePopups();
    EXPECT_EQ(std::exchange(ends, {}), "open ");

    Told();
    CancellationSource source;
    work.Run(open(popup, source.Token()));
    Pass(0.1f);
    source.Cancel();
    EXPECT_EQ(ends, "cancelled ");
    EXPECT_EQ(Told(), "NotingPopup:BeginOpen NotingPopup:Closed ");
    EXPECT_FALSE(popup.Object().ActiveSelf());

    // A cancelled closing jumps to its end.
    popup.Open();
    Pass(0.5f);
    CancellationSource closing;
    Told();
    work.Run(popup.CloseAsync(closing.Token()));
    Pass(0.05f);
    closing.Cancel();
    EXPECT_EQ(Told(), "NotingPopup:BeginClose NotingPopup:Closed ");
    EXPECT_FALSE(popup.Object().ActiveSelf());
}

TEST_F(PopupsTest, APopupIsKeptUnlessItIsForOneUse) {
    Open<PlainPopup>().Close();
    EXPECT_EQ(provider.GetRefCount("PlainPopup"), 1);
    Ref<PlainPopup> plain = Get<PlainPopup>();
    popups.Dispose(*plain);
    Frame();
    EXPECT_FALSE(plain);
    EXPECT_EQ(provider.GetRefCount("PlainPopup"), 0);
    Open<PlainPopup>();

    Ref<OnceOnlyPopup> once = Open<OnceOnlyPopup>();
    Pass(0.5f);
    once->Close();
    Pass(0.5f);
    EXPECT_FALSE(once);
    EXPECT_EQ(provider.GetRefCount("OnceOnlyPopup"), 0);
}

TEST_F(PopupsTest, AMissingOrWrongPopupIsNamedAndTheGameGoesOn) {
    EXPECT_EQ(popups.GetAsync<PlainPopup>("").Result(), nullptr);
    EXPECT_EQ(popups.OpenAsync<PlainPopup>("").Result(), nullptr);
    EXPECT_TRUE(log.Contains("Cannot get null guid"));
    EXPECT_TRUE(log.Contains("Cannot open null guid"));
    auto messageOf = [](auto task) -> std::string {
        try {
            task.Result();
        } catch (const AssetResolveException& error) {
            return DescribeException(std::current_exception());
        }
        return "no error";
    };
    EXPECT_THAT(
        messageOf(popups.OpenAsync<PlainPopup>("Shop")),
        testing::AllOf(testing::HasSubstr("[AssetProvider] Msg: 'Addressable component resolve failed'. "
                                          "Key: 'Shop'. AssetTypeRequested: 'PlainPopup'"),
                       testing::HasSubstr("Addressable with key is not found in locators")));
    EXPECT_THAT(messageOf(popups.OpenAsync<PlainPopup>("OnceOnlyPopup")),
                testing::HasSubstr("lacks the required"));
    Open<OnceOnlyPopup>();
    EXPECT_THAT(messageOf(popups.OpenAsync<PlainPopup>("OnceOnlyPopup")), testing::HasSubstr("another type"));
    EXPECT_EQ(provider.GetRefCount("OnceOnlyPopup"), 1);
    EXPECT_TRUE(Open<PlainPopup>().IsOpened());
}

TEST_F(PopupsTest, TheLevelStandsStillWhileAPopupIsOpen) {
    InputService& inputService = AddInputService();
    PauseService pause(clock);
    PopupOpenedListener listener(popups, inputService, pause);
    bool isRefused = true;
    Subscription refusal = popups.OnChangeState.Subscribe([&](PopupBase& popup, PopupState state) {
        if (isRefused && state == PopupState::BeginOpen) popup.InstantClose();
    });
    listener.Initialize();
    Open<PlainPopup>();
    EXPECT_EQ(clock.TimeScale(), 1);
    isRefused = false;

    auto& first = Open<NotingPopup>();
    auto& second = Open<PlainPopup>();
    EXPECT_EQ(clock.TimeScale(), 0);
    first.Close();
    Pass(0.5f);
    EXPECT_EQ(clock.TimeScale(), 0);
    second.Close();
    EXPECT_EQ(clock.TimeScale(), 1);

    // An opening that is cancelled gives the time back too.
    CancellationSource source;
    work.Run(first.OpenAsync(source.Token()));
    EXPECT_EQ(clock.TimeScale(), 0);
    source.Cancel();
    EXPECT_EQ(clock.TimeScale(), 1);
}

TEST_F(PopupsTest, AFingerThatComesWhileAPopupLeavesSteersAndTapsNothing) {
    InputService& inputService = AddInputService();
    PauseService pause(clock);
    PopupOpenedListener listener(popups, inputService, pause);
    listener.Initialize();
    SceneObject& booster =
        Place(mainUI.Hud().Object().AddChild("Booster")).Fill();  // wherever the finger lies
    booster.Add<TapArea>();
    int uses = 0;
    Subscription taps = booster.Add<Button>().OnClick.Subscribe([&] { ++uses; });

    auto& popup = Open<NotingPopup>();
    const Vec2 besideTheTray(540, 600), onItsButton(340, 960);
    for (Vec2 place : {besideTheTray, onItsButton}) {
        for (int finger : {0, 1}) {
            popup.Open();
            Pass(0.5f);
            if (finger == 1) Press({100, 100});  // the other thumb, which leaves first
            popup.Close();
            Press(place, finger);
            if (finger == 1) Release({100, 100});
            EXPECT_FALSE(inputService.HasInput());
            Pass(0.5f);
            EXPECT_TRUE(inputService.HasInput()) << place.x << " with finger " << finger;
            Move(place + Vec2(0, 300), finger);
            EXPECT_NEAR(inputService.Y(), 1, 0.01f);
            Release(place, finger);
            EXPECT_FALSE(inputService.HasInput());
        }
    }
    EXPECT_EQ(uses, 0);
}

TEST_F(PopupsTest, ACountdownShowsTheTimeThatIsLeft) {
    auto& popup = Open<CountdownPopup>();
    Text& time = popup.Object().FindChild("Time")->Get<Text>();
    Pass(0.5f);
    EXPECT_EQ(time.Value(), "");
    popup.SetTimeRest(90.5f);
    Frame();
    EXPECT_EQ(time.Value(), "01:30");
    Pass(2);
    EXPECT_EQ(time.Value(), "01:28");
}

}  // namespace
}  // namespace Infrastructure
