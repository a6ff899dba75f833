namespace UI;

public sealed class UIHeroSymbiontSelectData : PopupData
{
    /// <summary>The partner chosen so far; 0 for none.</summary>
    public long heroUniqueId = -1;

    public long originHeroUniqueId = -1;

    /// <summary>A partner has at least as many stars as the symbiont.</summary>
    public int limitStarLv;
}

/// <summary>Chooses a symbiont's partner. A hero who has a symbiont already isn't offered.</summary>
[Popup("Hero/UIHeroSymbiontSelect")]
public sealed class UIHeroSymbiontSelect : HeroChooser<UIHeroSymbiontSelect_HeroItem>
{
    public override int PanelId { get; set; } = 56;

    UIHeroSymbiontSelectData Wanted => (UIHeroSymbiontSelectData)Data!;

    protected override IEnumerable<HeroData> Candidates => HeroGameData.I.GetHaveHeroList().Where(hero =>
        !hero.IsSymbiont && hero.SymbiontMinor == 0 && hero.HeroId != Wanted.originHeroUniqueId && hero.StarLv >= Wanted.limitStarLv);

    protected override long FirstChoice => Math.Max(0, Wanted.heroUniqueId);
    protected override bool CloseConfirms => true;

    protected override void OnChosen(long heroId) => EventMgr.FireEvent(TEventType.OnUIHeroSymbiontSelectOk, heroId);
}

/// <summary>A hero who could be the partner.</summary>
public sealed class UIHeroSymbiontSelect_HeroItem : HeroChoiceItem;
