// The hotel under the sea. Visitors are among the guests, and take a chair in the club instead of a room.
const [kelp, pearl, ice] = [202, 203, 204];

module.exports = {
  id: 31,
  chapters: [
    [
      { density: 0.69, rush: 0.52, guests: 8, gap: 9, orders: 8, grade: 'easy', kinds: { 1: 3, 2: 1, 3: 1 },
        rooms: { 104: 1, 106: 1 },
        menu: { [kelp]: 1 } },
      { guests: 9, orders: 10, goal: 'likes', brings: [107, 113], menu: { [kelp]: 1, [pearl]: 1 },
        reward: '5002,1;104,300' },
      { guests: 11, gap: 7.5, orders: 13, goal: 'smiles', brings: [111, 112], visitors: 4 },
      { guests: 12, orders: 15, brings: [108, 114], menu: { [kelp]: 1, [pearl]: 1, [ice]: 1 }, reward: '101,10;604,1' },
    ],
    [
      { guests: 14, gap: 7, orders: 19, rules: ['noLostGuest'], atOnce: 3, visitors: 6 },
      { guests: 12, gap: 8.5, orders: 14, goal: 'matches', rules: ['noLostGuest'], visitors: 2,
        only: { guests: 16 }, reward: '104,400;801,3' },
      { guests: 15, gap: 7, orders: 21, goal: 'likes', type: 'challenge', grade: 'hard', visitors: 8 },
      { guests: 10, gap: 8, orders: 11, goal: 'smiles', grade: 'easy', visitors: 3, reward: '101,15;605,1' },
    ],
    [
      { guests: 13, orders: 18, rules: ['noMissedOrder'], grade: 'hard', brings: [110], visitors: 4,
        only: { menu: { [kelp]: 1, [pearl]: 3 } } },
      { guests: 16, orders: 18, goal: 'likes', type: 'topSpeed', grade: 'easy', visitors: 6, reward: '104,500;801,3' },
      { guests: 15, gap: 7, orders: 19, goal: 'smiles', only: { party: 3, density: 0.8 } },
      { guests: 18, orders: 25, rules: ['noWaste'], grade: 'hard', visitors: 7,
        reward: '101,25;605,2' },
    ],
  ],
};
