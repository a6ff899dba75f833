namespace UI;

/// <summary>A card of the hero list, with marks for where the hero serves and for what could be done for it.</summary>
public sealed class UIHeroListNewItem : UIGridItem
{
    public SceneObject heroItemGa, lvUpArrow, redIcon, chosenMark;
    public SceneObject troopStatus, symbiontStatus, apppintStatus;
    public Text troopTx, nameTx;

    HeroData hero = null!;
    bool hasBetterPiece;

    public static void ShowPageOf(HeroData hero)
    {
        var wanted = new UIHeroMainData { tabIndex = ShowTabIndex.TAB_2, heroUniqueId = hero.HeroId };
        if (!PopupManager.I.Refill<UIHeroMainPop>(wanted)) PopupManager.I.ShowLayer<UIHeroMainPop>(wanted);
    }

    public void InitData(HeroData shown)
    {
        hero = shown;
        chosenMark.SiblingIndex = 0;
        UIHeroNewUtils.SetHeroItemData(heroItemGa, hero);
        SceneObject.OnClick(() => ShowPageOf(shown));
        nameTx.Value = hero.Name;
        lvUpArrow.Active = hero.CheckShowGreenLvUpArrow();
        hasBetterPiece = hero.IsFighting && hero.HasBetterPieces;
        ShowDuty();
        MarkIfOpen();
    }

    /// <summary>
    /// Marks the hero whose page stands beside the roster. While that is the page of the stars, the roster is its list and also says who
    /// can be chosen.
    /// </summary>
    public void MarkIfOpen()
    {
        var stars = UIHeroMainPop.StarsBeside;
        chosenMark.Active = Screen.IsWide && (stars?.Chosen.mainHid ?? UIHeroMainPop.ShownHero) == hero.HeroId;
        redIcon.Active = hasBetterPiece;
        if (stars == null)
            StarMarks.Show(SceneObject, StarMark.Unchosen);
        else
            stars.Mark(hero, SceneObject, redIcon);
    }

    /// <summary>Marks where the hero serves: in a line-up, else as a symbiont's partner, else at the gate.</summary>
    void ShowDuty()
    {
        var lineups = LineUpGameData.I.GetLineUpData();
        int lineup = lineups.FindIndex(each => each.heroes.Exists(member => member.heroID == hero.HeroId));
        troopTx.Value = $"{lineup + 1}";
        troopStatus.Active = lineup >= 0 && MenuOepnUtils.CheckFuncOpenState("Unlock_formation");
        symbiontStatus.Active = !troopStatus.Active && hero.SymbiontMinor > 0;
        apppintStatus.Active = !troopStatus.Active && !symbiontStatus.Active && hero.isInDefendGateAppoint();
    }
}
