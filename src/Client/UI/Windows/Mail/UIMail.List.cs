using MailItem = Logic.MailBoxCacheController.MailItem;

namespace UI;

public sealed partial class UIMail
{
    const string List = Main + "content/canvas_list/scroll_view";

    readonly TreeViewItemCountMgr treeItemCountMgr = new();
    List<MailItem> entries = [];

    [PopupField(List)] SkelnLoopListView list;

    /// <summary>Row of the expanded folder, which stays at the top of the list while its reports scroll past.</summary>
    [PopupField(List + "/Viewport/headItem")] UIMailItem stickyHeadItem;

    void InitList()
    {
        stickyHeadItem.SetClickCallBack(OnExpandClicked, OpenMail);
        list.InitListView(0, CreateRow);
        list.ScrollRect.Changed += _ =>
        {
            list.UpdateListView();
            UpdateStickyHeadPos();
        };
    }

    void RefreshList(bool toTop)
    {
        entries = [.. boxes.SelectMany(box => box.MailHeads)];
        treeItemCountMgr.Clear();
        foreach (var entry in entries)
            treeItemCountMgr.AddTreeItem(entry.IsFolder ? entry.mails.Count : 0, entry.mIsExpand);
        list.SetItems(treeItemCountMgr.GetTotalItemAndChildCount(), CreateRow, toTop);
        UpdateStickyHeadPos();
    }

    SkelnLoopListViewItem? CreateRow(SkelnLoopListView view, int index)
    {
        if (treeItemCountMgr.QueryTreeItemByTotalIndex(index) is not { } section) return null;

        var entry = entries[section.mTreeItemIndex];
        bool isChild = section.IsChild(index);
        var row = view.NewListViewItem(isChild ? "childitem" : "item")!;
        row.UserIntData1 = section.mTreeItemIndex;
        if (isChild)
            ShowReport(row.SceneObject.Get<UIMailChildItem>(), entry, entry.mails[section.GetChildIndex(index)]);
        else
            ShowEntry(row.SceneObject.Get<UIMailItem>(), entry, section.mTreeItemIndex);
        return row;
    }

    void ShowReport(UIMailChildItem row, MailItem folder, MailData report)
    {
        row.InitData(folder, report, OnLetterClick);
        ShowCheckBox(row.tick, report);
    }

    void ShowEntry(UIMailItem row, MailItem entry, int place)
    {
        row.SetClickCallBack(OnExpandClicked, OnLetterClick);
        row.SetItemData(place, entry, entry.mIsExpand);
        ShowCheckBox(row.tick, entry.IsFolder ? null : entry.mails[0]);
    }

    [PopupEvent(TEventType.OpenEntryChanged)]
    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void MarkOpenLetter()
    {
        foreach (var row in list.SceneObject.AllBelow<UIMailItem>()) row.MarkIfOpen();
        foreach (var row in list.SceneObject.AllBelow<UIMailChildItem>()) row.MarkIfOpen();
    }

    void OnExpandClicked(int treeIndex)
    {
        int row = treeItemCountMgr.ToggleItemExpand(treeIndex);
        entries[treeIndex].mIsExpand = treeItemCountMgr.IsTreeItemExpand(treeIndex);

        bool isAbove = list.ItemList is [var first, ..] && first.ItemIndex > row;
        list.SetItems(treeItemCountMgr.GetTotalItemAndChildCount(), CreateRow, resetPos: false);
        if (isAbove) list.MovePanelToItemIndex(row);
        UpdateStickyHeadPos();
    }

    /// <summary>Keeps the expanded folder's row at the top of the list. The next section pushes it out.</summary>
    void UpdateStickyHeadPos()
    {
        float scrolled = list.ContainerTrans.AnchoredPosition.Y;
        var folder = FolderAtTop(scrolled);
        stickyHeadItem.SceneObject.Active = folder != null;
        if (folder == null) return;

        stickyHeadItem.SetItemData(folder.mTreeItemIndex, entries[folder.mTreeItemIndex], folder.mIsExpand);

        var last = list.ItemList.Last(row => row.UserIntData1 == folder.mTreeItemIndex);
        bool isEndInSight = last.ItemIndex == folder.mEndIndex;
        float roomLeft = -last.BottomY - scrolled;
        float pushedOut = isEndInSight ? Math.Max(0, stickyHeadItem.RectTransform.Size.Y - roomLeft) : 0;
        stickyHeadItem.RectTransform.AnchoredPosition = new(0, pushedOut);
    }

    /// <summary>The expanded folder at the top edge of the list; null if there is none, or if the list isn't scrolled.</summary>
    TreeViewItemCountData? FolderAtTop(float scrolled)
    {
        if (scrolled <= 0) return null;

        var row = list.ItemList.FirstOrDefault(each => -each.BottomY + each.Padding > scrolled);
        if (row == null) return null;

        var section = treeItemCountMgr.GetTreeItem(row.UserIntData1);
        return section is { mIsExpand: true, mChildCount: > 0 } ? section : null;
    }
}
