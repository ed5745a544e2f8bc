#include "quarrow/economy/wallet/PriceTag.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/utilities/StringExtensions.h"
#include "quarrow/core/utilities/Utils.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/toolkit/ui/Buttons.h"
#include "quarrow/toolkit/ui/CostlyButton.h"

namespace Features::Economy {

void PriceTag::Show(std::string words, CurrencyType currency, int price) {
    words_ = std::move(words);
    currency_ = currency;
    price_ = price;
    Refresh();
}

void PriceTag::OnEnabled() {
    if (!wallet_) return;
    Refresh();
    changes_ = wallet_->OnChange.Subscribe([this](const Transaction&) { Refresh(); });
}

void PriceTag::Refresh() {
    if (words_.empty()) return;
    const CurrencyData* row = configProvider_->Get<CurrencyConfig>().TryGet(currency_);
    std::string amount = Infrastructure::Utils::GetSpaceSeparatedNumberString(price_);
    if (!wallet_->IsEnough(currency_, price_)) amount = Infrastructure::ToColor(amount, "#FF6075");
    button_.SetText(fmt::format("{}  <sprite name={}> {}", words_, row ? row->iconName : "", amount));
}

PriceTag& AddPriceTag(Infrastructure::GameButton& button) {
    button.Object().Add<Infrastructure::CostlyButton>();
    return button.Object().Add<PriceTag>(button);
}

}  // namespace Features::Economy
