// The city hotel. A "room" 106 is a dining chair; SlotCount tells how often each gambler plays.
const [cocktail, pasta, treats] = [202, 203, 204];
const cars = (count, least, most) => ({ GuestDriveLimit: count, GuestDriveInterval: [least, most] });
const meals = (count) => ({ PetOrderNum: count, PetOrderIDArr: [treats], PetOrderWeightArr: [1] });

module.exports = {
  id: 13,
  chapters: [
    [
      { density: 0.66, rush: 0.85, guests: 7, gap: 11, orders: 7, fixed: [275, 130], grade: 'easy',
        kinds: { 1: 3, 2: 1 }, rooms: { 104: 2, 105: 1 }, menu: { [cocktail]: 1 }, luggage: 3, LuggageGuestGroup: 3 },
      { guests: 9, gap: 9, orders: 9, goal: 'likes', brings: [106, 107], rooms: { 104: 2, 105: 1, 106: 2 },
        menu: { [cocktail]: 1, [pasta]: 1 }, luggage: 2, reward: '5005,1;102,300' },
      { gap: 10, goal: 'smiles', brings: [110], ...cars(3, 16, 24) },
      { guests: 10, orders: 10, brings: [111], SlotCount: [1, 2, 1, 1], ...cars(2, 24, 32), reward: '101,10;604,1' },
    ],
    [
      { gap: 11, goal: 'matches', brings: [112], SlotCount: [1], ...cars(1, 40, 50), GuestWithPet: 4,
        PetTypeGroup: [2, 3, 4], PetTypeGroupWeight: [2, 2, 1], only: { guests: 13 } },
      { gap: 12, orders: 12, SlotCount: [1, 1], GuestWithPet: 5, reward: '102,400;802,3' },
      { guests: 12, gap: 10, orders: 14, goal: 'likes', fixed: [35, 205], type: 'challenge', grade: 'hard', luggage: 5,
        GuestWithPet: 3 },
      { guests: 9, gap: 11, orders: 9, goal: 'smiles', grade: 'easy', luggage: 2, reward: '101,15;602,1',
        only: { kinds: { 2: 1 } } },
    ],
    [
      { guests: 12, gap: 10, orders: 13, rules: ['noWaste'], brings: [108, 113], ...meals(2),
        FirstPetOrderTime: [14, 18], PetOrderIntervalTime: [16, 22],
        only: { SlotCount: [2, 1, 2, 1, 2], ...cars(4, 16, 24) } },
      { guests: 13, gap: 11, orders: 13, goal: 'likes', type: 'topSpeed', grade: 'easy', reward: '102,500;802,3' },
      { guests: 12, gap: 10, orders: 15, goal: 'matches', rules: ['noMissedOrder'],
        only: { guests: 15, rooms: { 104: 1, 105: 1, 106: 2 }, density: 1 } },
      { guests: 14, gap: 11, orders: 17, rules: ['noLostGuest'], type: 'challenge', grade: 'hard', luggage: 4,
        GuestWithPet: 5, ...meals(4), ...cars(3, 25, 35), reward: '101,25;102,600',
        only: { density: 0.95 } },
    ],
  ],
};
