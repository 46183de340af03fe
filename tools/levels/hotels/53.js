// The ski resort. Skiers come on top of the guests.
const [cocoa, blanket, fondue] = [202, 203, 204];
const snowFort = 113;
const inAHurry = { 1: 1, 2: 3 };

module.exports = {
  id: 53,
  chapters: [
    [
      { density: 0.71, rush: 0.6, guests: 8, gap: 10, orders: 8, grade: 'easy', kinds: { 1: 1 }, rooms: { 104: 1 },
        menu: { [cocoa]: 3, [blanket]: 2 }, skiers: 4 },
      { guests: 10, orders: 10, goal: 'matches', rules: ['noLostGuest'], brings: [105], kinds: { 1: 3, 3: 1 },
        rooms: { 104: 6, 105: 4 }, only: { guests: 14 }, reward: '5001,1;106,400' },
      { orders: 11, goal: 'likes', fixed: [36, 190], grade: 'hard', brings: [snowFort], spots: { [snowFort]: 1 },
        spotShare: 0.4, skiers: [10, 18, 16, 4, 24, 16], only: { soon: null } },
      { guests: 11, orders: 14, goal: 'matches', grade: 'easy', brings: [108],
        menu: { [cocoa]: 1, [blanket]: 1, [fondue]: 1 }, skiers: 5, only: { guests: 14 }, reward: '101,10;604,1' },
    ],
    [
      { guests: 12, gap: 10.5, orders: 15, rules: ['noLostGuest'], grade: 'hard', kinds: { 1: 3, 2: 1, 3: 1 },
        atOnce: 3, spotShare: 0.35, skiers: 5, only: { kinds: { 1: 2, 2: 1 } } },
      { guests: 9, orders: 9, goal: 'likes', grade: 'easy', only: { skiers: 9, spots: null }, reward: '106,500;801,3' },
      { guests: 13, gap: 10, orders: 16, rules: ['noWaste'], type: 'challenge', grade: 'hard',
        only: { kinds: inAHurry, soon: null } },
      { guests: 10, gap: 10, orders: 11, goal: 'smiles', grade: 'easy', only: { skiers: 4 }, reward: '101,15;602,1' },
    ],
    [
      { guests: 13, orders: 16, goal: 'likes', grade: 'hard', fixed: [35, 235], brings: [110],
        only: { kinds: inAHurry, party: 2, density: 0.9 } },
      { guests: 15, orders: 17, type: 'topSpeed', grade: 'easy', reward: '106,600;801,3' },
      { guests: 12, gap: 11, orders: 18, goal: 'likes', rules: ['noCancel'], only: { stay: [24, 34], skiers: 3 } },
      { guests: 16, gap: 11.5, orders: 24, fixed: [2620, 315], rules: ['noLostGuest'], type: 'challenge', grade: 'hard',
        skiers: 8, reward: '101,50;106,1000', only: { kinds: { 1: 2, 2: 1 } } },
    ],
  ],
};
