namespace UI;

/// <summary>Template references of an overview section: its title and the node that holds its rows.</summary>
public sealed class UIOverviewSection : Component
{
    public Text TextTitle;
    public SceneObject GoList;
}

/// <summary>Sections of the overview.</summary>
enum OverviewKind { BuildingTech = 1, Recruit, March }

/// <summary>A section of the overview. A row's position determines what it shows.</summary>
abstract class OverviewSection
{
    readonly SceneObject root;

    protected OverviewSection(SceneObject root, UIOverview overview, OverviewKind kind)
    {
        this.root = root;
        Overview = overview;
        var rows = CH<CR8Overview>.RawList().FindAll(row => row.Group == (int)kind);
        if (rows is []) D.Error($"Can not find data in table overview with group: {kind}");

        UIHelper.FillList(root.Get<UIOverviewSection>().GoList, rows, (node, entry) =>
        {
            var item = node.Get<UIOverviewItem>();
            item.init(entry);
            Items.Add(item);
        });
    }

    /// <summary>Whether an idle queue calls for a red dot.</summary>
    public abstract bool HasFreeQueue { get; }

    protected UIOverview Overview { get; }

    protected List<UIOverviewItem> Items { get; } = [];

    public void SetActive(bool isShown) => root.Active = isShown;

    public void Update()
    {
        if (!root.IsActiveInScene) return;

        for (int i = 0; i < Items.Count; i++) Show(i, Items[i]);
    }

    protected abstract void Show(int index, UIOverviewItem item);

    /// <summary>Shows a queue as locked, busy or free.</summary>
    /// <param name="end">When the current work ends, in milliseconds. If this has passed, the queue is free.</param>
    /// <param name="leadsOn">Whether the button also works while the queue is busy.</param>
    protected static void ShowQueue(UIOverviewItem item, long end, long fullTime, bool leadsOn = false)
    {
        item.ShowLock();
        bool isOpen = item.IsOpen;
        long left = end - GameTime.Time;
        bool isBusy = isOpen && left > 0;
        item.BarTime!.SceneObject.Active = isBusy;
        item.TextFree.SceneObject.Active = isOpen && !isBusy;
        item.BtnGo.Active = isOpen && (leadsOn || !isBusy);
        if (!isBusy) return;

        item.BarTime.Value = 1 - (float)left / Math.Max(1, fullTime);
        item.TextTime.Value = UIHelper.GetFormatTime(left);
    }
}
