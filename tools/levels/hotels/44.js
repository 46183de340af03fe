// The haunted house. BreakPathIds tells which of its stairs the witch takes away.
const [pie, sweets, potion] = [202, 203, 204];
const [masks, fortuneTeller] = [115, 116];
const [left, right] = [[0], [1]];
const inAHurry = { 1: 1, 2: 3 };
const ghosts = (count, gap) => ({
  GhostType: Array.from({ length: count }, (_, ghost) => 1 + (ghost % 2)),
  GhostEnterTime: Array.from({ length: count }, (_, ghost) => (ghost ? gap : 5)),
});
const theCount = { room: 7, kind: 4, wish: pie }; // who has not left for a hundred years
const shows = (count, gap) => ({ StageOrderNum: count, StageOrderIntervalTime: [gap, gap + 6] });

module.exports = {
  id: 44,
  chapters: [
    [
      { density: 0.71, rush: 0.75, guests: 8, gap: 10, orders: 8, grade: 'easy', kinds: { 1: 3, 2: 1, 3: 1 },
        rooms: { 104: 1, 105: 1 },
        menu: { [pie]: 1, [sweets]: 1 }, rests: [5, 10, 14], BreakPathIds: left },
      { goal: 'smiles', brings: [masks], spots: { [masks]: 1 }, spotShare: 0.4, reward: '5006,1;105,300' },
      { guests: 9, orders: 11, goal: 'likes', grade: 'hard', brings: [108],
        menu: { [pie]: 1, [sweets]: 1, [potion]: 1 }, BreakPathIds: right },
      { gap: 11, orders: 9, grade: 'easy', brings: [111, 112, 113], spotShare: 0.25, ...ghosts(4, 8),
        reward: '101,10;604,1' },
    ],
    [
      { guests: 10, orders: 10, goal: 'matches', rules: ['noLostGuest'], brings: [114], ...ghosts(2, 20),
        ...shows(4, 26), FirstStageOrderTime: [8, 12], StageMinInterval: 14, BreakPathIds: left, only: { guests: 13 } },
      { gap: 11.5, orders: 11, goal: 'likes', rules: ['noLostGuest'], ...ghosts(4, 10), BreakPathIds: right,
        reward: '105,400;805,3' },
      { guests: 12, gap: 11, orders: 14, type: 'challenge', grade: 'hard', only: { ...ghosts(7, 8), density: 0.8 } },
      { guests: 9, orders: 9, goal: 'smiles', grade: 'easy', ...ghosts(2, 20), BreakPathIds: left, opening: theCount,
        reward: '101,15;605,1' },
    ],
    [
      { guests: 12, gap: 10.5, orders: 14, goal: 'likes', grade: 'hard', brings: [fortuneTeller, 110],
        spots: { [masks]: 2, [fortuneTeller]: 3 }, only: { kinds: inAHurry, ...shows(7, 14) } },
      { guests: 13, gap: 12, orders: 13, type: 'topSpeed', grade: 'easy', BreakPathIds: right,
        reward: '105,500;805,3' },
      { guests: 12, gap: 10.5, orders: 15, goal: 'smiles', atOnce: 3, ...ghosts(4, 14),
        only: { orders: 10, density: 0.95 } },
      { guests: 14, orders: 18, rules: ['noLostGuest'], type: 'challenge', grade: 'hard', ...ghosts(6, 12),
        ...shows(5, 26), BreakPathIds: left, reward: '101,25;105,600', only: { density: 1.07 } },
    ],
  ],
};
