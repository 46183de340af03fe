#pragma once
#include "engine/core/Value.h"
#include "engine/data/List.h"
#include "ui/lists/ScrollList.h"

// What one item of a UIList does with its data.
template <class D>
class UIListItem : public Component {
public:
    int Index = -1;
    Value Context;  // what the list's owner gave it

    virtual void InitUI() {}     // once: finds its parts
    virtual void OnDispose() {}  // it has left the view, or is about to show other data
    virtual void OnBindData(const D& data) = 0;
    virtual void OnSelected(bool selected) = 0;
    virtual void OnDistancePercentFromViewCenter(float) {}  // 1 in the middle of the view, less towards its edges
};

// Shows a list of data in a scroll view, each by an item of class T. The content's layout group says how they stand.
template <class D, class T>
class UIList : public Object {
public:
    UIList(Node& scrollView, std::string_view itemPath, Value context = {})
        : _list(scrollView.GetOrAdd<ScrollList>()), _scroll(scrollView.Get<ScrollRect>()) {
        _list->OnItemCreate = [context](Node& node) {
            T& item = node.GetOrAdd<T>();
            item.Context = context;
            item.InitUI();
        };
        _list->OnItemLeave = [](Node& node) { node.Get<T>()->OnDispose(); };
        _list->onItemRender = {this, &UIList::Bind};
        _scroll->Changed.Add({this, &UIList::TellPlaces});
        _list->TakeLayout();
        _template = scrollView.Find(itemPath)->Copy();
        scrollView.Find(itemPath)->DestroyNow();
        _list->SetItem(*_template);
    }

    void SetDatas(List<D> datas) {
        _datas = std::move(datas);
        _list->SetChildCount(int(_datas.size()));
    }
    void AddDataRange(const std::vector<D>& more) {
        for (auto& data : more) _datas.push_back(data);
        _list->SetChildCount(int(_datas.size()));
    }
    void ClearDatas() { SetDatas(nullptr); }
    void ApplyData() { _list->RefreshViewItem(); }  // the data themselves have changed

    void ScrollTo(int index) { _list->ShowIndex(index); }
    void ScrollTo(float position) { _list->ShowPosition(position); }
    void Select(int index) {
        TellSelected(false);
        _selected = index;
        TellSelected(true);
    }
    const D* GetSelectedData() const {
        return _selected >= 0 && _selected < int(_datas.size()) ? &_datas[size_t(_selected)] : nullptr;
    }

private:
    void Bind(int index, Node& node) {
        T& item = *node.Get<T>();
        item.Index = index;
        item.OnSelected(index == _selected);
        item.OnBindData(_datas[size_t(index)]);
    }
    void TellSelected(bool selected) {
        for (auto& item : _scroll->Content->template GetAll<T>(false)) {
            if (item->Index == _selected) item->OnSelected(selected);
        }
    }
    void TellPlaces() {
        const Node& window = _scroll->Window();
        for (auto& item : _scroll->Content->template GetAll<T>(false)) {
            const Node& node = item->Host();
            Vec2 away = node.PlacementIn(window).Point(node.Area().Center()).Flat() - window.Area().Center();
            float part = _scroll->Vertical ? away.Y / window.Size().Y : away.X / window.Size().X;
            item->OnDistancePercentFromViewCenter(1 - std::abs(part) / 2);
        }
    }

    Ref<ScrollList> _list;
    Ref<ScrollRect> _scroll;
    std::unique_ptr<Node> _template;
    List<D> _datas;
    int _selected = -1;
};
