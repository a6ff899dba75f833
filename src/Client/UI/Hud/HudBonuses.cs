namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Left_Top/Grid/Bonuses")] public HudBonuses Bonuses;
}

/// <summary>Shows how long the player's next temporary bonus to expire will last. A click explains all of them.</summary>
public sealed class HudBonuses(SceneObject root) : HudPart(root)
{
    /// <summary>How far below the middle of the button the bubble points, so that it doesn't cover the time.</summary>
    const float TipOffset = 80;

    [PopupField("Text")] Text time;

    static IEnumerable<Buff> Running => BuffMgr.I.TimedBuffs.Where(buff => buff.endTs > GameTime.Time);

    [PopupEvent(TEventType.UpdateBuffNtf)]
    [PopupEvent(TEventType.UpdateBuffDeleteNtf)]
    public override void OnTabSelected()
    {
        var next = Running.MinBy(buff => buff.endTs);
        rootObj.Active = next != null && Tab is WORLD or CITY;
        if (next != null) time.Value = SCommon.Seconds2DHMFull((int)((next.endTs - GameTime.Time) / 1000));
    }

    public override void OnSecond()
    {
        if (rootObj.Active) OnTabSelected();
    }

    protected override void OnLoad() => rootObj.OnClick(ExplainAll);

    protected override void OnShown() => OnTabSelected();

    static string Describe(Buff buff)
    {
        int category = CH<CBuff>.I(buff.cfgID)?.Category ?? 0;
        var amount = new BuffMgr.BuffDataInfo(category, buff.value, CH<CBuffCategory>.I(category)?.ValFormat);
        return $"{BuffMgr.GetBuffNameByID(buff.cfgID)} +{amount.DisplayValue}  {UIHelper.GetFormatTime(buff.endTs - GameTime.Time)}";
    }

    void ExplainAll() => UIBubbleTipsMgr.I.ShowTip(new()
    {
        title = LocalizationMgr.Get("HUD_bonuses"),
        desc = string.Join('\n', Running.Select(Describe)),
        pos = UIHelper.CenterOf(rootObj.Transform),
        PosOffset = new(0, -TipOffset, 0),
        refTransform = rootObj.Transform,
        arrowDir = ArrowDir.Top,
    });
}
