namespace UI;

public sealed class UIHeroUpStarSuccData : PopupData
{
    public cspb.HeroData servHeroData = null!;

    /// <summary>Called once, when the window has closed.</summary>
    public Action? callBack;
}

/// <summary>Shows a hero's new star.</summary>
[Popup("Hero/UIHeroUpStarSucc")]
public sealed class UIHeroUpStarSucc : HeroResult
{
    public override int PanelId { get; set; } = 49;

    protected override long HeroId => ((UIHeroUpStarSuccData)Data!).servHeroData.heroId;

    protected override void OnShown()
    {
        base.OnShown();
        var limit = sceneObject.Child("Root/Content/LevelLimit");
        limit.Active = Now is { AwakeLv: < 1 };
        if (limit.Active)
            limit.Get<Text>("TitleText").Value = LocalizationMgr.Format("Hero_Level_max", Now!.MaxLevel);
    }

    protected override void OnClosed()
    {
        var shown = (UIHeroUpStarSuccData)Data!;
        var whenGone = shown.callBack;
        shown.callBack = null;
        whenGone?.Invoke();
    }
}
