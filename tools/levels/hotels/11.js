// The inn. Its first levels teach the game, so the goals of eight are set by hand. The guides count on the boosters of
// levels 6, 9, 19 and 23, the rules of 11, 18 and 28, and the challenge of 15. Nobody loses the first one: its guests
// wait for ever, and so does its clock.
const [coffee, towel, juice, sandwich] = [202, 203, 204, 205];
const everything = { [coffee]: 2, [towel]: 2, [juice]: 2, [sandwich]: 2 };
const breakfast = { [coffee]: 3, [juice]: 2, [sandwich]: 2 };
const beachDay = { [towel]: 3, [juice]: 3, [coffee]: 1 };
const anybody = { 1: 2, 2: 1, 3: 1 };
const inAHurry = { 1: 1, 2: 3 };
const elderly = { 1: 1, 3: 3 };
const patient = 4;
const bell = 110;
const NO_END = 2.1e9;

module.exports = {
  id: 11,
  chapters: [
    [
      { soon: null, guests: 5, gap: 9, orders: 5, fixed: [120, NO_END], kinds: { [patient]: 1 }, rooms: { 104: 1 },
        menu: { [coffee]: 1 }, atOnce: 1, rests: [5], opening: 'lesson' },
      { guests: 6, orders: 6, goal: 'likes', fixed: [12, 130], brings: [107], kinds: { 1: 1 },
        menu: { [coffee]: 3, [towel]: 2 }, atOnce: 2, rests: [5, 11], reward: '102,100' },
      { guests: 8, orders: 9, fixed: [250, 160], brings: [105], kinds: { 1: 3, 3: 1 }, rooms: { 104: 5, 105: 3 },
        rests: [5, 10] },
      { orders: 8, goal: 'smiles', brings: [108], rooms: { 104: 5, 105: 4 },
        menu: { [coffee]: 3, [towel]: 2, [juice]: 2 }, rests: [4, 9], reward: '101,10' },
    ],
    [
      { guests: 13, gap: 7.5, orders: 10, goal: 'matches', kinds: { 1: 3, 2: 1, 3: 1 }, rooms: { 104: 6, 105: 4 },
        menu: { [coffee]: 2, [towel]: 2, [juice]: 2 }, atOnce: 3, rests: [4, 8, 12],
        only: { rooms: { 104: 1, 105: 1 } } },
      { soon: 4, guests: 9, gap: 8.5, orders: 11, fixed: [350, 160], brings: [109],
        menu: { ...everything, [sandwich]: 1 }, reward: '601,2' },
      { guests: 11, gap: 8, orders: 13, goal: 'likes', fixed: [30, 190], type: 'challenge', kinds: anybody,
        rooms: { 104: 7, 105: 5 }, menu: everything, rests: [4, 7, 11], only: { density: 0.9 } },
      { gap: 9, orders: 14, fixed: [480, 190], rests: [4, 8, 11], reward: '101,15;102,300' },
    ],
    [
      { guests: 9, gap: 9, orders: 11, goal: 'smiles', fixed: [8, 170], grade: 'easy',
        only: { kinds: elderly, density: 0.85 }, reward: '604,2' },
      { guests: 11, orders: 15, fixed: [510, 200], only: { menu: breakfast } },
      { guests: 10, orders: 13, goal: 'likes', fixed: [26, 205], rules: ['noWaste'], density: 1.02 },
      { guests: 16, gap: 7.5, orders: 14, goal: 'matches', only: { party: 2 }, reward: '601,1;801,3' },
      { guests: 14, orders: 14, type: 'topSpeed', grade: 'easy' },
      { guests: 11, orders: 15, goal: 'smiles', only: { menu: beachDay }, reward: '101,10;102,300;3001,1' },
    ],
    [
      { guests: 13, gap: 8, orders: 20, type: 'challenge', grade: 'hard' },
      { guests: 9, gap: 9, orders: 11, goal: 'likes', grade: 'easy', opening: 'vip' },
      { guests: 12, gap: 8.5, orders: 12, brings: [bell],
        only: { kinds: inAHurry, menu: breakfast, stay: [14, 20] }, reward: '102,400;801,3' },
      { orders: 16, goal: 'smiles', rules: ['noLostGuest'] },
      { guests: 13, gap: 8, orders: 19, goal: 'likes', grade: 'hard', only: { party: 3 }, reward: '605,2' },
    ],
    [
      { guests: 11, gap: 8.5, orders: 12, grade: 'easy' },
      { guests: 16, gap: 7.5, orders: 14, goal: 'matches', rules: ['noWrongRoom'], reward: '604,1;804,3' },
      { guests: 9, gap: 10, orders: 21, goal: 'likes', only: { kinds: elderly, stay: [28, 38] } },
      { guests: 14, gap: 7.5, orders: 21, rules: ['noWaste'], type: 'challenge', grade: 'hard', reward: '602,2' },
      { guests: 11, gap: 8.5, orders: 14, goal: 'smiles', fixed: [8, 215], grade: 'easy', only: { menu: breakfast } },
      { guests: 13, gap: 8, orders: 18, rules: ['noCancel'], only: { party: 2 }, reward: '101,15;102,500' },
    ],
    [
      { guests: 13, gap: 8.5, orders: 15, goal: 'likes', type: 'topSpeed', grade: 'easy' },
      { guests: 15, gap: 7.5, orders: 13, goal: 'matches', grade: 'easy', only: { menu: beachDay },
        reward: '601,1;804,3' },
      { guests: 11, gap: 9, orders: 13, rules: ['noMissedOrder'] },
      { guests: 14, gap: 7.5, orders: 18, goal: 'likes', only: { kinds: inAHurry } },
      { guests: 16, gap: 8.5, orders: 24, rules: ['noLostGuest'], grade: 'hard',
        only: { kinds: elderly }, reward: '101,25;605,2' },
    ],
  ],
};
