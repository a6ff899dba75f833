namespace UI;

// The heroes and soldiers of the line-up, and whether they have an advantage over the target's.
partial class MarchBox
{
    const int SoldierKinds = 4;

    [PopupField("Animation/Bg/HeroList")] SceneObject heroList;
    [PopupField("Animation/CereateLineUp/Soldiers")] SceneObject soldiers;
    [PopupField("Animation/Restrain")] SceneObject restrain;
    [PopupField("Animation/Be_restrain")] SceneObject beRestrain;

    void InitHeroes()
    {
        rootObj.Child("Animation/CereateLineUp").OnClick(ChangeSoldiers);
        foreach (var (place, node) in heroList.Children.Index())
            node.OnClick(() => OnClickTeamHero(place));
    }

    void ChangeSoldiers() => Plan?.Slot.ChangeSoldiers();

    /// <summary>Opens the selection of soldiers or, for a slot that is still locked, the eras.</summary>
    void OnClickTeamHero(int place)
    {
        if (HeroSlots.IsOpen(place))
            ChangeSoldiers();
        else
            TaskUtils.JumpToEra();
    }

    void ShowHeroes(Lineup lineup)
    {
        foreach (var (place, node) in heroList.Children.Index())
        {
            long heroId = lineup.heroes.ElementAtOrDefault(place)?.heroID ?? 0;
            ShowSlot(node, place, HeroGameData.I.GetHeroById(heroId));
        }
    }

    /// <summary>Shows the hero in a slot, or what is needed to unlock it.</summary>
    static void ShowSlot(SceneObject node, int place, HeroData? hero)
    {
        bool isOpen = HeroSlots.IsOpen(place);
        bool isNext = !isOpen && HeroSlots.IsOpen(place - 1);
        node.Child("HeroItem").Active = hero != null;
        node.Child("btnAdd").Active = hero == null && isOpen;
        node.Child("btnCond").Active = hero == null && isNext;
        node.Child("btnLock").Active = hero == null && !isOpen && !isNext;
        if (hero != null) UIHeroNewUtils.SetHeroItemData(node.Child("HeroItem"), hero);
        if (isNext) node.Get<Text>("btnCond/labCond").Value = CUnlockConfig.GetUnlockStringByKey(HeroSlots.KeyOf(place));
    }

    void ShowSoldiers(Lineup lineup)
    {
        for (int kind = 1; kind <= SoldierKinds; kind++)
            soldiers.Child($"Kind{kind}").Get<Text>("Text").Value = $"{SoldiersOf(lineup, kind)}";

        // Dead soldiers can be replaced. Wounded ones still occupy their places.
        soldiers.Child("Edit/redPoint").Active =
            LEvolution.I.redifNum > 0 && !LineUpGameData.IsAway(lineup) && FormulaCalculate.HasRoom(lineup);
    }

    /// <summary>Counts a line-up's soldiers of one kind. The keys of its soldiers are either kinds or the ids of their levels.</summary>
    static long SoldiersOf(Lineup lineup, int kind)
    {
        return lineup.soldiers.Where(group => IsOfKind(group.Key)).Sum(group => group.Value);

        bool IsOfKind(int id) => id == kind || id / CR8Soldier.IdsPerKind == kind;
    }

    /// <summary>Shows whether the soldiers have an advantage or disadvantage. Only possible if all of them are of the same kind.</summary>
    void ShowAdvantage(MarchPlan plan)
    {
        int[] kinds = [.. Enumerable.Range(1, SoldierKinds).Where(kind => SoldiersOf(plan.LineUp, kind) > 0)];
        int own = kinds is [var only] ? only : 0;
        int other = plan.IsAttack ? MonsterKindOf(plan.Target) : 0;

        restrain.Active = TableSet.IsStrongAgainst(own, other);
        beRestrain.Active = !restrain.Active && TableSet.IsStrongAgainst(other, own);
        if (restrain.Active) SetRestrainImg(restrain, "sp_yuan_green", own, "sp_yuan_gray", other);
        if (beRestrain.Active) SetRestrainImg(beRestrain, "sp_yuan_gray", own, "sp_yuan_red", other);
    }

    /// <summary>
    /// Returns the factor for a line-up's power against monsters; 1 against other targets, whose bonuses aren't known. It depends on
    /// whether one soldier kind has an advantage over the other, where the largest group determines the kind of the line-up, and on the
    /// player's drills, which monsters don't have. Power also includes health, so only the square root of the damage factor counts.
    /// </summary>
    static double PowerFactorAgainst(EntityInfo? target, Lineup lineup)
    {
        if (target?.NpcTroop == null) return 1;

        int own = TableSet.LeadingKind(kind => SoldiersOf(lineup, kind));
        int other = MonsterKindOf(target);
        double drills = TableSet.DrillAdvantage(property => PlayerBuffHelper.BonusWithHeroes(lineup, property), CampTiesMgr.I.Bonus);
        return drills * Math.Sqrt(TableSet.DamageFactor(own, other) / TableSet.DamageFactor(other, own));
    }

    /// <summary>Returns 0 if the target isn't a troop of monsters.</summary>
    static int MonsterKindOf(EntityInfo? target) =>
        target?.NpcTroop is { } monsters ? CH<CR8NpcTroopClass>.I(monsters.npcTroopID)?.NPCType ?? 0 : 0;

    static void SetRestrainImg(SceneObject mark, string ownNode, int own, string otherNode, int other)
    {
        UIHeroNewUtils.SetSoldierKind(mark.Get<Image>($"{ownNode}/icon"), own);
        UIHeroNewUtils.SetSoldierKind(mark.Get<Image>($"{otherNode}/icon"), other);
    }
}
