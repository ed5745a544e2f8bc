#include "quarrow/shop/ShopOfferRows.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/economy/rewards/TextKeys.h"
#include "quarrow/shop/TextKeys.h"
#include "quarrow/social/profile/PlayerProfileController.h"
#include "quarrow/social/profile/ProfilePicture.h"
#include "quarrow/toolkit/lists/ScrollElementList.h"
#include "quarrow/toolkit/ui/CostlyButton.h"
#include "quarrow/toolkit/ui/TextKeys.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::ShopUi {

using namespace Engine;
using namespace Infrastructure;
using namespace PurchaseSystem;
using Economy::PurchaseRewardType;
using Economy::RewardItemVisualData;
using Rewards = std::vector<RewardItemVisualData>;

namespace {

constexpr float Width = 1008, RowHeight = 176, SaleHeight = 240, BundleHeight = 460, HeadingHeight = 84;
constexpr float PriceWidth = 290;

// More coins for more money. What isn't a plain coin stands alone.
void AddPile(SceneObject& parent, const RewardItemVisualData& reward) {
    constexpr Vec2 Places[] = {{-46, -8}, {46, -8}, {0, 10}, {-24, -24}, {24, -24}};
    if (reward.icon != "coin") {
        Place(AddIcon(parent, reward.icon, 116)).On(Spot::Middle);
        return;
    }
    const int amount = reward.amount;
    const int count = amount < 500 ? 1 : amount < 3000 ? 2 : amount < 9000 ? 3 : 5;
    for (int i = 0; i < count; ++i) {
        Vec2 place = count == 1 ? Vec2(0, 0) : count == 2 ? Vec2(i ? 24 : -24, i ? 6 : -6) : Places[i];
        Place(AddIcon(parent, "coin", 92)).On(Spot::Middle, place);
    }
}

SceneObject& AddWindow(SceneObject& parent, Vec2 size, Vec2 place, Style::SlotKind kind) {
    SceneObject& window = Place(parent.AddChild("Picture")).Size(size).In(Spot::Left, place);
    window.Add<Shape>([kind](Painter& paint, const Rect& rect) { Style::Slot(paint, rect, kind); })
        .SetRaycastTarget(false);
    return window;
}

void AddPrice(ShopOfferScrollElement& row, const PurchaseOfferUiDatasource& offer, Vec2 spot, Vec2 place) {
    const bool isFree = offer.offerType == OfferType::RewardedAd;
    GameButton& button =
        AddButton(row.Object(), {.tone = isFree ? Tone::Yellow : Tone::Green,
                                 .size = Style::M,
                                 .width = PriceWidth,
                                 .text = isFree ? TextOf(LocKeys::Common::Free) : offer.priceString,
                                 .picture = isFree ? "ad" : ""});
    button.Object().SetName("Buy " + EnumName(offer.id));
    if (!isFree) button.Object().Add<CostlyButton>();
    Place(button).In(spot, place);
    if (offer.IsUsedUp()) {
        button.SetPicture({});
        button.SetInteractable(false);
        row.SetTimer(button.Label());
        return;
    }
    row.SetBuyButton(button);
    if (offer.oldPriceString.empty()) return;
    const bool isOnCard = spot == Spot::Right;
    Sign& oldPrice =
        AddOldPrice(row.Object(), offer.oldPriceString, isOnCard ? Style::SoftInk : Style::White);
    Place(oldPrice).In(spot, place + Vec2(-70, isOnCard ? 94 : 140));
}

void AddTimer(ShopOfferScrollElement& row, Vec2 place) {
    Counter& timer = AddCounter(row.Object(), {.picture = "time-up", .width = 280, .height = 64});
    Place(timer).In(Spot::TopRight, place);
    row.SetTimer(timer.Label());
}

void AddRibbon(SceneObject& row, const PurchaseOfferUiDatasource& offer) {
    if (offer.salePercent > 0) {
        Place(AddFlag(row, fmt::format("{}%", offer.salePercent))).On(Spot::TopLeft, {110, 4});
        return;
    }
    if (!offer.isBestPrice && !offer.isPopular) return;
    Sign& flag = AddFlag(
        row, TextOf(offer.isBestPrice ? LocKeys::Purchase::BestPrice : LocKeys::Purchase::PopularOffer));
    Place(flag).On(Spot::TopLeft, {offer.isBestPrice ? 165.0f : 360.0f, 4});
}

void AddHeading(ShopOfferScrollElement& row, const PurchaseOfferUiDatasource& offer,
                const std::string& title) {
    Place(row).Size(Width, HeadingHeight);
    Text& text = AddText(row.Object(), title,
                         {.size = 58,
                          .letters = Letters::White,
                          .color = Style::ColorsOf(Tone::Purple).outline,
                          .align = AlignX::Left});
    Place(text).Fill({16, 16, 0, 0});
    if (offer.salePercent == 0) return;
    Place(AddFlag(row.Object(), fmt::format("{}%", offer.salePercent))).In(Spot::Right, {-320, 0});
    AddTimer(row, {-16, -10});
}

// What a reward holds beside its items: pictures and amounts.
std::vector<std::pair<const char*, std::string>> PerksOf(const Economy::ComplexReward& reward) {
    std::vector<std::pair<const char*, std::string>> perks;
    if (reward.noAdsIncluded) perks.emplace_back("no-ads", "");
    if (reward.fullSeasonPassPremium) perks.emplace_back("pass", "");
    if (reward.additionalMaxLifeReward.HasValue())
        perks.emplace_back("life", fmt::format("+{}", reward.additionalMaxLifeReward.amount));
    if (reward.goldProfile) perks.emplace_back("premium", "");
    return perks;
}

// The coloured box of a bundle; gives back its name.
Text& AddBox(ShopOfferScrollElement& row, const PurchaseOfferUiDatasource& offer, const std::string& title) {
    const bool isSuperDiscount = offer.purchaseOfferUiType == PurchaseOfferUiType::SuperDiscount;
    row.Object().Add<Shape>([tone = offer.tone](Painter& paint, const Rect& rect) {
        paint.Shadow(rect, 56, Style::ShadowM);
        paint.Box(rect,
                  {.fill = Style::ColorsOf(tone).face, .radius = 56, .line = 7, .lineColor = Style::White});
    });
    if (isSuperDiscount) AddTimer(row, {-44, -36});
    return AddText(row.Object(), title,
                   {.size = 62,
                    .letters = Letters::White,
                    .color = Style::ColorsOf(offer.tone).outline,
                    .align = AlignX::Left});
}

void AddBundle(ShopOfferScrollElement& row, const PurchaseOfferUiDatasource& offer, const std::string& title,
               const Rewards& rewards) {
    Place(row).Size(Width, BundleHeight);
    Place(AddBox(row, offer, title)).FillTop(90, {48, 48, 44, 0});

    constexpr float Left = 44, Foot = 40, PictureWidth = 284, PictureHeight = 284, Gap = 16;
    float left = Left;
    std::vector<std::pair<std::string, std::string>> cells;
    if (offer.purchaseOfferUiType == PurchaseOfferUiType::SeasonPassOffer) {
        SceneObject& window =
            AddWindow(row.Object(), {PictureWidth, PictureHeight}, {}, Style::SlotKind::Premium);
        Place(window).In(Spot::BottomLeft, {left, Foot});
        auto& picture = PlayerProfile::AddProfilePicture(window, 204);
        Place(picture).On(Spot::Middle, {0, 30});
        Text& name = AddText(window, {}, {.size = Style::HeadingText});
        Place(name).FillBottom(64, {12, 12, 0, 10});
        row.SetPortrait(picture, name);
        left += PictureWidth + Gap;
    }
    for (const RewardItemVisualData& reward : rewards) {
        if (reward.rewardType == PurchaseRewardType::Currency) {
            SceneObject& coins =
                AddWindow(row.Object(), {PictureWidth, PictureHeight}, {}, Style::SlotKind::Premium);
            Place(coins).In(Spot::BottomLeft, {left, Foot});
            SceneObject& pile = Place(coins.AddChild("Pile")).Size(1).On(Spot::Middle, {0, 36});
            pile.GetTransform().SetLocalScale(1.25f);
            AddPile(pile, reward);
            Place(AddText(coins, reward.amountText, {.size = 62, .letters = Letters::Coins}))
                .FillBottom(90, {8, 8, 0, 8});
            left += PictureWidth + Gap;
            continue;
        }
        cells.emplace_back(reward.icon, reward.amountText);
    }
    for (const auto& [picture, amount] : PerksOf(offer.complexReward)) cells.emplace_back(picture, amount);
    // A square as high as the picture beside them, however many they are.
    size_t perSide = 2;
    while (perSide * perSide < cells.size()) ++perSide;
    const float step = (PictureHeight + Gap) / static_cast<float>(perSide);
    for (size_t i = 0; i < cells.size(); ++i) {
        const auto& [picture, amount] = cells[i];
        Slot& slot = AddSlot(row.Object(), {.size = step - Gap, .picture = picture, .amount = amount});
        Place(slot).In(Spot::BottomLeft, {left + static_cast<float>(i % perSide) * step,
                                          Foot + static_cast<float>(perSide - 1 - i / perSide) * step});
    }
    AddPrice(row, offer, Spot::BottomRight, {-44, Foot + 10});
}

void AddPack(ShopOfferScrollElement& row, const PurchaseOfferUiDatasource& offer, const std::string& title,
             const Rewards& rewards) {
    Place(row).Size(Width, offer.oldPriceString.empty() ? RowHeight : SaleHeight);
    row.Object().Add<Card>(Style::CardKind::Plain);
    SceneObject& picture = AddWindow(row.Object(), {208, 132}, {24, 0}, Style::SlotKind::Table);
    std::string text = title, note;
    TextSpec look{.size = 54, .align = AlignX::Left};
    if (offer.complexReward.noAdsIncluded) {
        AddIcon(picture, "no-ads", 116);
        note = TextOf(LocKeys::NoAdsRecommendation::NoAdsDescription);
    } else if (!rewards.empty()) {
        AddPile(picture, rewards[0]);
        text = rewards[0].amountText;
        look = {.size = 66, .letters = Letters::Coins, .align = AlignX::Left};
        if (offer.offerType == OfferType::RewardedAd)
            note = fmt::format("{}/{}", offer.maxLimit - offer.curLimit, offer.maxLimit);
    }
    constexpr float Left = 262, Right = PriceWidth + 48;
    Place(AddText(row.Object(), std::move(text), look))
        .Fill({Left, Right, note.empty() ? 0.0f : 18.0f, note.empty() ? 0.0f : 68.0f});
    if (!note.empty()) {
        Text& small = AddText(row.Object(), std::move(note),
                              {.size = Style::NoteText,
                               .color = Style::SoftInk,
                               .weight = Style::SemiBold,
                               .align = AlignX::Left});
        Place(small).FillBottom(50, {Left, Right, 0, 24});
    }
    AddPrice(row, offer, Spot::Right, {-28, offer.oldPriceString.empty() ? 0 : -36});
}

}  // namespace

