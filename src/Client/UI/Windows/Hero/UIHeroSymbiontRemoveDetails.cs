namespace UI;

public sealed class UIHeroSymbiontRemoveDetailsData : UIHeroSymbiontDetailsData;

/// <summary>Asks for confirmation before separating a symbiont from their partner, and shows the price.</summary>
[Popup("Hero/UIHeroSymbiontRemoveDetails")]
public sealed class UIHeroSymbiontRemoveDetails : HeroChange<HeroUnSymbiontAck>
{
    public override int PanelId { get; set; } = 53;

    protected override string ButtonPath => "Root/RemoveButton";
    protected override HeroData After => ((UIHeroSymbiontDetailsData)Data!).virtualHeroData;

    protected override void OnLoad()
    {
        base.OnLoad();
        UIHeroSymbiontMainRemove.ShowPrice(sceneObject.Get<Text>("Root/RemoveButton/NumText1"));
    }

    protected override void Agree()
    {
        if (UIHeroSymbiontMainRemove.IsPriceMissing)
            FloatTips.FloatKey("ui_diamond_tilte_not_enough");
        else
            MessageMgr.Send(new HeroUnSymbiontReq { ID = After.HeroId });
    }
}
