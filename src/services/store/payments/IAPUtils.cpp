/*
 * Converts dollar prices by a table of fixed rates and writes them out with the currency's symbol.
 * Both functions read the code and symbol from the singleton at each call, so a change of currency
 * shows in the next price. The text is built on the converted number, and PretendStore is one
 * place that sets the currency.
 */
#include "services/store/payments/IAPUtils.h"

#include "app/core/DebugUtil.h"
#include "engine/data/Format.h"

namespace Ferrunkit {

// What a dollar is in each currency.
// clang-format off
static constexpr std::pair<std::string_view, double> ExchangeRateTable[] = {
    {"USD", 1},                {"EUR", 0.749625187},      {"GBP", 0.639617691},      {"CAD", 1.032308846},
    {"AUD", 1.094752624},      {"JPY", 97.473763118},     {"NZD", 1.238830585},      {"CHF", 0.926011994},
    {"ZAR", 9.985007496},      {"BRL", 2.342578711},      {"INR", 61.713643178},     {"MXN", 12.843328336},
    {"CYP", 0.438736132},      {"CZK", 19.345577211},     {"DKK", 5.590779610},      {"EEK", 11.729085457},
    {"HUF", 224.662668666},    {"LTL", 2.588305847},      {"LVL", 0.526686657},      {"MTL", 0.321814093},
    {"PLN", 3.170164918},      {"SEK", 6.514992504},      {"SIT", 179.640179910},    {"SKK", 22.583208396},
    {"NOK", 5.922038981},      {"BGN", 1.466116942},      {"HRK", 5.652173913},      {"RON", 3.326836582},
    {"RUB", 32.898050975},     {"TRY", 1.938530735},      {"CNY", 6.114992504},      {"HKD", 7.754122939},
    {"IDR", 10505.397301349},  {"KRW", 1113.290854573},   {"MYR", 3.277361319},      {"PHP", 43.665667166},
    {"SGD", 1.271364318},      {"THB", 31.274362819},     {"DZD", 119.7},            {"AED", 3.67},
    {"EGP", 16.5},             {"PKR", 156.5},            {"PYG", 6250},             {"BOB", 6.91},
    {"COP", 3380},             {"CRC", 572},              {"GEL", 2.95},             {"KZT", 386},
    {"GHS", 5.45},             {"QAR", 3.64},             {"KES", 103.6},            {"LBP", 1507.5},
    {"BDT", 84.5},             {"PEN", 3.37},             {"MMK", 1520},             {"MAD", 9.62},
    {"NGN", 362},              {"RSD", 106.3},            {"SAR", 3.75},             {"LKR", 180},
    {"TWD", 31.2},             {"TZS", 2298},             {"UAH", 25.1},             {"IQD", 1190},
    {"ILS", 3.52},             {"JOD", 0.709},            {"VND", 23172.5},          {"CLP", 715},
    {"MOP", 8.05},
};
// clang-format on

double IAPUtils::GetLocalizedPrice(double priceInUSD) {
    const std::string& code = Instance().DeviceCurrencyCode;
    // The first row with exactly the same code wins, so lower case isn't found. For EUR, 10
    // dollars become 7.49625187; nothing is rounded here.
    for (auto [currency, rate] : ExchangeRateTable) {
        if (currency == code) return priceInUSD * rate;
    }
    // Without a rate the caller still gets a usable number, and the log names the code that the
    // table lacks.
    DebugUtil::LogWarning("当前货币不存在于兑换表: currency : {0}", code);
    return priceInUSD;
}

std::string IAPUtils::GetLocalizedPriceString(double priceInUSD) {
    // Rounding happens in the text alone: 20 dollars in JPY are 1949.47526..., written as 1,949.48
    // right after the symbol, with no space between.
    std::string text = Instance().DeviceCurrencySymbol + Format("{0:N2}", GetLocalizedPrice(priceInUSD));
    DebugUtil::Log("{0} dollars in {1}: {2}", priceInUSD, Instance().DeviceCurrencyCode, text);
    return text;
}

}  // namespace Ferrunkit
