namespace UI;

public class UIHeroSymbiontDetailsData : PopupData
{
    /// <summary>The symbiont after the step, from the preview.</summary>
    public HeroData virtualHeroData = null!;

    public long selectMajorID;
}

public sealed class UIHeroSymbiontRemoveDetailsData : UIHeroSymbiontDetailsData;

/// <summary>Asks before a symbiont is linked to a partner.</summary>
[Popup("Hero/UIHeroSymbiontDetails")]
public sealed class UIHeroSymbiontDetails : HeroChange<HeroSymbiontAck>
{
    public override int PanelId { get; set; } = 52;

    protected override string ButtonPath => "Root/OkBtn";
    protected override HeroData Then => ((UIHeroSymbiontDetailsData)Data!).virtualHeroData;

    protected override void Agree() =>
        Ask(new HeroSymbiontReq { majorID = ((UIHeroSymbiontDetailsData)Data!).selectMajorID, ID = Then.HeroId });
}

/// <summary>Asks before a link is undone, and names the price.</summary>
[Popup("Hero/UIHeroSymbiontRemoveDetails")]
public sealed class UIHeroSymbiontRemoveDetails : HeroChange<HeroUnSymbiontAck>
{
    public override int PanelId { get; set; } = 53;

    protected override string ButtonPath => "Root/RemoveButton";
    protected override HeroData Then => ((UIHeroSymbiontDetailsData)Data!).virtualHeroData;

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
            Ask(new HeroUnSymbiontReq { ID = Then.HeroId });
    }
}

public class UIHeroSymbiontSuccData : PopupData
{
    public cspb.HeroData servHeroData = null!;
}

public sealed class UIHeroSymbiontRemoveSuccData : UIHeroSymbiontSuccData;

/// <summary>The symbiont beside the partner. Before the player's eyes it becomes what the link, or its end, has made of it.</summary>
public abstract class SymbiontResult : HeroResult
{
    protected override float FigureAfter => 0;
    protected override float CloseAfter => 2;
    protected override long HeroId => ((UIHeroSymbiontSuccData)Data!).servHeroData.heroId;

    protected override void ShowCards(HeroData before, HeroData now)
    {
        long partner = Math.Max(before.SymbiontMajor, now.SymbiontMajor);
        UIHeroNewUtils.SetHeroItemData(sceneObject.Child("Root/Content/LeftHeroItem/HeroItemNew"), before);
        UIHeroNewUtils.SetHeroItemData(sceneObject.Child("Root/Content/RightHeroItem/HeroItemNew"), HeroGameData.I.GetHeroById(partner));
    }

    protected override void OnCloseable(HeroData now) =>
        UIHeroNewUtils.SetHeroItemData(sceneObject.Child("Root/Content/LeftHeroItem/HeroItemNew"), now);
}

[Popup("Hero/UIHeroSymbiontSucc")]
public sealed class UIHeroSymbiontSucc : SymbiontResult
{
    public override int PanelId { get; set; } = 54;

    protected override void OnHidden()
    {
        base.OnHidden();
        EventMgr.FireEvent(TEventType.OnUIHeroSymbiontConnect, HeroId);
        EventMgr.FireEvent(TEventType.HeroPowerUp, HeroId, Now?.Before?.Power ?? 0);
    }
}

[Popup("Hero/UIHeroSymbiontRemoveSucc")]
public sealed class UIHeroSymbiontRemoveSucc : SymbiontResult
{
    public override int PanelId { get; set; } = 55;

    protected override void OnHidden()
    {
        base.OnHidden();
        EventMgr.FireEvent(TEventType.OnUIHeroSymbiontRemove, HeroId);
        EventMgr.FireEvent(TEventType.HeroPowerDown, HeroId, Now?.Before?.Power ?? 0);
    }
}
