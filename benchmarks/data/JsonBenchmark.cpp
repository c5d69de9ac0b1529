/*
 * Times the steps between JSON text and records separately: parsing with two parsers, loading
 * records, saving them and printing. Measure prepares the same 2,000 offers as text and as parsed
 * JSON, and passes both to a lambda that uses the one it needs.
 */
#include <benchmark/benchmark.h>

#include "data/json/JsonFields.h"
#include "data/json/JsonRecord.h"
#include "data/json/JsonText.h"

namespace Qarn {
namespace {

struct Offer : JsonRecord {
    std::string id, titleKey;
    int weight = 0, levelMin = 0, levelMax = 0;
    bool repeatable = false;
    Engine::TimeSpan duration;
    std::vector<int> amounts;

    // This one list of names serves both directions, loading and saving, so a field that is
    // missing here is lost in both.
    void Fields(JsonFields& f) override {
        f("Id", id)("TitleKey", titleKey)("Weight", weight)("AvatarLevelMin", levelMin)("AvatarLevelMax", levelMax);
        f("Repeatable", repeatable)("ExpirationDuration", duration)("Amounts", amounts);
    }
};

// Returns about 500 kB of JSON, as much as all configuration files together.
std::string Offers() {
    std::vector<Offer> offers(2000);
    // The counter goes up before its first use, so the third offer is "special_offer_3" with
    // weight 3 and a duration of 3 hours.
    for (int i = 0; Offer & offer : offers) {
        offer.id = "special_offer_" + std::to_string(++i);
        offer.titleKey = "SHOP_SPECIAL_OFFER_RANK_UP_MATERIALS";
        offer.weight = i;
        offer.duration = Engine::TimeSpan::FromHours(i);
        offer.amounts = {1, 10, 100, 1000, 10000};
    }
    return PrintPrettyJson(JSONObjectUtils::SaveToArray(offers));
}

// With 2,000 offers, each should take less than 5 ms.
void Measure(benchmark::State& state, auto run) {
    const std::string text = Offers();
    const Json json = ParseJson(text);
    for (auto _ : state) benchmark::DoNotOptimize(run(text, json));
    // Load, Save and Print are also rated by the size of the text, so that their throughput can be
    // compared with that of the parsers.
    state.SetBytesProcessed(state.iterations() * text.size());
}

BENCHMARK_CAPTURE(Measure, Parse, [](auto& text, auto&) { return ParseJson(text); }) -> Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Measure, ParseHandwritten, [](auto& text, auto&) { return ParseHandwrittenJson(text); })
    -> Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Measure, Load, [](auto&, auto& json) { return JSONObjectUtils::LoadFromArray<Offer>(json); })
    -> Unit(benchmark::kMicrosecond);
// The first pass of a run also loads the offers, within the measured time. Later passes find them
// in the captured vector and only save.
BENCHMARK_CAPTURE(Measure, Save, [offers = std::vector<Offer>()](auto&, auto& json) mutable {
    if (offers.empty()) offers = JSONObjectUtils::LoadFromArray<Offer>(json);
    return JSONObjectUtils::SaveToArray(offers);
}) -> Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Measure, Print, [](auto&, auto& json) { return PrintJson(json); }) -> Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
