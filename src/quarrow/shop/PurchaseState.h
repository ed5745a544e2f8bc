// What the save record keeps of purchases.
#pragma once

#include "engine/base/DateTime.h"
#include "engine/json/JsonFields.h"
#include "quarrow/words/OfferWords.h"

namespace Infrastructure::PurchaseSystem {

ENGINE_ENUM(ProgressState, int32_t, initiated = 0,
            completed = 1);  // the player has it, the store has still to hear of that

struct InAppInProgress {
    OfferId inAppOfferId{};
    ProgressState progressState{};
    OpeningMethod openingMethod = OpeningMethod::Yourself;
    std::string source;
    std::string purchaseToken;  // of a completed one

    static constexpr auto Fields() {
        using Engine::Field;
        using D = InAppInProgress;
        return Engine::FieldList(Field("inAppOfferId", &D::inAppOfferId),
                                 Field("progressState", &D::progressState),
                                 Field("openingMethod", &D::openingMethod), Field("source", &D::source),
                                 Field("purchaseToken", &D::purchaseToken, Engine::LeaveOutEmpty));
    }
};

struct PurchasedInAppData {
    OfferId inAppOfferId{};
    Engine::DateTime dateTime;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("inAppOfferId", &PurchasedInAppData::inAppOfferId),
                                 Field("dateTime", &PurchasedInAppData::dateTime));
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

    static constexpr auto Fields() {
        using Engine::Field;
        using D = PurchaseState;
        return Engine::FieldList(Field("cumulativeSpendedUsd", &D::cumulativeSpendedUsd),
                                 Field("inAppsInProgress", &D::inAppsInProgress),
                                 Field("purchasedInAppDataList", &D::purchasedInAppDataList),
                                 Field("lod", &D::limitedOffers), Field("stc", &D::seenThisCycle));
    }
};

}  // namespace Infrastructure::PurchaseSystem
