namespace UI;

[Later("City")]
public sealed class UIOverview : UIBase
{
    public static UIOverview? I => WndMgr.GetProxy<UIOverview>();

    public override string assetPath => "";

    public override WindowTraits Traits => WindowTraits.MainScreen | WindowTraits.NeverTop;

    /// <summary>Brings it back after a fight, unless the player has switched it off.</summary>
    public static void Restore()
    {
        if (Utils.MenuOepnUtils.CheckFuncOpenState("Unlock_Overview") && LSetting.I.GetSettingValue(LSetting.NotifiSettingType.Overview) == 0)
            I?.SetVisible(true);
    }

    public void SetVisible(bool visible) { }
}
