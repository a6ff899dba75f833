namespace UI;

public sealed class UIHeroMainPage1HeroSelectData : PopupData
{
    public int slotPos;
}

/// <summary>Selects a hero for a free slot in the altar.</summary>
[Popup("Hero/UIHeroMainPage1HeroSelect")]
public sealed class UIHeroMainPage1HeroSelect : HeroChooser<UIHeroMain_Page1_HeroSelectItem>
{
    public override int PanelId { get; set; } = 61;

    static Game.Data.HeroGameData Owned => HeroGameData.I;

    protected override IEnumerable<HeroData> Candidates => Owned.GetHaveHeroList()
        .Where(hero => !hero.IsSymbiont && !hero.isInAltarTop5() && !hero.isInAltar());

    protected override long InitialChoice => Choices.FirstOrDefault()?.HeroId ?? 0;

    protected override void OnShown()
    {
        sceneObject.Get<Text>("Root/Note").Value = HeroAltarPage.Rule;
        base.OnShown();
    }

    protected override void OnChosen(long heroId) =>
        EventMgr.FireEvent(TEventType.OnUIHeroSymbiontAltarSelectOk, heroId, ((UIHeroMainPage1HeroSelectData)Data!).slotPos);

    /// <summary>
    /// Called when the server has added a hero to the altar. If the player is already choosing the next one, removes that hero from the
    /// list.
    /// </summary>
    [PopupEvent(TEventType.OnUIHeroSymbiontAltarAddHeroAck)]
    internal void OnPlaced() => ShowChoices();
}

public sealed class UIHeroMain_Page1_HeroSelectItem : HeroChoiceItem;
