// The mountain lodge. Bathers come on top of the guests.
const [tea, pretzel] = [202, 203];
const [cableCar, telescope, medalPress] = [111, 112, 113];
const outings = { [cableCar]: 1, [telescope]: 1, [medalPress]: 1 };

module.exports = {
  id: 21,
  chapters: [
    [
      { density: 0.7, rush: 0.8, guests: 7, gap: 10, orders: 7, grade: 'easy', kinds: { 1: 3, 2: 1 },
        rooms: { 104: 1, 105: 1 }, menu: { [tea]: 1 }, rests: [5, 10, 14], bathers: [14, 26] },
      { guests: 8, gap: 11, orders: 8, goal: 'likes', brings: [108], menu: { [tea]: 1, [pretzel]: 1 },
        bathers: [6, 20, 24], reward: '5007,1;103,300' },
      { gap: 12, orders: 7, brings: [109, 110], bathers: [18, 34], washing: [1, 0, 0, 1, 0, 0, 1, 0] },
      { guests: 9, orders: 8, goal: 'smiles', brings: [cableCar], spots: { [cableCar]: 1 }, spotShare: 0.4,
        bathers: [6, 6, 40], washing: 3, reward: '101,10;604,1', only: { density: 0.85 } },
    ],
    [
      { guests: 10, orders: 9, goal: 'matches', bathers: 3, only: { guests: 13 }, reward: '613,1' },
      { gap: 13, rules: ['noLostGuest'], spotShare: 0.3, washing: 4 },
      { guests: 11, orders: 10, goal: 'likes', rules: ['noWaste'], type: 'challenge', grade: 'hard',
        bathers: [7, 8, 36, 26] },
      { guests: 9, orders: 8, rules: ['noMissedOrder'], grade: 'easy', brings: [telescope],
        spots: { [cableCar]: 1, [telescope]: 1 }, spotShare: 0.25, bathers: 3, washing: 3,
        only: { density: 1.1, washing: null },
        reward: '101,20;605,1' },
    ],
    [
      { gap: 12, orders: 9, only: { bathers: 7, washing: 1 } },
      { guests: 12, orders: 12, type: 'topSpeed', grade: 'easy', reward: '103,400;805,3' },
      { guests: 11, gap: 11, orders: 10, goal: 'likes', grade: 'hard',
        only: { washing: 6, spots: null, density: 0.8 } },
      { guests: 9, orders: 9, goal: 'matches', rules: ['noWrongRoom'], grade: 'easy', brings: [medalPress],
        spots: outings, only: { guests: 12 },
        reward: '101,10;601,1' },
    ],
    [
      { guests: 12, gap: 12, orders: 13, only: { spotShare: 0.34, washing: 2 } },
      { gap: 11, orders: 14, goal: 'likes', only: { party: 2 }, reward: '103,500;805,3' },
      { orders: 13, goal: 'matches', rules: ['noCancel'], only: { guests: 15, kinds: { 1: 1, 2: 2 } } },
      { guests: 14, orders: 16, rules: ['noLostGuest'], grade: 'hard', bathers: 5, washing: 4,
        reward: '101,25;605,2', only: { density: 1.2 } },
    ],
  ],
};
