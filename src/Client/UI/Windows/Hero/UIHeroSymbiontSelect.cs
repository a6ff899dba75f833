namespace UI;

public sealed class UIHeroSymbiontSelectData : PopupData
{
    /// <summary>Id of the currently selected partner; 0 or less for none.</summary>
    public long heroUniqueId = -1;

    public long originHeroUniqueId = -1;

    /// <summary>Minimum number of stars, since a partner needs at least as many as the symbiont.</summary>
    public int limitStarLv;
}

/// <summary>Selects a symbiont's partner. Heroes who already have a symbiont aren't listed.</summary>
[Popup("Hero/UIHeroSymbiontSelect")]
public sealed class UIHeroSymbiontSelect : HeroChooser<UIHeroSymbiontSelect_HeroItem>
{
    public override int PanelId { get; set; } = 56;

    UIHeroSymbiontSelectData Request => (UIHeroSymbiontSelectData)Data!;

    protected override IEnumerable<HeroData> Candidates => HeroGameData.I.GetHaveHeroList().Where(hero =>
        !hero.IsSymbiont && hero.SymbiontMinor == 0 && hero.HeroId != Request.originHeroUniqueId && hero.StarLv >= Request.limitStarLv);

    protected override long InitialChoice => Math.Max(0, Request.heroUniqueId);
    protected override bool ConfirmsOnClose => true;

    protected override void OnChosen(long heroId) => EventMgr.FireEvent(TEventType.OnUIHeroSymbiontSelectOk, heroId);
}

/// <summary>A possible partner.</summary>
public sealed class UIHeroSymbiontSelect_HeroItem : HeroChoiceItem;
