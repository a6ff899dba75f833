namespace UI;

public sealed class UICommonFlyData : UIData
{
    public Vector3 startpos, endpos;

    /// <summary>The object to copy.</summary>
    public SceneObject? template;

    public int num;
}

/// <summary>Each time it is shown, makes a copy of an object fly in a straight line.</summary>
public sealed class UICommonFly : UIBase
{
    [PopupField("Root")] Transform flyRoot;

    int activeFlights;

    public override string assetPath => "CommonFly/CommonFly";
    public override bool SyncLoad => true;
    public override bool UseDefaultUIRoot => false;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;
    public override int SortingLayer => CustomSortingLayer.Dialog;

    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted;

    public void UpdateData()
    {
        if (InitData is UICommonFlyData data) Fly(data);
    }

    public void Fly(UICommonFlyData data)
    {
        if (!IsShow || data.template == null) return;

        activeFlights++;
        UIHelper.FlyNoPool_line(data.template, flyRoot, data.startpos, data.endpos, OnArrived);
    }

    protected override void OnShown() => UpdateData();

    void OnArrived()
    {
        activeFlights--;
        if (activeFlights == 0) CloseSelf();
    }
}
