// Mails, friends' gifts and the support desk, by the same rules as the game's built-in server.
'use strict';
const day = 24 * 60 * 60 * 1000;
const [SENT, CLAIMED, ASKED, HELPED] = [0, 1, 2, 3];
const REPLY = 1, deletionWish = 5;

module.exports = ({content, state, refuse}) => {
    const firstDay = state.now, claimedMails = new Set(), talk = [];
    let gifts = {}, hasNews = false;

    // What the player does with gifts is remembered until the next day.
    function today() {
        const number = Math.floor(state.now / day);
        if (gifts.number !== number) gifts = {number, done: new Set(), sent: new Set(), asked: new Set()};
        return gifts;
    }

    // Each day some friends send one and others ask for one.
    function listGifts() {
        const {number, done, sent, asked} = today(), me = state.facebookId, list = [];
        const add = (from, to, status) => list.push({
            giftId: `${number}-${from}-${to}-${status >> 1}`, senderFacebookId: from, receiverFacebookId: to,
            giftStatus: status, expire: (number + 1) * day, isToday: true,
        });
        content('People').friends.forEach(({id}, place) => {
            const turn = (number + place) % 4;
            if (turn < 2) add(id, me, turn ? ASKED : SENT);
            if (sent.has(id)) add(me, id, turn ? SENT : CLAIMED);
            if (asked.has(id)) add(me, id, turn ? ASKED : HELPED);
        });
        return {gifts: list.filter(gift => !done.has(gift.giftId))};
    }

    const address = kind => request => {
        for (const id of request.targetFacebookIds) today()[kind].add(id);
        return {};
    };
    const finish = request => ({giftIds: request.giftIds.filter(id => !today().done.has(id) && today().done.add(id))});

    function addAnswer(name) {
        talk.push({messageType: REPLY, message: content('Support')[name], createdAt: state.now});
        hasNews = true;
    }

    return {
        ListMail() {
            const age = state.now - firstDay;
            const isDue = mail => (mail.validTime || 0) <= age && age < mail.expire && !claimedMails.has(mail.mailId);
            return {mails: content('Mails').mails.filter(isDue).map(mail => ({...mail, expire: firstDay + mail.expire}))};
        },
        ClaimMail({mailId}) {
            if (claimedMails.has(mailId)) refuse();
            claimedMails.add(mailId);
            return {mailId};
        },
        ListGifts: listGifts,
        SendGifts: address('sent'),
        AskGifts: address('asked'),
        ClaimGifts: finish,
        ReplyGifts: finish,
        ListUserComplainMessage() {
            if (talk.length === 0) addAnswer('welcome');
            hasNews = false;
            return {messages: talk};
        },
        SendUserComplainMessage({message}) {
            talk.push({...message, createdAt: state.now});
            addAnswer('answer');
            return {};
        },
        AutoSendUserComplainMessage({id}) {
            addAnswer(id === deletionWish ? 'deletion' : 'answer');
            return {id};
        },
        CheckUserComplainMessage: () => ({result: hasNews}),
    };
};
