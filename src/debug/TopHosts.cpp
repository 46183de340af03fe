// A list of five thousand made-up players: how lists are made, and how they feel.
#include "engine/content/Template.h"
#include "engine/core/Random.h"
#include "engine/data/Format.h"
#include "ui/common/CommonUtils.h"
#include "ui/lists/TableView.h"
#include "ui/window/UIManager.h"

namespace {

struct Player {
    std::string Name;
    int Points = 0, Portrait = 1, Frame = 1;
    bool IsMe = false;
};

class HostCell : public VariVovir::TableViewCell {
public:
    void OnCreated() override {
        _me = Host().Find("Item/frame");
        _medals = Host().Find("Item/RankBg");
        _rank = Host().Get<Label>("Item/RankBg/RankNumber");
        _portrait = Host().Get<Image>("Item/Headframe/HeadIcon");
        _frame = Host().Get<Image>("Item/Headframe/FrameImage");
        _name = Host().Get<Label>("Item/NickName");
        _points = Host().Get<Label>("Item/Points/Points");
        _bestPoints = Host().Find("Item/Points/BG/First");
        _reward = Host().Find("Item/UILeaderboardRewardCell/BonusBox");
        Host().Find("Item/Time")->SetActive(false);
        _name->Host().SetAnchoredPosition(_name->Host().AnchoredPosition() - Vec2(0, 12));
    }

    void Show(const Player& host, int rank) {
        _me->SetActive(host.IsMe);
        for (int i = 1; i <= 3; ++i) _medals->Child(size_t(i - 1)).SetActive(i == rank);
        _bestPoints->SetActive(rank == 1);
        _reward->SetActive(rank <= 10);
        _rank->SetText(std::to_string(rank));
        _name->SetText(host.Name);
        _points->SetText(Format("{0:N0}", host.Points));
        _portrait->SetSprite(Format("TarvikCommonAtlas/portrait_{0}", host.Portrait));
        _frame->SetSprite(Format("TarvikCommonAtlas/portrait_frame_{0}", host.Frame));
    }

private:
    Ref<Node> _me, _medals, _bestPoints, _reward;
    Ref<Label> _rank, _name, _points;
    Ref<Image> _portrait, _frame;
};

class TopHostsController : public UIWindowController {
    static constexpr int Count = 5000, Climb = 5;

    void PrivateAwake() override {
        _root = GetItem("Root");
        _row = UIRoot::LoadTemplet("EventLeaderboard/UILeaderboardItem");
        _table = GetItem<VariVovir::TableView>("Root/List");
        _table->Offset = {.Top = 4, .Bottom = 4};
        _table->Init({.NumberOfCells = {this, [this] { return int(_hosts.size()); }},
                      .CellSize = 104,
                      .TransformOfIndex = {this, [this](int index) { return _table->Reuse<HostCell>(index, *_row); }},
                      .OnInitCell = {this, &TopHostsController::ShowHost}});
        _table->SetFloatingIndex({this, [this] { return _me; }});
        BindClick("Root/CloseButton", {this, [this](Node&) { CloseWindowWithinUIMgr(true); }});
        BindClick("Root/ButtonGroup/TopButton", {this, [this](Node&) { _table->ScrollToTargetIndex(0); }});
        BindClick("Root/ButtonGroup/MeButton", {this, [this](Node&) { _table->ScrollToTargetIndex(_me); }});
        BindClick("Root/ButtonGroup/ClimbButton", {this, &TopHostsController::OnClimb});
    }

    void OnOpenWindow(const Args&) override {
        CommonUtils::TweenOpen(_root);
        MakeHosts();
        _table->ReloadData(VariVovir::TableView::ReloadType::ScrollTo, _me);
    }

    void MakeHosts() {
        static const char* const first[] = {"Sunny", "Captain", "Miss", "Little", "Grand", "Lucky", "Doctor", "Old"};
        static const char* const last[] = {"Marigold", "Pepper", "Olive", "Juniper", "Basil", "Clementine", "Fig"};
        Random random(7);
        _hosts.clear();
        for (int i = 0; i < Count; ++i) {
            std::string name = Format("{0} {1}", first[random.Range(0, 8)], last[random.Range(0, 7)]);
            _hosts.push_back({name, (Count - i) * 25 + random.Range(0, 25), random.Range(1, 7), random.Range(1, 5)});
        }
        _me = 2024;
        _hosts[size_t(_me)].Name = "You";
        _hosts[size_t(_me)].IsMe = true;
    }

    void ShowHost(VariVovir::TableViewCell& cell, int index) {
        static_cast<HostCell&>(cell).Show(_hosts[size_t(index)], index + 1);
    }

    // The row goes up while the list still has its old order.
    void OnClimb(Node&) {
        int to = std::max(_me - Climb, 0);
        if (to == _me || _table->IsAutoMoving()) return;
        _table->ReloadData(VariVovir::TableView::ReloadType::ScrollTo, _me);
        _hosts[size_t(_me)].Points = _hosts[size_t(to)].Points + 1;
        _table->MoveCellToTargetIndex(_me, to, {this, [this, to] {
                                                    std::rotate(_hosts.begin() + to, _hosts.begin() + _me,
                                                                _hosts.begin() + _me + 1);
                                                    _me = to;
                                                    _table->ReloadData();
                                                }});
    }

    Ref<Node> _root;
    Ref<VariVovir::TableView> _table;
    std::shared_ptr<const Template> _row;
    std::vector<Player> _hosts;
    int _me = 0;
};
WINDOW_CLASS(TopHostsController)

}  // namespace
