namespace UI;

public sealed class UIHeroUpStarDetailsData : PopupData
{
    /// <summary>The hero with the new star, from the server's preview.</summary>
    public HeroData virtualHeroData = null!;

    /// <summary>The hero who gets the star, and those who are spent on it.</summary>
    public Game.Data.HeroGameData.awakeData mainHeroAwakeData;
}

/// <summary>Asks for confirmation before other heroes are spent on a star.</summary>
[Popup("Hero/UIHeroUpStarDetails")]
public sealed class UIHeroUpStarDetails : HeroChange<HeroStepsUpgradeAck>
{
    public override int PanelId { get; set; } = 48;

    protected override string ButtonPath => "Root/UpStarButton";
    protected override HeroData After => ((UIHeroUpStarDetailsData)Data!).virtualHeroData;

    protected override void Agree()
    {
        var choice = ((UIHeroUpStarDetailsData)Data!).mainHeroAwakeData;
        MessageMgr.Send(new HeroStepsUpgradeReq { heroID = choice.mainHid, consumeID = [.. choice.costArr] });
    }
}
