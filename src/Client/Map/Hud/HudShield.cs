namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Left_Top/Grid/Protect")] public HudShield Shield;
}

/// <summary>Remaining time of the city's shield, shown on the map. Clicking it opens the list of shields.</summary>
public sealed class HudShield(SceneObject root) : HudPart(root)
{
    [PopupField("")] MainProtectWidget countdown;

    long shownEnd;

    static LEnergyGauge Gauge => LEnergyGauge.I;

    [PopupEvent(TEventType.PlayerProtect)]
    public override void OnTabSelected()
    {
        rootObj.Active = Tab == WORLD && Gauge.ShieldRemainTime > 0;
        if (!rootObj.Active || shownEnd == Gauge.ShieldRemainEndTime) return;

        shownEnd = Gauge.ShieldRemainEndTime;
        countdown.SetData(shownEnd, Gauge.ShieldTotalTime);
    }

    public override void OnSecond()
    {
        if (rootObj.Active) OnTabSelected();
    }

    protected override void OnLoad() => rootObj.OnClick(() => PopupManager.I.ShowPanel<UIPlayerCityBuff>());

    protected override void OnShown() => OnTabSelected();

    protected override void OnHidden()
    {
        countdown.Clear();
        shownEnd = 0;
    }
}
