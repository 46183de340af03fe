// The party at the haunted house, which only the pumpkin trail leads to. Its players may know no hotel but the first.
const [pie, sweets, potion] = [202, 203, 204];
const [masks, fortuneTeller] = [115, 116];
const [left, right] = [[0], [1]];
const ghosts = (count, gap) => ({
  GhostType: Array.from({ length: count }, (_, ghost) => 1 + (ghost % 2)),
  GhostEnterTime: Array.from({ length: count }, (_, ghost) => (ghost ? gap : 5)),
});

module.exports = {
  id: 95,
  isEvent: true,
  chapters: [
    [
      { guests: 5, gap: 12, orders: 4, grade: 'easy', kinds: { 1: 3, 3: 2 }, rooms: { 104: 1, 105: 1 },
        menu: { [sweets]: 1 }, rests: [5, 10, 14], BreakPathIds: left },
      { guests: 6, orders: 6, goal: 'likes', grade: 'easy', menu: { [pie]: 1, [sweets]: 2 } },
      { guests: 7, goal: 'smiles', grade: 'easy', brings: [masks], spots: { [masks]: 1 }, spotShare: 0.5 },
      { orders: 8, brings: [108], menu: { [pie]: 1, [sweets]: 1, [potion]: 1 }, BreakPathIds: right },
      { gap: 13, orders: 6, grade: 'easy', brings: [111, 112, 113], spotShare: 0.25, ...ghosts(2, 16) },
      { guests: 8, orders: 8, goal: 'matches', kinds: { 1: 3, 2: 1, 3: 1 }, BreakPathIds: left },
      { goal: 'likes', grade: 'easy', brings: [114], StageOrderNum: 3, StageOrderIntervalTime: [26, 32],
        FirstStageOrderTime: [8, 12], StageMinInterval: 14 },
      { guests: 9, gap: 12.5, orders: 9, goal: 'smiles', brings: [fortuneTeller, 110],
        spots: { [masks]: 2, [fortuneTeller]: 3 }, BreakPathIds: right },
      { orders: 10, goal: 'likes', only: ghosts(5, 12) },
      { guests: 11, gap: 12, orders: 12, ...ghosts(4, 16), BreakPathIds: left },
    ],
  ],
};