void ShopOfferScrollElement::SetBuyButton(GameButton& button) {
    buyButton_ = button;
    click_ = button.OnClick.Subscribe([this] { HandleClick(); });
}

void ShopOfferScrollElement::SetPortrait(PlayerProfile::ProfilePicture& picture, Text& name) {
    picture_ = picture;
    name_ = name;
}

void ShopOfferScrollElement::ShowPlayer(const PlayerProfile::PlayerProfileController& player) {
    if (picture_) player.ShowInGold(*picture_, *name_);
}

void ShopOfferScrollElement::SetTimeRest(double seconds) {
    if (timer_) timer_->SetText(TimeUtils::GetTimeStringForWidget(seconds));
}

Sign& AddOldPrice(SceneObject& parent, std::string price, Color color) {
    Sign& sign = AddSign(parent, std::move(price),
                         {.height = 64, .padding = 12, .minWidth = 0, .paint = [](auto&&...) {}},
                         {.size = Style::HeadingText, .color = color});
    Place(sign.Object().AddChild("Line")).Fill().Add<Shape>([](Painter& paint, const Rect& rect) {
        constexpr float Thickness = 7;
        paint.Box({{rect.min.x, rect.Center().y - Thickness / 2}, {rect.size.x, Thickness}},
                  {.fill = Style::ColorsOf(Tone::Red).foot, .radius = Thickness});
    });
    return sign;
}

