namespace UI;

/// <summary>
/// Upper half of <see cref="UICreateLineUp"/>. Shows a line-up with its leader, the city's defence, or how to unlock another line-up.
/// </summary>
public sealed class UITop(SceneObject root) : UIWidgetBase(root)
{
    const int DefenceTab = -1;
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
    [PopupField("DefensePage")] DefencePage defence;
    [PopupField("LockedPage")] LineUpUnlockHints ways;

    /// <summary>Called when the player clicks the slot while a click is awaited.</summary>
    public Action? Tapped;

    int lineUpIndex;
    Page page;
    bool isAwaitingTap;

    enum Page { LineUp, Defence, Locked }

    public bool HasHero => LineUps.GetLineUpHeroData(lineUpIndex) != null;

    /// <summary>Whether a hero can join, which requires a line-up to be shown and at home.</summary>
    public bool AcceptsHero => page == Page.LineUp && LineUp is { } lineup && !LineUpGameData.IsAway(lineup);

    static LineUpGameData LineUps => LineUpGameData.I;

    Lineup? LineUp => LineUps.GetLineUpDataByIndex(lineUpIndex);

    public static bool IsLocked(int tab) => tab != DefenceTab && !LineUps.lockedList.Contains(tab);

    public void ShowPage(int tab)
    {
        if (tab == DefenceTab)
            SwitchTo(Page.Defence);
        else if (IsLocked(tab))
            SwitchTo(Page.Locked);
        else
            ShowLineUp(tab);
    }

    public void ShowLineUp(int index)
    {
        lineUpIndex = index;
        slot.Child("Appear").Active = false;
        SwitchTo(Page.LineUp);
    }

    public void Refresh()
    {
        switch (page)
        {
            case Page.LineUp: ShowSlot(); break;
            case Page.Defence: defence.Refresh(); break;
            case Page.Locked: ways.Refresh(); break;
        }
    }

    /// <summary>Starts or stops waiting for a click on the slot, which is highlighted meanwhile.</summary>
    public void SetAwaitingTap(bool awaits)
    {
        isAwaitingTap = awaits;
        slot.Child("Hint").Active = awaits;
        BindSlot();
        ShowPower();
    }

    /// <inheritdoc cref="LineUpGameData.SetLeader"/>
    public void SetLeader(HeroData hero)
    {
        if (LineUp == null) return;

        // Hide the effect first, since it plays whenever it is activated.
        slot.Child("Appear").Active = false;
        slot.Child("Appear").Active = true;
        LineUps.SetLeader(lineUpIndex, hero.HeroId);
    }

    /// <summary>Updates the power, which rises while the line-up recovers.</summary>
    public void ShowPower()
    {
        if (page == Page.LineUp && HasHero) ShowPower(LineUp!);
    }

    void SwitchTo(Page next)
    {
        page = next;
        slotPage.Active = next == Page.LineUp;
        defence.SetRootVisible(next == Page.Defence);
        ways.SetRootVisible(next == Page.Locked);
        Refresh();
    }

    /// <summary>
    /// The slot reacts to clicks if it is empty or if a leader is to be replaced. Otherwise clicks on the leader are ignored.
    /// </summary>
    void BindSlot() => slot.OnClick(
        () =>
        {
            if (isAwaitingTap)
                Tapped?.Invoke();
            else
                FloatTips.FloatKey("Hero_choose");
        },
        isAllowed: isAwaitingTap || !HasHero);

    void ShowSlot()
    {
        var leader = LineUps.GetLineUpHeroData(lineUpIndex);
        bool isTaken = leader != null;
        slot.Child("HeroItem").Active = isTaken;
        slot.Child("Attack").Active = isTaken;
        slot.Child("Add").Active = !isTaken;
        slotPage.Child("Empty").Active = !isTaken;
        facts.Active = isTaken;
        BindSlot();
        note.Active = false;
        if (leader == null || LineUp is not { } lineup) return;

        UIHeroNewUtils.SetHeroItemData(slot.Child("HeroItem"), leader);
        slot.Get<Text>("Attack/Text").Value = $"{leader.Power}";
        facts.Get<Text>("Name").Value = LocalizationMgr.Format("Troops_Setting_Troop", lineUpIndex + 1);
        facts.Get<FormationState>("State").SetState(lineup);
        ShowPower(lineup);
    }

    void ShowPower(Lineup lineup)
    {
        bool isRecovering = lineup.combatPower < lineup.combatPowerMax;
        power.Value = LocalizationMgr.Format("UNION_power", PublicFunc.FormatNumberThousands(lineup.combatPower));
        ShowReadiness(lineup, isRecovering);
        ShowNote(
            isAwaitingTap ? "Troops_Setting_replace"
            : isRecovering ? "Troops_Setting_Tips3"
            : LineUpGameData.IsAway(lineup) ? "Troop_Stationing_Cant_Set"
            : null);
    }

    /// <summary>Shows how much of the line-up is fit to fight, and the time until the rest has recovered.</summary>
    void ShowReadiness(Lineup lineup, bool isRecovering)
    {
        bool hasSoldiers = LineUpGameData.HasSoldiers(lineup);
        readiness.Value = LocalizationMgr.Get(
            !hasSoldiers ? "ERRCODE_lineupsoldierisnull"
            : isRecovering ? "Troops_Setting_Recovery"
            : "Troops_Setting_Ready");
        time.SceneObject.Active = isRecovering;
        time.Value = UIStringUtils.CommonFormatTime(Math.Max(0, lineup.recoverTime - GameTime.Time));

        double share = hasSoldiers ? FormulaCalculate.HealthyShare(lineup) : 0;
        slider.Value = (float)share;
        percent.Value = $"{(int)(share * 100)}%";
    }

    void ShowNote(string? key)
    {
        note.Active = key != null;
        note.Get<Text>("Text").Value = LocalizationMgr.Get(key) ?? "";
    }
}
