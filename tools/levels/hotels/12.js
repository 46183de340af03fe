// The beach. Guests of kind 4 arrive hot, and sit at the fountain first. A guide counts on the booster of level 5.
const [coconut, iceCream] = [202, 203];
const [vending, garlands, kites, gullPost, goggles, taxi] = [110, 112, 113, 114, 115, 116];
const heatWave = { 1: 1, 4: 3 };

module.exports = {
  id: 12,
  chapters: [
    [
      { density: 0.72, rush: 0.85, guests: 8, gap: 9, orders: 10, grade: 'easy', kinds: { 1: 1 },
        rooms: { 104: 2, 105: 1 }, menu: { [coconut]: 1 } },
      { guests: 9, orders: 10, goal: 'likes', brings: [109], kinds: { 1: 1, 4: 1 }, reward: '5001,1;102,300' },
      { orders: 12, brings: [108], kinds: { 1: 2, 2: 1, 4: 1 }, menu: { [coconut]: 1, [iceCream]: 1 } },
      { guests: 10, goal: 'matches', brings: [106, 107], rooms: { 104: 2, 105: 1, 106: 2 }, only: { guests: 14 } },
      { goal: 'smiles', brings: [garlands], spots: { [garlands]: 1 }, spotShare: 0.4, reward: '603,2' },
    ],
    [
      { guests: 11, orders: 14, brings: [vending, 111], kinds: { 1: 4, 2: 2, 3: 1, 4: 2 }, atOnce: 3,
        vending: [vending, 0.4] },
      { guests: 12, orders: 15, goal: 'likes', brings: [kites], spots: { [kites]: 1 }, spotShare: 0.5,
        vending: [vending, 0.25], reward: '102,400;803,3' },
      { gap: 11, orders: 16, rules: ['noLostGuest'], grade: 'hard', brings: [gullPost], spots: { [gullPost]: 1 },
        spotShare: 0.35, second: [garlands, 0.25] },
      { guests: 10, gap: 9, orders: 11, goal: 'smiles', grade: 'easy', brings: [goggles], spots: { [goggles]: 1 },
        spotShare: 0.4, second: null },
      { guests: 13, orders: 16, goal: 'likes', rules: ['noWaste'], vending: [vending, 0.16],
        reward: '101,20;605,1' },
    ],
    [
      { guests: 14, gap: 11, orders: 18, rules: ['noMissedOrder'], spots: { [garlands]: 1, [kites]: 1, [goggles]: 1 },
        spotShare: 0.17, second: [gullPost, 0.15], vending: [vending, 0.22] },
      { guests: 13, gap: 9, orders: 15, type: 'challenge', grade: 'hard', only: { kinds: heatWave },
        reward: '102,500;803,3' },
      { guests: 10, orders: 11, goal: 'matches', grade: 'easy', brings: [taxi], spots: { [kites]: 1 }, spotShare: 0.4,
        second: [taxi, 0.3], only: { guests: 14 } },
      { guests: 14, orders: 15, goal: 'likes', type: 'topSpeed', grade: 'easy', second: null, reward: '604,1;601,1' },
      { guests: 12, orders: 15, goal: 'smiles', spots: { [gullPost]: 1, [goggles]: 1 }, spotShare: 0.25,
        only: { party: 2 } },
      { guests: 15, gap: 11.5, orders: 20, rules: ['noLostGuest'], grade: 'hard',
        second: [taxi, 0.2], reward: '101,25;605,2' },
    ],
  ],
};