ShopOfferScrollElement& AddShopOffer(SceneObject& parent, const PurchaseOfferUiDatasource& offer,
                                     const Rewards& rewards) {
    const std::string id = EnumName(offer.id);
    SceneObject& object = Place(parent.AddChild(id));
    auto& row = object.Add<ShopOfferScrollElement>(offer);
    std::string title = TextOf(id);
    if (offer.offerGroup == OfferGroup::NoAds) {
        const bool isAlone = offer.purchaseOfferUiType == PurchaseOfferUiType::NoAds;
        title = TextOf(isAlone ? LocKeys::NoAds::NoAdsText : LocKeys::NoAds::NoAdsPlusText);
    }
    using enum PurchaseOfferUiType;
    switch (offer.purchaseOfferUiType) {
        case NoAdsHeader:
        case CurrencyHeader:
        case BestDealHeader:
        case BestDiscountHeader:
        case SpecialOfferHeader:
            AddHeading(row, offer, title);
            return row;
        case Currency:
        case NoAds:
        case RewardedCurrency:
            AddPack(row, offer, title, rewards);
            break;
        default:
            AddBundle(row, offer, title, rewards);
    }
    AddRibbon(object, offer);
    return row;
}

ShopOfferScrollElement& AddSmallShopOffer(SceneObject& parent, const PurchaseOfferUiDatasource& offer,
                                          const Rewards& rewards) {
    const std::string id = EnumName(offer.id);
    SceneObject& object = Place(parent.AddChild(id)).Size(SmallOfferSize);
    auto& row = object.Add<ShopOfferScrollElement>(offer);
    Place(AddBox(row, offer, TextOf(id))).FillTop(76, {44, 44, 28, 0});

    constexpr float Left = 40, Foot = 36, Gap = 14, Largest = 150;
    std::vector<std::pair<std::string, std::string>> cells;
    for (const RewardItemVisualData& reward : rewards) cells.emplace_back(reward.icon, reward.amountText);
    Economy::ComplexReward perks = offer.complexReward;
    const bool isPass = offer.purchaseOfferUiType == PurchaseOfferUiType::SeasonPassOffer;
    if (isPass) perks.goldProfile = false;  // the player sees it
    for (const auto& [picture, amount] : PerksOf(perks)) cells.emplace_back(picture, amount);
    const float room = SmallOfferSize.x - 2 * Left - PriceWidth - 2 * Gap;
    const auto count = static_cast<float>(cells.size() + isPass);
    const float size = std::min(Largest, (room - (count - 1) * Gap) / count);
    float left = Left;
    for (const auto& [picture, amount] : cells) {
        Slot& slot = AddSlot(object, {.size = size, .picture = picture, .amount = amount});
        Place(slot).In(Spot::BottomLeft, {left, Foot + (Largest - size) / 2});
        left += size + Gap;
    }
    if (isPass) {
        auto& picture = PlayerProfile::AddProfilePicture(object, size);
        Place(picture).In(Spot::BottomLeft, {left, Foot + (Largest - size) / 2});
        Text& name = AddText(object, {}, {.size = Style::RowText});
        Place(name).Size(PriceWidth + 2 * Left, 60).In(Spot::TopRight, {-Left / 2, -34});
        row.SetPortrait(picture, name);
    }
    AddPrice(row, offer, Spot::BottomRight, {-Left, Foot + (Largest - Style::M.height) / 2});
    return row;
}

}  // namespace Features::ShopUi
