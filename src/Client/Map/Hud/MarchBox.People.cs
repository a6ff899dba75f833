namespace UI;

// Who goes: the heroes, their soldiers, and whether these have the better of the target's.
partial class MarchBox
{
    const int SoldierKinds = 4;

    [PopupField("Animation/Bg/HeroList")] SceneObject heroList;
    [PopupField("Animation/CereateLineUp/Soldiers")] SceneObject soldiers;
    [PopupField("Animation/Restrain")] SceneObject restrain;
    [PopupField("Animation/Be_restrain")] SceneObject beRestrain;

    void InitPeople()
    {
        rootObj.Child("Animation/CereateLineUp").OnClick(ChangeSoldiers);
        foreach (var (place, node) in heroList.Children.Index())
            node.OnClick(() => OnClickTeamHero(place));
    }

    void ChangeSoldiers() => Plan?.Slot.ChangeSoldiers();

    /// <summary>A place that isn't open yet leads to the eras.</summary>
    void OnClickTeamHero(int place)
    {
        if (HeroPlaces.IsOpen(place))
            ChangeSoldiers();
        else
            TaskUtils.JumpToEra();
    }

    void RefreshOperationIcon(Lineup lineup)
    {
        foreach (var (place, node) in heroList.Children.Index())
        {
            long heroId = lineup.heroes.ElementAtOrDefault(place)?.heroID ?? 0;
            ShowPlace(node, place, HeroGameData.I.GetHeroById(heroId));
        }
    }

    /// <summary>Shows a place's hero, or what it takes to put one there.</summary>
    static void ShowPlace(SceneObject node, int place, HeroData? hero)
    {
        bool isOpen = HeroPlaces.IsOpen(place);
        bool isNext = !isOpen && HeroPlaces.IsOpen(place - 1);
        node.Child("HeroItem").Active = hero != null;
        node.Child("btnAdd").Active = hero == null && isOpen;
        node.Child("btnCond").Active = hero == null && isNext;
        node.Child("btnLock").Active = hero == null && !isOpen && !isNext;
        if (hero != null) UIHeroNewUtils.SetHeroItemData(node.Child("HeroItem"), hero);
        if (isNext) node.Get<Text>("btnCond/labCond").Value = CUnlockConfig.GetUnlockStringByKey(HeroPlaces.KeyOf(place));
    }

    void ShowSoldiers(Lineup lineup)
    {
        for (int kind = 1; kind <= SoldierKinds; kind++)
            soldiers.Child($"Kind{kind}").Get<Text>("Text").Value = $"{SoldiersOf(lineup, kind)}";

        // Fallen soldiers leave room for new ones, wounded ones don't.
        soldiers.Child("Edit/redPoint").Active =
            LEvolution.I.redifNum > 0 && !LineUpGameData.IsAway(lineup) && FormulaCalculate.HasRoom(lineup);
    }

    /// <summary>How many soldiers of a kind a line-up has. They are listed by their kind, or by the id of their level.</summary>
    static long SoldiersOf(Lineup lineup, int kind)
    {
        return lineup.soldiers.Where(group => IsOfKind(group.Key)).Sum(group => group.Value);

        bool IsOfKind(int id) => id == kind || id / CR8Soldier.IdsPerKind == kind;
    }

    /// <summary>Shows whether the soldiers have the better of the target's, or the worse. Only those of a single kind can.</summary>
    void ShowRestraint(MarchPlan plan)
    {
        int[] kinds = [.. Enumerable.Range(1, SoldierKinds).Where(kind => SoldiersOf(plan.LineUp, kind) > 0)];
        int own = kinds is [var only] ? only : 0;
        int other = plan.IsAttack ? KindOfMonsters(plan.Target) : 0;

        restrain.Active = TableSet.Restrains(own, other);
        beRestrain.Active = !restrain.Active && TableSet.Restrains(other, own);
        if (restrain.Active) SetRestrainImg(restrain, "sp_yuan_green", own, "sp_yuan_gray", other);
        if (beRestrain.Active) SetRestrainImg(beRestrain, "sp_yuan_gray", own, "sp_yuan_red", other);
    }

    /// <summary>
    /// By how much the line-up's power counts for more, or for less, against monsters: one kind of soldiers has the better of another, and
    /// only people have drills. The largest group decides which kind it is. Power is health as well as blows, so it takes only the root of
    /// what more the blows do. What people are worth beyond their power isn't known.
    /// </summary>
    static double EdgeOver(EntityInfo? target, Lineup lineup)
    {
        if (target?.NpcTroop == null) return 1;

        int own = TableSet.LeadingKind(kind => SoldiersOf(lineup, kind));
        int other = KindOfMonsters(target);
        double drills = TableSet.EdgeOfDrills(property => PlayerBuffHelper.BonusWith(lineup, property), CampTiesMgr.I.Bonus);
        return drills * Math.Sqrt(TableSet.BlowOn(own, other) / TableSet.BlowOn(other, own));
    }

    /// <summary>0 for anything else than monsters.</summary>
    static int KindOfMonsters(EntityInfo? target) =>
        target?.NpcTroop is { } monsters ? CH<CR8NpcTroopClass>.I(monsters.npcTroopID)?.NPCType ?? 0 : 0;

    static void SetRestrainImg(SceneObject mark, string ownNode, int own, string otherNode, int other)
    {
        UIHeroNewUtils.SetSoldierKind(mark.Get<Image>($"{ownNode}/icon"), own);
        UIHeroNewUtils.SetSoldierKind(mark.Get<Image>($"{otherNode}/icon"), other);
    }
}
