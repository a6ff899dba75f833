namespace Public;

/// <summary>Data for a small window that shows one item or resource: either an id with an amount, or complete data.</summary>
public abstract class AssetIconData<TData, TWindow> : UIData where TData : class
{
    public int ID { get; set; }
    public int Num { get; set; }
    public TData? Data { get; set; }
    public bool IsShowNum { get; set; }
    public bool Clickable { get; set; }
    public Action<TWindow>? ClickFunc { get; set; }
    public SceneObject? Parent { get; set; }

    /// <summary>Position of the window. If null, it is at the parent's origin.</summary>
    public TransformInfo? Trans { get; set; }
}

/// <summary>A small window inside another one, with a picture and its amount. If there is no data, it hides.</summary>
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
