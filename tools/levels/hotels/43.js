// The garden. A panda changes places after each meal, so their orders must follow them.
const [tea, dumplings, bamboo] = [202, 203, 204];
const [park, swing, flowerStall] = [9, 10, 117];
const round = [park, park, swing, park, swing, swing];
const inAHurry = { 1: 1, 2: 3 };
const pandas = (count, gap) => ({
  PandaOrderNum: count,
  PandaOrderPlace: Array.from({ length: count }, (_, order) => round[order % round.length]),
  PandaOrderIntervalTime: [gap, gap + 4],
});

module.exports = {
  id: 43,
  chapters: [
    [
      { density: 0.78, rush: 0.6, guests: 7, gap: 10, orders: 7, grade: 'easy', kinds: { 1: 3, 2: 1, 3: 1 },
        rooms: { 104: 1, 105: 1 },
        menu: { [tea]: 1 }, stay: [20, 28], rests: [5, 10, 14], ...pandas(4, 16), PandaOrderIDArr: [bamboo],
        PandaOrderWeightArr: [1], FirstPandaOrderTime: [6, 9], PandaMinInterval: 6 },
      { guests: 8, gap: 11, orders: 8, goal: 'likes', brings: [115, 116, flowerStall], spots: { [flowerStall]: 1 },
        spotShare: 0.5, ...pandas(4, 20), reward: '5009,1;105,300' },
      { guests: 10, gap: 12.5, orders: 11, rules: ['noLostGuest'], grade: 'hard', spotShare: 0.6, ...pandas(6, 17) },
      { guests: 9, gap: 11, orders: 10, goal: 'smiles', grade: 'easy', spotShare: 0.35, ...pandas(4, 22),
        reward: '101,10;604,1' },
    ],
    [
      { guests: 11, gap: 10, orders: 12, goal: 'matches', rules: ['noLostGuest'], only: { guests: 14 } },
      { guests: 9, gap: 11, orders: 9, goal: 'likes', only: pandas(9, 9), reward: '105,400;802,3' },
      { guests: 12, gap: 10, orders: 15, type: 'challenge', grade: 'hard', only: { spotShare: 0.85, kinds: inAHurry } },
      { guests: 9, orders: 9, goal: 'smiles', grade: 'easy', brings: [106], menu: { [tea]: 1, [dumplings]: 1 },
        PandaOrderIDArr: [bamboo, dumplings], PandaOrderWeightArr: [2, 1], reward: '101,15;601,1' },
    ],
    [
      { guests: 12, orders: 14, goal: 'likes', rules: ['noWaste'], grade: 'hard', atOnce: 3,
        spotShare: 0.5, ...pandas(6, 18), only: { kinds: inAHurry } },
      { guests: 13, gap: 11, orders: 14, type: 'topSpeed', grade: 'easy', reward: '105,500;802,3' },
      { guests: 12, gap: 10, goal: 'matches', rules: ['noWrongRoom'], only: { guests: 15, party: 2 } },
      { guests: 14, gap: 12.5, orders: 18, rules: ['noLostGuest'], grade: 'hard', ...pandas(8, 16),
        reward: '101,25;605,2' },
    ],
  ],
};
