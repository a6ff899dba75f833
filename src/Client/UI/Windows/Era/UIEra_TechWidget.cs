namespace UI;

/// <summary>Headings for the eras with technologies, up to the selected era. At most one is expanded and shows its tree.</summary>
public sealed partial class UIEra_TechWidget(SceneObject root, UIEra_EraScrollContent topTab) : UIWidgetBase(root)
{
    static readonly TEventType[] changes =
        [TEventType.UpdateAllTechList, TEventType.UpdateTech, TEventType.RefreshAssetAck, TEventType.TechQuestAck];

    [PopupField("ScrollView")] SkelnLoopListView loopListView;

    readonly TreeViewItemCountMgr treeItemCountMgr = new();
    NTimer.Timer? timer;

    static List<int> ErasWithTrees => BuildSeatData.I.mTypes;

    int HeadingCount => ErasWithTrees.Count(era => era <= topTab.SelectedEra);

    /// <summary>Expands the latest tree, which may belong to an earlier era, since not every era has one.</summary>
    public override bool SetData()
    {
        Unfold(HeadingCount - 1);
        return true;
    }

    public override void SetRootVisible(bool visible)
    {
        base.SetRootVisible(visible);
        EventMgr.UnregisterEvent(this);
        NTimer.SafeDestroy(ref timer);
        if (!visible) return;

        foreach (var change in changes) EventMgr.RegisterEvent(change, TechPanel.I.UpdateAll, this);
        EventMgr.RegisterEvent(TEventType.OnGuidEraTechID, () => Unfold(0), this);
        Research.AnnounceResults(this);
        NTimer.TickNoPool(ref timer, NTimer.INF, 1, TechPanel.I.UpdateTime);
    }

    void OnExpandClicked(int index)
    {
        Unfold(treeItemCountMgr.IsTreeItemExpand(index) ? -1 : index);
    }

    /// <summary>Expands the tree with this index (-1 for none) and collapses the others. Up to two headings stay above it.</summary>
    void Unfold(int index)
    {
        TechPanel.I.Clean();
        treeItemCountMgr.Clear();
        for (int i = 0; i < HeadingCount; i++) treeItemCountMgr.AddTreeItem(1, isExpand: i == index);
        loopListView.SetItems(treeItemCountMgr.GetTotalItemAndChildCount(), OnGetItemByIndex);
        if (index > 2) loopListView.MovePanelToItemIndex(index - 2);
    }

    SkelnLoopListViewItem? OnGetItemByIndex(SkelnLoopListView list, int index)
    {
        if (treeItemCountMgr.QueryTreeItemByTotalIndex(index) is not { } section) return null;

        int era = ErasWithTrees[section.mTreeItemIndex];
        var row = list.NewListViewItem(section.IsChild(index) ? "ChildItem" : "Item")!;
        if (section.IsChild(index))
            row.SceneObject.Get<UIEraTechChildItem>().SetItemData(era);
        else
            row.SceneObject.Get<UIEraTechItem>().SetItemData(section.mTreeItemIndex, era, section.mIsExpand, OnExpandClicked);
        return row;
    }
}

/// <summary>The heading of an era's tree.</summary>
public sealed class UIEraTechItem : Component
{
    public Text title;
    public Image banner;
    public SceneObject arrow_n, arrow_s;

    public void SetItemData(int index, int era, bool isExpanded, Action<int> onClick)
    {
        // If the name numbers the parts of the era, leave the number out, since the heading stands for all of them.
        string name = TaskGameData.GetEraName(era);
        int number = name.LastIndexOf('1');
        title.Value = number > 0 ? name[..number] : name;

        UIHelper.SetImage(banner, $"Assets/q5/Q5R7/Res/UI/Atlas/ResearchBanner/UI_active_{index + 1}.png", asyncMode: false);
        arrow_s.Active = isExpanded;
        arrow_n.Active = !isExpanded;
        SceneObject.OnClick(() => onClick(index));
    }
}

/// <summary>Row that contains an era's tree and adapts to its height.</summary>
public sealed class UIEraTechChildItem : Component
{
    public SceneObject tree, buildingItemBase;
    public RectTransform line_d_u, line_l_r, line_r_l, line_bg;

    public void SetItemData(int era)
    {
        TechPanel.I.Init(tree, era, new Lines(line_d_u, line_l_r, line_r_l, line_bg), buildingItemBase);
        var rect = SceneObject.RectTransform;
        rect.Size = rect.Size with { Y = tree.RectTransform.Size.Y * tree.Transform.LocalScale.Y };
    }
}
