namespace UI;

/// <summary>A card in the hero list, with marks for the hero's current duty and for possible upgrades.</summary>
public sealed class UIHeroListNewItem : UIGridItem
{
    public SceneObject heroItemGa, lvUpArrow, redIcon, chosenMark;
    public SceneObject troopStatus, symbiontStatus, apppintStatus;
    public Text troopTx, nameTx;

    HeroData hero = null!;
    bool hasBetterPiece;

    public static void ShowPageOf(HeroData hero)
    {
        var popupData = new UIHeroMainData { tabIndex = ShowTabIndex.TAB_2, heroUniqueId = hero.HeroId };
        if (!PopupManager.I.UpdateData<UIHeroMainPop>(popupData)) PopupManager.I.ShowLayer<UIHeroMainPop>(popupData);
    }

    public void InitData(HeroData shown)
    {
        hero = shown;
        chosenMark.SiblingIndex = 0;
        UIHeroNewUtils.SetHeroItemData(heroItemGa, hero);
        SceneObject.OnClick(() => ShowPageOf(shown));
        nameTx.Value = hero.Name;
        lvUpArrow.Active = hero.CheckShowGreenLvUpArrow();
        hasBetterPiece = hero.IsFighting && hero.HasBetterEquipment;
        ShowAssignment();
        MarkIfOpen();
    }

    /// <summary>
    /// Marks the hero shown beside the roster. If the star page is open there, the roster serves as its list and also shows who can be
    /// selected.
    /// </summary>
    public void MarkIfOpen()
    {
        var stars = UIHeroMainPop.StarPageBesideRoster;
        chosenMark.Active = Screen.IsWide && (stars?.Chosen.mainHid ?? UIHeroMainPop.ShownHeroId) == hero.HeroId;
        redIcon.Active = hasBetterPiece;
        if (stars == null)
            StarMarks.Show(SceneObject, StarMark.Selectable);
        else
            stars.Mark(hero, SceneObject, redIcon);
    }

    /// <summary>Shows where the hero is used: in a line-up, else as a symbiont's partner, else at a gate.</summary>
    void ShowAssignment()
    {
        var lineups = LineUpGameData.I.GetLineUpData();
        int lineup = lineups.FindIndex(each => each.heroes.Exists(member => member.heroID == hero.HeroId));
        troopTx.Value = $"{lineup + 1}";
        troopStatus.Active = lineup >= 0 && MenuOepnUtils.CheckFuncOpenState("Unlock_formation");
        symbiontStatus.Active = !troopStatus.Active && hero.SymbiontMinor > 0;
        apppintStatus.Active = !troopStatus.Active && !symbiontStatus.Active && hero.isInDefendGateAppoint();
    }
}
