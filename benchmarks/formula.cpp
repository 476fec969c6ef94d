// Numbers that depend on numbers.
#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "foundation/formula/Evaluators.h"
#include "foundation/formula/LevelFormulas.h"

using namespace Tovan;
using namespace Tovan::Formula;

// A thousand chains of ten: a leaf and nine sums, each with a constant of its own.
static void ChangeInAGraphOf10000(benchmark::State& state) { // at most 500 ns
    std::vector<std::vector<ParameterPtr>> chains(1000);
    for (auto& chain : chains) {
        chain.push_back(std::make_shared<Parameter>("leaf", 1));
        for (int i = 1; i < 10; ++i) {
            auto sum = std::make_shared<OneSumEvaluator>();
            sum->Add(chain.back());
            chain.push_back(sum);
        }
    }
    double value = 0;
    for (auto _ : state) {
        auto& chain = chains[500];
        chain.front()->SetValue(++value);
        benchmark::DoNotOptimize(double(chain.back()->Value()));
    }
}
BENCHMARK(ChangeInAGraphOf10000);

static void LevelsForMoney(benchmark::State& state) { // at most 500 ns, whatever the amount
    double money = std::pow(10., double(state.range(0)));
    for (auto _ : state) {
        benchmark::DoNotOptimize(UpgradeUtils::GetMaxUpgrades(10, 1.07, 25, money, 1));
        benchmark::DoNotOptimize(UpgradeUtils::GetMaxUpgrades_Linear(10, 3, 25, money, 1));
    }
}
BENCHMARK(LevelsForMoney)->ArgName("10^")->Arg(3)->Arg(30)->Arg(300);
