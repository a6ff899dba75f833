namespace UI;

/// <summary>
/// The upper half of <see cref="UICreateLineUp"/>: a line-up and its leader, all that defend the city, or how to open a further one.
/// </summary>
public sealed class UITop(SceneObject root) : UIWidgetBase(root)
{
    const int Defence = -1;
    const int FirstWayToOpen = 10030, WaysToOpen = 3;
    const string Readiness = "SelectHeroPage/Facts/Readiness/";

    [PopupField("SelectHeroPage")] SceneObject slotPage;
    [PopupField("SelectHeroPage/Slot")] SceneObject slot;
    [PopupField("SelectHeroPage/Facts")] SceneObject facts;
    [PopupField("SelectHeroPage/Facts/Power/Text")] Text power;
    [PopupField(Readiness + "Title")] Text readiness;
    [PopupField(Readiness + "Time")] Text time;
    [PopupField(Readiness + "Slider")] Slider slider;
    [PopupField(Readiness + "Slider/Number")] Text percent;
    [PopupField("SelectHeroPage/SelectBlack")] SceneObject note;
    [PopupField("DefensePage")] SceneObject defencePage;
    [PopupField("LockedPage")] SceneObject lockedPage;

    /// <summary>Raised when the player taps the leader who is to be replaced.</summary>
    public Action? Tapped;

    int linUpId;
    bool awaitsTap;

    public bool HasHero => LineUps.GetLineUpHeroData(linUpId) != null;

    /// <summary>Whether a hero can join: the line-up is in sight and at home.</summary>
    public bool TakesHero => slotPage.Active && LineUp is { } lineup && !LineUpGameData.IsAway(lineup);

    static LineUpGameData LineUps => LineUpGameData.I;

    Lineup? LineUp => LineUps.GetLineUpDataByIndex(linUpId);

    public static bool IsLocked(int page) => page != Defence && !LineUps.lockedList.Contains(page);

    public void ShowPage(int page)
    {
        if (page != Defence && !IsLocked(page))
        {
            ShowLineUp(page);
            return;
        }

        slotPage.Active = false;
        defencePage.Active = page == Defence;
        lockedPage.Active = page != Defence;
        Refresh();
    }

    public void ShowLineUp(int index)
    {
        linUpId = index;
        slotPage.Active = true;
        lockedPage.Active = false;
        defencePage.Active = false;
        slot.Child("Appear").Active = false;
        Refresh();
    }

    public void Refresh()
    {
        if (slotPage.Active) ShowSlot();
        if (defencePage.Active) ShowDefence();
        if (lockedPage.Active) ShowWaysToOpen();
    }

    /// <summary>Waits for a tap on the leader, whose place beckons meanwhile, or stops waiting.</summary>
    public void AwaitTap(bool awaits)
    {
        awaitsTap = awaits;
        slot.Child("Hint").Active = awaits;
        ListenToSlot();
        ShowPower();
    }

    /// <inheritdoc cref="LineUpGameData.SetLeader"/>
    public void SetLeader(HeroData hero)
    {
        if (LineUp == null) return;

        // Shown anew, it plays its clip again.
        slot.Child("Appear").Active = false;
        slot.Child("Appear").Active = true;
        LineUps.SetLeader(linUpId, hero.HeroId);
    }

    /// <summary>Called once a second, since the power rises while the line-up recovers.</summary>
    public void ShowPower()
    {
        if (slotPage.Active && HasHero) ShowPower(LineUp!);
    }

    /// <summary>Lets the place answer clicks while it is empty or waits for a tap. A leader who is to stay answers none.</summary>
    void ListenToSlot() => slot.OnClick(
        () =>
        {
            if (awaitsTap)
                Tapped?.Invoke();
            else
                FloatTips.FloatKey("Hero_choose");
        },
        isAllowed: awaitsTap || !HasHero);

