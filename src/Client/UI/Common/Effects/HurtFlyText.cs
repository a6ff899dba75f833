namespace UI;

public sealed class UIHurtFlyTextData : UIData
{
    public Vector3 pos;
    public int num, color;
    public bool isCrit, isMap;
}

/// <summary>The damage numbers above the merge field and above battles on the map. Shows at most thirty.</summary>
public sealed class HurtFlyText : SpecialSortingUI
{
    [PopupField("")] HurtFlyDataInfo hurtFlyDataInfo;

    public HurtFlyText() => mSortingOrder = -1;

    public override string assetPath => "HurtFlyText/UIHurtFlyText";
    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted;
    public override int PanelId => 11;
    public override int PlanDistance => 300;
    public override bool MissIfPop => true;
    public override int SortingLayer => CustomSortingLayer.SceneEffect;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    /// <summary>Does nothing while a popup is open, or if the point belongs to a view that isn't shown.</summary>
    public void ShowHurtNum(Vector3 pos, int num, int colorId, bool isCrit = false, bool isMap = false)
    {
        if (!IsShow || PopupManager.I.AnyPopup || HurtInfo.IsWrongView(isMap)) return;

        var style = hurtFlyDataInfo.GetParamData(colorId);
        hurtFlyDataInfo.ShowHurtNum(pos, num, style?.color ?? HurtFlyDataInfo.GetOldColor(colorId), isCrit, style, isMap);
    }

    public void UpdateData() => OnDataUpdated(InitData);

    protected internal override void OnDataUpdated(object? data)
    {
        if (data is UIHurtFlyTextData hurt)
            ShowHurtNum(hurt.pos, hurt.num, hurt.color, hurt.isCrit, hurt.isMap);
    }

    protected override void OnShown() => UpdateData();

    protected override void OnHidden(bool isClearAll) => hurtFlyDataInfo.ReturnAllToPool();
}
