// Live events, news and sales of the built-in server. All come in rounds that follow from the date, so that a new
// start of the game finds them as they were.
#include <algorithm>

#include "activity.pb.h"
#include "engine/content/Content.h"
#include "engine/data/Format.h"
#include "error_code.pb.h"
#include "net/Messages.h"
#include "net/server/EventCalendar.h"
#include "net/server/LocalServer.h"
#include "others.pb.h"
#include "shop.pb.h"

using namespace Ferrunkit::Network::API::Protocol;

namespace Ferrunkit::Network {

namespace {

// One round of something that comes again every so many days.
struct Round {
    uint64_t Number, Start, End, RewardEnd;

    Round(const Json& row, uint64_t number) : Number(number) {
        Start = (number * Every(row) + row["Offset"].UInt64()) * Day;
        End = Start + row["Days"].UInt64(Every(row)) * Day;
        RewardEnd = End + row["RewardDays"].UInt64() * Day;
    }
    // The latest that has begun.
    static Round At(const Json& row, uint64_t time) {
        return Round(row, (time / Day - row["Offset"].UInt64()) / Every(row));
    }
    static uint64_t Every(const Json& row) { return std::max<uint64_t>(row["EveryDays"].UInt64(), 1); }
};

}  // namespace

static ResActivity& AddEvent(SGetResActivities& reply, const Json& row, const std::string& run) {
    ResActivity& activity = *reply.add_activities();
    activity.set_activity_type(row["ActivityType"].Text());
    activity.set_activity_id(activity.activity_type() + '_' + run);
    if (row.Has("Config")) activity.set_config(::Content::Instance().Text(row["Config"].Text() + ".json"));
    for (const Json& path : row["ResourcePath"]) activity.add_resource_path(path.Text());
    return activity;
}

// The round that goes on, or the next one if it is near.
static void AddRound(SGetResActivities& reply, const Json& row, uint64_t advanceDays) {
    uint64_t now = LocalServer::Time();
    Round round = Round::At(row, now);
    if (round.RewardEnd <= now) round = Round::At(row, now + advanceDays * Day);
    if (round.RewardEnd <= now) return;
    ResActivity& activity = AddEvent(reply, row, row["KeepsId"].Bool() ? "0" : std::to_string(round.Number));
    activity.set_start_time(round.Start);
    activity.set_end_time(round.End);
    activity.set_reward_end_time(round.RewardEnd);
}

// The game chooses the time of a chain's run, and asks for what belongs to it. That run takes the calendar's place.
static const ServerAnswer<CGetResActivities, SGetResActivities> NAMELESS{[](auto& request, auto& reply) {
    const EventCalendar& calendar = EventCalendar::Instance();
    for (const Json& row : calendar.Rows) {
        if (!calendar.Lists(row["ActivityType"].Text())) continue;
        auto asked = request.activity_types().find(row["ActivityType"].Text());
        if (row["InChain"].Bool() && asked != request.activity_types().end()) {
            ResActivity& activity = AddEvent(reply, row, "chain_" + asked->second);
            activity.set_activity_mode(CUSTOM_MODE);
            activity.set_user_data(asked->second);
        } else if (row.Has("EveryDays")) {
            AddRound(reply, row, request.advance_days());
        }
    }
    return SUCCESS;
}};

static const ServerAnswer<CGetActivityTimes, SGetActivityTimes> NAMELESS{[](auto& request, auto& reply) {
    const Json& rows = EventCalendar::Instance().Rows;
    for (auto& type : request.activity_types()) {
        auto row =
            std::find_if(rows.begin(), rows.end(), [&](auto& one) { return one["ActivityType"].Text() == type; });
        if (row == rows.end()) continue;
        Round round = Round::At(*row, LocalServer::Time());
        ActivityTime& time = *reply.add_activities();
        time.set_activity_type(type);
        time.set_start_time(int64_t(round.Start));
        time.set_end_time(int64_t(round.End));
        time.set_reward_end_time(int64_t(round.RewardEnd));
    }
    return SUCCESS;
}};

static const ServerAnswer<CListAnnouncements, SListAnnouncements> NAMELESS{[](auto&, auto& reply) {
    uint64_t now = LocalServer::Time();
    const Json news = LocalServer::Content("Announcements");
    for (const Json& row : news["Announcement"]) {
        if (Round::At(row, now).End > now) Messages::FromJson(row.Write(), *reply.add_announcement());
    }
    return SUCCESS;
}};

// The shop's sales that run now.
static const ServerAnswer<CGetShopConfig, SGetShopConfig> NAMELESS{[](auto&, auto& reply) {
    uint64_t now = LocalServer::Time();
    for (const Json& row : LocalServer::Content("Sales")) {
        Round round = Round::At(row, now);
        if (round.End <= now) continue;
        ShopSaleConfig& sale = *reply.add_shop_sale_configs();
        sale.set_shop_item_id(uint32_t(row["Product"].Int()));
        sale.set_shop_sale_ins_id(Format("{0}_{1}_{2}", row["Type"].Text(), row["Product"].Int(), round.Number));
        sale.set_shop_sale_type(row["Type"].Text());
        sale.set_shop_sale_data1(row["Data"][0].Int());
        sale.set_shop_sale_data2(row["Data"][1].Int());
        sale.set_shop_sale_data3(row["Data"][2].Int());
        sale.set_start_time(round.Start);
        sale.set_end_time(round.End);
        sale.set_open_type(row["OpenType"].Text());
        sale.set_open_param(row["OpenParam"].Text());
    }
    return SUCCESS;
}};

}  // namespace Ferrunkit::Network
