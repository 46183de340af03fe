// The honeymoon hotel. The awards of the love bar count towards the level's goal, so they must be of its kind.
const [champagne, roses, cake] = [202, 203, 204];
const [stage, swing, balloon, table, photo, serenade, besideHer] = [111, 112, 113, 115, 116, 117, 118];
const everything = [champagne, roses, cake];

const resident = (Spawn, Destination, GuestGroup, OrderCount, gap, OrderItems, OrderService) => ({
  Spawn, Destination, GuestGroup, GuestType: Number(Destination === table), GuestAction: 'sit',
  WaitTime: Destination === table ? [3, 4] : [8, 10], OrderInterval: [gap, gap + 2], OrderCount,
  OrderItems, OrderService, ItemsWeight: [...OrderItems, ...OrderService].map(() => 1), OrderRule: 0,
});
// The table serves one wish at a time, so only the bride orders.
const couple = (wishes, gap, items, services) => [
  resident(0.2, table, 11, wishes, gap, items, services),
  resident(0.7, table, 12, 0, gap, [], []),
];
// Those on the swing take turns. The gap is from one wish that has been served, or missed, to the next one of either.
const grandmother = (wishes) => resident(12, swing, 13, wishes, 21, everything, []);
const grandfather = (wishes) => resident(13, besideHer, 14, wishes, 21, everything, []);
const turns = (first, gap) => ({ SpecialOrderFirstTime: [first, first + 4], SpecialOrderInterval: [gap, gap + 2] });
const withFamily = (wishes, gap, ...family) => [...couple(wishes, gap, everything, [photo, serenade]), ...family];
const awards = (...LoveProcessReward) => ({ only: { LoveProcessReward } });

module.exports = {
  id: 22,
  chapters: [
    [
      { density: 0.68, rush: 0.65, guests: 7, first: 3, gap: 11, orders: 7, grade: 'easy', kinds: { 1: 3, 2: 1 },
        rooms: { 104: 1, 105: 1 },
        menu: { [champagne]: 1 }, rests: [5, 10], residents: couple(6, 7, [champagne], [photo]),
        LoveProcessValue: [15, 15, 15], LoveProcessReward: [20, 30, 50] },
      { guests: 8, orders: 8, goal: 'likes', brings: [107], menu: { [champagne]: 1, [roses]: 1 },
        residents: couple(6, 8, [champagne, roses], [photo]), reward: '5008,1;103,300',
        only: { density: 0.74, LoveProcessReward: [1, 2, 3] } },
      { gap: 12, brings: [balloon], spots: { [balloon]: 1 }, spotShare: 0.5 },
      { goal: 'smiles', ...awards(1, 1, 1), brings: [serenade], spotShare: 0.3, LoveProcessValue: [20, 20, 20],
        residents: couple(6, 9, [champagne, roses], [photo, serenade]), reward: '101,10;604,1' },
    ],
    [
      { guests: 9, orders: 10, goal: 'likes', ...awards(1, 2, 3), brings: [108],
        menu: { [champagne]: 1, [roses]: 1, [cake]: 1 }, residents: couple(6, 9, everything, [photo, serenade]) },
      { gap: 13, orders: 9, brings: [stage], second: [stage, 0.6], reward: '103,400;803,3' },
      { type: 'challenge', grade: 'hard', brings: [swing], spotShare: 0.5,
        residents: withFamily(7, 10, grandmother(3)), ...turns(20, 21),
        LoveProcessValue: [15, 15, 20, 20], LoveProcessReward: [20, 30, 40, 60] },
      { guests: 8, gap: 12, orders: 8, goal: 'likes', ...awards(1, 1, 2, 3), grade: 'easy', spotShare: 0.3,
        second: [stage, 0.3], residents: couple(7, 9, everything, [photo, serenade]), reward: '101,15;602,1' },
    ],
    [
      { guests: 11, orders: 11, rules: ['noWaste'], second: [stage, 0.5],
        residents: withFamily(7, 12, grandmother(2), grandfather(2)), ...turns(16, 15) },
      { guests: 12, gap: 13, orders: 12, goal: 'likes', ...awards(1, 1, 2, 3), type: 'topSpeed', grade: 'easy',
        reward: '103,500;803,3' },
      { guests: 11, gap: 12, orders: 9, goal: 'smiles', residents: couple(8, 10, everything, [serenade]),
        only: { density: 0.77, LoveProcessReward: [1, 1, 1, 1] } },
      { guests: 13, gap: 12, orders: 15, rules: ['noLostGuest'], type: 'challenge', grade: 'hard', spotShare: 0.4,
        residents: withFamily(9, 11, grandmother(2), grandfather(3)), reward: '101,25;103,600',
        only: { density: 1.15 } },
    ],
  ],
};
