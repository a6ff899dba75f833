namespace UI;

public sealed class UIHeroUpStarDetailsData : PopupData
{
    /// <summary>The hero with its new star, from the preview.</summary>
    public HeroData virtualHeroData = null!;

    /// <summary>Who rises, and who is used up for it.</summary>
    public Game.Data.HeroGameData.awakeData mainHeroAwakeData;
}

/// <summary>Asks before a hero takes in the others.</summary>
[Popup("Hero/UIHeroUpStarDetails")]
public sealed class UIHeroUpStarDetails : HeroChange<HeroStepsUpgradeAck>
{
    public override int PanelId { get; set; } = 48;

    protected override string ButtonPath => "Root/UpStarButton";
    protected override HeroData Then => ((UIHeroUpStarDetailsData)Data!).virtualHeroData;

    protected override void Agree()
    {
        var choice = ((UIHeroUpStarDetailsData)Data!).mainHeroAwakeData;
        Ask(new HeroStepsUpgradeReq { heroID = choice.mainHid, consumeID = [.. choice.costArr] });
    }
}

public sealed class UIHeroUpStarSuccData : PopupData
{
    public cspb.HeroData servHeroData = null!;

    /// <summary>Runs once, when the window has gone.</summary>
    public Action? callBack;
}

/// <summary>A hero's new star.</summary>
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
