// What the save record keeps of purchases.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/json/JsonFields.h"
#include "quarrow/publisher_sdk/StoreRecords.h"
#include "quarrow/words/OfferWords.h"

namespace Infrastructure::PurchaseSystem {

ENGINE_ENUM(ProgressState, int32_t, initiated = 0,
            completed = 1);  // only older games wrote it, of what the player had received

// Started in the store, and not received.
struct InAppInProgress {
    OfferId inAppOfferId{};
    ProgressState progressState{};
    OpeningMethod openingMethod = OpeningMethod::Yourself;
    std::string source;
    bool isUnknown = false;  // after a later start the store had nothing of it
    int number = 0;          // counts the purchases of this run

    static constexpr size_t NotSaved = 1;  // the number
    static constexpr auto Fields() {
        using Engine::Field;
        using D = InAppInProgress;
        return Engine::FieldList(Field("inAppOfferId", &D::inAppOfferId),
                                 Field("progressState", &D::progressState),
                                 Field("openingMethod", &D::openingMethod), Field("source", &D::source),
                                 Field("unknown", &D::isUnknown, Engine::LeaveOutEmpty));
    }
};

struct PurchasedInAppData {
    OfferId inAppOfferId{};
    Engine::DateTime dateTime;
    std::string transaction;  // the store's name of it; older games didn't write it

    bool operator==(const PurchasedInAppData&) const = default;
    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(
            Field("inAppOfferId", &PurchasedInAppData::inAppOfferId),
            Field("dateTime", &PurchasedInAppData::dateTime),
            Field("transaction", &PurchasedInAppData::transaction, Engine::LeaveOutEmpty));
    }
};

struct LimitedOfferData {
    OfferId offerId{};
    int32_t count = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("offerId", &LimitedOfferData::offerId),
                                 Field("count", &LimitedOfferData::count));
    }
};

struct PurchaseState {
    float cumulativeSpendedUsd = 0;
    std::vector<InAppInProgress> inAppsInProgress;
    std::vector<PurchasedInAppData> purchasedInAppDataList;
    std::vector<LimitedOfferData> limitedOffers;  // how often each was taken since its cycle began
    std::vector<OfferId> seenThisCycle;
    // The store's names of all purchases that the player has received. It may tell of any of them again.
    std::vector<std::string> given;
    // Bought in another game of this player, which was given up for this one: still to be given here.
    std::vector<PurchasedInAppData> moved;
    std::vector<OfferId> olderMoved;  // the same, as older games wrote it

    bool WasGiven(const TNPurchasedProduct& purchase) const {
        auto isKnown = [this](const std::string& name) {
            return !name.empty() && std::ranges::count(given, name) > 0;
        };
        return isKnown(purchase.transactionId) || isKnown(purchase.purchaseToken);
    }
    std::vector<PurchasedInAppData> TakeMoved() {
        for (OfferId offer : std::exchange(olderMoved, {})) moved.push_back({.inAppOfferId = offer});
        return std::exchange(moved, {});
    }
    // Either of its names.
    static const std::string& NameOf(const TNPurchasedProduct& purchase) {
        return purchase.transactionId.empty() ? purchase.purchaseToken : purchase.transactionId;
    }
    // False for a purchase without a name.
    bool NoteGiven(const TNPurchasedProduct& purchase) {
        for (const std::string& name : {purchase.transactionId, purchase.purchaseToken}) {
            if (!name.empty()) given.push_back(name);
        }
        return !purchase.transactionId.empty() || !purchase.purchaseToken.empty();
    }

    static constexpr auto Fields() {
        using Engine::Field;
        using D = PurchaseState;
        return Engine::FieldList(Field("cumulativeSpendedUsd", &D::cumulativeSpendedUsd),
                                 Field("inAppsInProgress", &D::inAppsInProgress),
                                 Field("purchasedInAppDataList", &D::purchasedInAppDataList),
                                 Field("lod", &D::limitedOffers), Field("stc", &D::seenThisCycle),
                                 Field("given", &D::given, Engine::LeaveOutEmpty),
                                 Field("movedOver", &D::moved, Engine::LeaveOutEmpty),
                                 Field("moved", &D::olderMoved, Engine::LeaveOutEmpty));
    }
};

}  // namespace Infrastructure::PurchaseSystem
