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
        MessageMgr.Send(new HeroStepsUpgradeReq { heroID = choice.mainHid, consumeID = [.. choice.costArr] });
    }
}
