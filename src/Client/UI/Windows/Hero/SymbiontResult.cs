namespace UI;

public class UIHeroSymbiontSuccData : PopupData
{
    public cspb.HeroData servHeroData = null!;
}

public sealed class UIHeroSymbiontRemoveSuccData : UIHeroSymbiontSuccData;

/// <summary>Shows the symbiont beside their partner: first as before the two were linked or separated, then as they are now.</summary>
public abstract class SymbiontResult : HeroResult
{
    protected override float FigureDelay => 0;
    protected override float CloseDelay => 2;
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
