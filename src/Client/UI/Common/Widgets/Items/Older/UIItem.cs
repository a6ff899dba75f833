namespace Public;

/// <summary>What a small window for one item or resource is opened with: an id with an amount, or else ready data.</summary>
public abstract class AssetIconData<TData, TWindow> : UIData where TData : class
{
    public int ID { get; set; }
    public int Num { get; set; }
    public TData? Data { get; set; }
    public bool IsShowNum { get; set; }
    public bool Clickable { get; set; }
    public Action<TWindow>? ClickFunc { get; set; }
    public SceneObject? Parent { get; set; }

    /// <summary>Where the window sits; at the parent's origin if null.</summary>
    public TransformInfo? Trans { get; set; }
}

public sealed class UIItemData : AssetIconData<ItemData, UIItem>;

public sealed class UIRssData : AssetIconData<RssData, UIRss>;

/// <summary>A small window inside another, with one picture and its amount. Without data it hides.</summary>
public abstract class AssetIconWindow<TData, TSelf>(AssetIconData<TData, TSelf> request) : UIBase(request)
    where TData : class where TSelf : AssetIconWindow<TData, TSelf>
{
    TData? data;

    public override bool SyncLoad => true;

    protected bool ShowsAmount => request.IsShowNum;

    public TData? GetData() => data;

    public void SetData(TData? data)
    {
        this.data = data;
        Refresh();
    }

    public void SetActive(bool active) => sceneObject.Alive?.Active = active;

    public SceneObject GetSceneObject() => sceneObject;

    public void SetScrollRectFilter(SceneObject? scrollRectObj) =>
        HostSceneObjectWrap.SetEventTriggerInScrollRectFilter(sceneObject, scrollRectObj);

    public override void Refresh()
    {
        SetActive(data != null);
        if (sceneObject != null && data != null) Fill(data);
    }

    protected static void ShowAmount(SceneObject cell, string? amount)
    {
        foreach (string label in (ReadOnlySpan<string>)["OwnFront", "OwnBack"])
        {
            cell.FindChild(label)?.Active = amount != null;
            UIHelper.SetText(cell, label, "X" + amount);
        }
    }

    protected abstract TData Create(int id, int count);

    protected abstract void Fill(TData data);

    protected override void OnInit() => data = request.ID != 0 ? Create(request.ID, request.Num) : request.Data;

    protected override void OnLoad()
    {
        sceneObject.SetParent(request.Parent, keepPlace: false);
        (request.Trans ?? TransformInfo.Origin).ApplyTo(rectTransform);
        if (request is { Clickable: true, ClickFunc: { } onClick })
            sceneObject.OnClick(() => onClick((TSelf)this));
    }

    protected override void OnShown() => Refresh();
}

public sealed class UIItem(UIItemData data) : AssetIconWindow<ItemData, UIItem>(data)
{
    public override string assetPath => "public/sp_icon_item";

    /// <summary>Draws an item onto nodes that a window has already.</summary>
    public static void SetItemUI(SceneObject itemTemplate, int itemId, long num) =>
        Draw(itemTemplate, itemId, ItemData.GetSummary(itemId), UIStringUtils.ExchangeCostValue(num));

    public void SetSelected(bool selected) => GetChild("sp_shine").Alive?.Active = selected;

    protected override ItemData Create(int id, int count) => new(id, count);

    protected override void Fill(ItemData data) =>
        Draw(sceneObject, data.ConfigID, data.Cfg == null ? "" : data.Summary, ShowsAmount ? $"{data.Count}" : null);

    static void Draw(SceneObject cell, int itemId, string summary, string? amount)
    {
        var look = RewardLook.Of("item", itemId);
        look.ShowIcon(cell.Find<Image>("sp_icon"), asyncMode: true);
        look.ShowFrame(cell.Find<Image>("Frame").Alive ?? cell.Find<Image>("sp_icon_di"));
        cell.FindChild("sp_icon_front")?.Active = false;
        UIHelper.SetSummary(cell, summary);
        ShowAmount(cell, amount);
    }
}

public sealed class UIRss(UIRssData data) : AssetIconWindow<RssData, UIRss>(data)
{
    public override string assetPath => "public/sp_icon_rss";

    /// <summary>0 hides the amount; anything else shows that of the data.</summary>
    public void SetOwnText(long own) => ShowAmount(sceneObject, own == 0 ? null : $"{GetData()?.Count}");

    protected override RssData Create(int id, int count) => new(id, count);

    protected override void Fill(RssData data)
    {
        UIHelper.SetImage(GetComponent<Image>("sp_icon"), data.DisplayKey);
        GetChild("sp_black_di/lab_num").Alive?.Active = ShowsAmount;
        UIHelper.SetText(sceneObject, "sp_black_di/lab_num", $"{data.Count}");
        SetOwnText(data.Count);
    }
}
