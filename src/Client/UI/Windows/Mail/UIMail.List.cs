using MailItem = Logic.MailBoxCacheController.MailItem;

namespace UI;

public sealed partial class UIMail
{
    const string List = Main + "content/canvas_list/scroll_view";

    readonly TreeViewItemCountMgr treeItemCountMgr = new();
    List<MailItem> entries = [];

    [PopupField(List)] SkelnLoopListView list;

    /// <summary>The open folder's own row, laid over the top of the list while its reports go by.</summary>
    [PopupField(List + "/Viewport/headItem")] UIMailItem stickeyHeadItem;

    void InitList()
    {
        stickeyHeadItem.SetClickCallBack(OnExpandClicked, OpenMail);
        list.InitListView(0, MakeRow);
        list.ScrollRect.Changed += _ => UpdateStickeyHeadPos();
    }

    void RefreshList(bool toTop)
    {
        entries = [.. boxes.SelectMany(box => box.MailHeads)];
        treeItemCountMgr.Clear();
        foreach (var entry in entries)
            treeItemCountMgr.AddTreeItem(entry.foldType > 0 ? entry.mails.Count : 0, entry.mIsExpand);
        list.SetItems(treeItemCountMgr.GetTotalItemAndChildCount(), MakeRow, toTop);
        UpdateStickeyHeadPos();
    }

    SkelnLoopListViewItem? MakeRow(SkelnLoopListView view, int index)
    {
        if (treeItemCountMgr.QueryTreeItemByTotalIndex(index) is not { } section) return null;

        var entry = entries[section.mTreeItemIndex];
        bool isChild = section.IsChild(index);
        var row = view.NewListViewItem(isChild ? "childitem" : "item")!;
        row.UserIntData1 = section.mTreeItemIndex;
        if (isChild)
        {
            var report = entry.mails[section.GetChildIndex(index)];
            var item = row.SceneObject.Get<UIMailChildItem>();
            item.InitData(entry, report, OnLetterClick);
            ShowTick(item.tick, report);
        }
        else
        {
            var item = row.SceneObject.Get<UIMailItem>();
            item.SetClickCallBack(OnExpandClicked, OnLetterClick);
            item.SetItemData(section.mTreeItemIndex, entry, entry.mIsExpand);
            ShowTick(item.tick, entry.foldType > 0 ? null : entry.mails[0]);
        }
        return row;
    }

    [PopupEvent(TEventType.OpenEntryChanged)]
    [PopupEvent(TEventType.ScreenArranged)]
    void MarkOpenLetter()
    {
        foreach (var row in list.SceneObject.AllBelow<UIMailItem>()) row.MarkIfOpen();
        foreach (var row in list.SceneObject.AllBelow<UIMailChildItem>()) row.MarkIfOpen();
    }

    void OnExpandClicked(int treeIndex)
    {
        int row = treeItemCountMgr.ToggleItemExpand(treeIndex);
        bool isAbove = list.ItemList is [var first, ..] && first.ItemIndex > row;
        list.SetItems(treeItemCountMgr.GetTotalItemAndChildCount(), MakeRow, resetPos: false);
        if (isAbove) list.MovePanelToItemIndex(row);
        UpdateStickeyHeadPos();
    }

    /// <summary>The next section pushes the head out at the top.</summary>
    void UpdateStickeyHeadPos()
    {
        float scrolled = list.ContainerTrans.AnchoredPosition.Y;
        var head = stickeyHeadItem.SceneObject;
        var crossing = list.ItemList.FirstOrDefault(row => -row.BottomY + row.Padding > scrolled);
        var section = crossing == null ? null : treeItemCountMgr.GetTreeItem(crossing.UserIntData1);

        bool isInOpenFolder = section is { mIsExpand: true, mChildCount: > 0 };
        head.Active = isInOpenFolder && scrolled > 0 && -crossing!.TopY < scrolled;
        if (!head.Active) return;

        stickeyHeadItem.SetItemData(section!.mTreeItemIndex, entries[section.mTreeItemIndex], section.mIsExpand);
        var last = list.ItemList.Last(row => row.UserIntData1 == section.mTreeItemIndex);
        float left = -last.BottomY - scrolled;
        bool isSectionEnd = last.ItemIndex == section.mEndIndex;
        float height = head.Transform.RectTransform.Size.Y;
        stickeyHeadItem.RectTransform.AnchoredPosition = new(0, isSectionEnd ? Math.Max(0, height - left) : 0);
    }
}
