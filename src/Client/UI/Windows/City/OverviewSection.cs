namespace UI;

/// <summary>One kind of queues in the overview: the title and the node that holds its lines.</summary>
public sealed class UIOverviewSection : Component
{
    public Text TextTitle;
    public SceneObject GoList;
}

/// <summary>The groups of the overview's rows.</summary>
enum OverviewKind { BuildingTech = 1, Recruit, March }

/// <summary>The lines of one kind of queues. The place of a line in its group says which queue it shows.</summary>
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

    /// <summary>A queue stands free, whether or not there is work for it now.</summary>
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

    /// <summary>Shows a queue as closed, busy until a time, or free.</summary>
    /// <param name="end">In milliseconds; one that is over means free.</param>
    /// <param name="leadsOn">Whether the button leads there also while the queue is busy.</param>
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
