// The oasis, where each thing on the menu has a chain of its own behind it.
const [tea, juice, melon, sorbet] = [203, 204, 205, 206];
const photos = 117;

module.exports = {
  id: 34,
  chapters: [
    [
      { density: 0.69, rush: 0.66, guests: 8, gap: 11, orders: 9, grade: 'easy', kinds: { 1: 3, 2: 1, 3: 1 },
        rooms: { 103: 1, 104: 1 },
        menu: { [tea]: 1 }, rests: [5, 11, 15], waits: [10, 15, 18] },
      { orders: 10, goal: 'smiles', fixed: [5, 165], brings: [111, 112, 113], menu: { [tea]: 3, [melon]: 2 },
        reward: '5003,1;104,300' },
      { guests: 9, orders: 12, goal: 'likes', brings: [108, 109, 110], menu: { [tea]: 2, [juice]: 3, [melon]: 2 } },
      { guests: 10, gap: 12, orders: 13, grade: 'hard', kinds: { 1: 3, 2: 2, 3: 1 }, reward: '101,10;604,1' },
    ],
    [
      { guests: 11, gap: 10, goal: 'matches', grade: 'easy', only: { guests: 14, menu: { [tea]: 1, [juice]: 1 } } },
      { gap: 11, orders: 14, goal: 'smiles', rules: ['noLostGuest'], brings: [114, 115, 116],
        menu: { [tea]: 3, [juice]: 2, [melon]: 1, [sorbet]: 2 }, reward: '104,400;804,3', only: { density: 0.95 } },
      { guests: 12, orders: 17, type: 'challenge', grade: 'hard', atOnce: 3 },
      { guests: 9, orders: 10, goal: 'likes', grade: 'easy', reward: '101,15;602,1', only: { density: 0.75 } },
    ],
    [
      { guests: 12, orders: 15, goal: 'matches', grade: 'hard', brings: [photos], spots: { [photos]: 1 },
        spotShare: 0.3, only: { guests: 15, party: 3 } },
      { guests: 13, gap: 12, type: 'topSpeed', grade: 'easy', reward: '104,500;804,3' },
      { guests: 12, gap: 10.5, orders: 16, goal: 'likes', rules: ['noCancel'],
        only: { menu: { [juice]: 1, [sorbet]: 1 } } },
      { guests: 14, orders: 20, rules: ['noMissedOrder'], type: 'challenge', grade: 'hard',
        reward: '101,25;104,600', only: { density: 1 } },
    ],
  ],
};
