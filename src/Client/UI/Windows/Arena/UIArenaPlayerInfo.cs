namespace UI;

public sealed class UIArenaPlayerInfoData : PopupData
{
    public RankItem rankItem = null!;
    public ArenaDefenseFormationAck formationInfo = null!;
}

/// <summary>A ranked player and their current defence.</summary>
[Beside(typeof(UIArenaMain), typeof(UIArenaRank))]
[Popup("Arena/UIArenaPlayerInfo")]
public sealed class UIArenaPlayerInfo : HistoricPopupLayer
{
    const int CellsPerRow = 4;
    const string Content = "Root/Animation/content/";
    const string Facts = Content + "information/";

    [PopupField(Facts + "num")] Text rankTx;
    [PopupField(Facts + "Head_q5")] PlayerIconWidget head;
    [PopupField(Facts + "Flag/Icon")] Image flagIcon;
    [PopupField(Facts + "name")] Text nameTx;
    [PopupField(Facts + "power/BG/PowerText")] Text powerTx;
    [PopupField(Facts + "rank/BG/PowerText")] Text scoreTx;
    [PopupField(Facts + "build/BG/PowerText")] Text castleLevelTx;
    [PopupField(Facts + "button_mail")] SceneObject detailsInfoBtn;
    [PopupField(Content + "hero_bg/Scroll")] SkelnLoopListView lineupLoopListView;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;

    UIArenaPlayerInfoData Shown => (UIArenaPlayerInfoData)Data!;

    protected override void OnLoad() => detailsInfoBtn.OnClick(OnClickDetailsBtn);

    protected override void OnShown()
    {
        ShowPlayer(Shown.rankItem);

        var defence = Shown.formationInfo;
        castleLevelTx.Value = $"{defence.CityLevel}";
        powerTx.Value = UIStringUtils.ExchangeValue(ArenaGameData.GetArenaPlayerPower(defence.pos, defence.heros, defence.CityLevel));
        long[][] lines = [.. UnitsOf(defence).Chunk(CellsPerRow)];
        lineupLoopListView.SetRows(lines, (row, line) => ShowLine(row, line, defence));
    }

    void ShowPlayer(RankItem rank)
    {
        nameTx.Value = RankNewMgr.GetName(rank, RankTypePlayerArena);
        rankTx.Value = $"{rank.place}";
        scoreTx.Value = $"{rank.score}";
        ArenaRankDisplay.ShowFlag(flagIcon, rank);
        RankNewMgr.ShowAvatar(head, rank);
        detailsInfoBtn.Active = !RankNewMgr.GetIsRobotFromMeta(rank);
    }

    /// <summary>Heroes come first, highest level in front. Of each kind of soldier, only the best one is shown.</summary>
    static IEnumerable<long> UnitsOf(ArenaDefenseFormationAck defence)
    {
        var heroes = defence.pos.Where(ArenaPlayerBattleInfo.IsHero)
            .OrderByDescending(id => defence.heros[id].Level)
            .ThenByDescending(id => id);
        var soldiers = defence.pos.Select(ArenaPlayerBattleInfo.ArmyOf).OfType<CArmy>()
            .GroupBy(army => army.ArmyType)
            .Select(kind => kind.MaxBy(army => army.Id)!)
            .OrderByDescending(army => army.Quality);
        return [.. heroes, .. soldiers.Select(army => (long)army.Id)];
    }

    static void ShowLine(SceneObject line, long[] units, ArenaDefenseFormationAck defence) => UIHelper.FillSlots(
        UIHelper.NumberedNodes(line, "Item", CellsPerRow), units, (cell, unit) => ShowUnit(cell, unit, defence));

    static void ShowUnit(SceneObject cell, long unit, ArenaDefenseFormationAck defence)
    {
        var heroCard = cell.Child("HeroItemNew");
        var soldierCard = cell.Child("SoldierItem");
        bool isHero = defence.heros.TryGetValue(unit, out var hero);
        heroCard.Active = isHero;
        soldierCard.Active = !isHero;
        if (isHero)
            UIHeroNewUtils.SetHeroItemData(heroCard, HeroGameData.I.GenVirtualHeroData(hero!.CfgID, hero.Level));
        else
            UIItemUtils.SetArmy(soldierCard, (int)unit);
    }

    void OnClickDetailsBtn()
    {
        long id = Shown.rankItem.ID;
        PopupManager.I.ClosePopup<UIArenaRank>();
        Close();
        UIOtherPlayerData.Open(id);
    }
}
