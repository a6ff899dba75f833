namespace UI;

public class UIHeroSymbiontDetailsData : PopupData
{
    /// <summary>The symbiont after the change, from the server's preview.</summary>
    public HeroData virtualHeroData = null!;

    public long selectMajorID;
}

/// <summary>Asks for confirmation before linking a symbiont to a partner.</summary>
[Popup("Hero/UIHeroSymbiontDetails")]
public sealed class UIHeroSymbiontDetails : HeroChange<HeroSymbiontAck>
{
    public override int PanelId { get; set; } = 52;

    protected override string ButtonPath => "Root/OkBtn";
    protected override HeroData After => ((UIHeroSymbiontDetailsData)Data!).virtualHeroData;

    protected override void Agree() =>
        MessageMgr.Send(new HeroSymbiontReq { majorID = ((UIHeroSymbiontDetailsData)Data!).selectMajorID, ID = After.HeroId });
}