    void ShowSlot()
    {
        var leader = LineUps.GetLineUpHeroData(linUpId);
        bool isTaken = leader != null;
        slot.Child("HeroItem").Active = isTaken;
        slot.Child("Attack").Active = isTaken;
        slot.Child("Add").Active = !isTaken;
        slotPage.Child("Empty").Active = !isTaken;
        facts.Active = isTaken;
        ListenToSlot();
        note.Active = false;
        if (leader == null || LineUp is not { } lineup) return;

        UIHeroNewUtils.SetHeroItemData(slot.Child("HeroItem"), leader);
        slot.Get<Text>("Attack/Text").Value = $"{leader.Power}";
        facts.Get<Text>("Name").Value = LocalizationMgr.Format("Troops_Setting_Troop", linUpId + 1);
        facts.Get<FormationState>("State").SetState(lineup);
        ShowPower(lineup);
    }

    void ShowPower(Lineup lineup)
    {
        bool isRecovering = lineup.combatPower < lineup.combatPowerMax;
        power.Value = LocalizationMgr.Format("UNION_power", PublicFunc.FormatNumberThousands(lineup.combatPower));
        ShowReadiness(lineup, isRecovering);
        ShowNote(
            awaitsTap ? "Troops_Setting_replace"
            : isRecovering ? "Troops_Setting_Tips3"
            : LineUpGameData.IsAway(lineup) ? "Troop_Stationing_Cant_Set"
            : null);
    }

    /// <summary>Shows how much of the line-up can fight, and how long the rest needs to recover.</summary>
    void ShowReadiness(Lineup lineup, bool isRecovering)
    {
        bool hasSoldiers = lineup.soldiers.Values.Sum() > 0;
        readiness.Value = LocalizationMgr.Get(
            !hasSoldiers ? "ERRCODE_lineupsoldierisnull"
            : isRecovering ? "Troops_Setting_Recovery"
            : "Troops_Setting_Ready");
        time.SceneObject.Active = isRecovering;
        time.Value = UIStringUtils.CommonFormatTime(Math.Max(0, lineup.recoverTime - GameTime.Time));

        double share = hasSoldiers ? FormulaCalculate.FitShare(lineup) : 0;
        slider.Value = (float)share;
        percent.Value = $"{(int)(share * 100)}%";
    }

    void ShowNote(string? key)
    {
        note.Active = key != null;
        note.Get<Text>("Text").Value = LocalizationMgr.Get(key) ?? "";
    }

    void ShowDefence()
    {
        var manned = LineUps.LineUpDataList.FindAll(lineup => LineUps.GetLineUpHeroData(lineup.index) != null);
        long strength = manned.Where(IsAtHome).Sum(lineup => lineup.combatPower);
        defencePage.Child("Facts").Active = manned is not [];
        defencePage.Get<Text>("Facts/Power").Value = LocalizationMgr.Format("UNION_power", PublicFunc.FormatNumberThousands(strength));

        var cards = defencePage.Get<UIGrid>("List");
        cards.Clear();
        foreach (var lineup in manned) ShowDefender(cards.AddItem<UIGridItem>().SceneObject, lineup);
    }

    static void ShowDefender(SceneObject card, Lineup lineup)
    {
        var leader = LineUps.GetLineUpHeroData(lineup.index)!;
        UIHeroNewUtils.SetHeroItemData(card.Child("HeroItem"), leader);
        card.Get<Text>("Attack/Text").Value = $"{leader.Power}";
        card.Get<FormationState>("State").SetState(lineup);
        card.Child("HeroItem/Item/Icon/Mask").Active = !IsAtHome(lineup);
    }

    static bool IsAtHome(Lineup lineup) => !LineUpGameData.IsAway(lineup);

    void ShowWaysToOpen() => UIHelper.FillList(lockedPage.Child("List"), WaysToOpen, (row, place) =>
    {
        var way = CH<CConstConfig>.I(FirstWayToOpen + place);
        row.Get<Text>("Text").Value = LocalizationMgr.Get(way?.Comment) ?? "";
        row.Child("Button").Active = way?.Quintuple is [_, ..];
        row.Child("Button").OnClick(LeaveForMap);
    });

    static void LeaveForMap()
    {
        UIMainPopup.I?.OnHideOperation();
        WndMgr.Hide<UICreateLineUp>();
        UIMainPopup.I?.OnChangeClick();
    }
}
