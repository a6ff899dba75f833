namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/worldLineUp")] public HudLineUp LineUp;

    /// <summary>The heroes of a line-up have changed.</summary>
    public void OnRefreshHeroLineData()
    {
        CityTab.UpdateFormationNum();
        Head.SetFlushData();
    }

    [Later("Map")] public void OnHideOperation() { }
}

/// <summary>The strip from which a line-up is chosen for a march. It is put away on the way to the city.</summary>
[Later("Map")]
public sealed class HudLineUp(SceneObject root) : HudPart(root);
