// Somebody who wins each level of a hotel once, and spends on upgrades while there is money for the cheapest.
const SECONDS_AT_HOME = 30;
const SPENT_ON_UPGRADES = 0.7; // goals leave room for those who buy other things, or in another order

class Career {
  constructor({ upgrade, upgradedata }, { coins = 0, spends = SPENT_ON_UPGRADES } = {}) {
    this.spends = spends;
    this.steps = upgrade
      .map((row, index) => ({ ...row, ...upgradedata[index] }))
      .filter((row) => row.Coins > 0)
      .sort((one, other) => one.Coins - other.Coins);
    this.growing = upgrade.filter((row) => row.AutoUpgradeLevelId > 0); // what levels bring by themselves
    this.unlocks = new Map(upgrade.filter((row) => row.Level === 0).map((row) => [row.ItemId, row.UnlockLevelId]));
    this.arrivals = new Map(); // of the steps that are bought
    this.earned = coins;
    this.spent = this.seconds = 0;
  }

  get priceOfAll() {
    return this.steps.reduce((total, step) => total + step.Coins, 0);
  }

  // The level of each facility that has had a delivery.
  get upgrades() {
    const arrived = [...this.arrivals].filter(([, seconds]) => seconds <= this.seconds);
    return Object.fromEntries(arrived.map(([step]) => [step.ItemId, step.Level + 1]));
  }

  upgradesAt(levelId) {
    const grown = this.growing.filter((row) => row.AutoUpgradeLevelId <= levelId);
    return { ...this.upgrades, ...Object.fromEntries(grown.map((row) => [row.ItemId, row.Level])) };
  }

  win(levelId, coins, seconds) {
    this.earned += coins;
    this.seconds += seconds + SECONDS_AT_HOME;
    this.shop(levelId + 1);
  }

  // Before that level.
  shop(levelId) {
    for (const step of this.steps) {
      const isNext = !this.arrivals.has(step) && (this.upgrades[step.ItemId] ?? 0) === step.Level;
      if (!isNext || this.unlocks.get(step.ItemId) > levelId) continue;
      if (this.spent + step.Coins > this.earned * this.spends) break;
      this.spent += step.Coins;
      this.arrivals.set(step, this.seconds + step.DeliveryTime);
    }
  }
}

module.exports = { Career };
