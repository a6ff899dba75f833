namespace UI;

/// <summary>A line-up in the strip: its leader, its power, and whether it is at home.</summary>
public sealed class UILineUpItem(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Cont")] SceneObject filled;
    [PopupField("Cont/SelectedBg")] SceneObject selection;
    [PopupField("Cont/HeroItem")] SceneObject leader;
    [PopupField("Cont/Mask")] SceneObject awayMask;
    [PopupField("Cont/NoSoldierMask")] SceneObject noSoldiers;
    [PopupField("Cont/Slider")] Slider strength;
    [PopupField("Cont/PowerText")] Text power;
    [PopupField("Cont/TeamIndex/Text")] Text number;
    [PopupField("Cont/TeamIndexMask")] SceneObject numberMask;
    [PopupField("Cont/State")] Image stateIcon;
    [PopupField("Add")] SceneObject add;
    [PopupField("Add")] Animator hint;

    MarchAct marchAct;

    /// <summary>Its place among all line-ups.</summary>
    public int LineUpId { get; private set; }

    public Lineup? Data { get; private set; }

    public long Power => Data?.combatPower ?? 0;

    public bool IsSelected
    {
        set => selection.Active = value;
    }

    /// <summary>Whether nobody leads it yet.</summary>
    public bool IsFree => add.Active;

    /// <summary>Lets the plus sign breathe.</summary>
    public bool Invites
    {
        set
        {
            hint.Enabled = value;
            if (!value) hint.Rewind();
        }
    }

    /// <summary>Whether it has a leader and soldiers.</summary>
    public bool IsManned => Data is { heroes: [{ heroID: > 0 }, ..] } && HasSoldiers;

    /// <summary>The line-up on the map; null while it is at home.</summary>
    public EntityInfo? Troop
    {
        get
        {
            if (Data is not { } lineup || !LineUpGameData.IsAway(lineup)) return null;

            var troops = LMapEntityPlayerTroop.I?.GetPlayerSelfTroop().Values;
            return troops?.FirstOrDefault(troop => troop.PlayerTroop?.lineupID == lineup.id);
        }
    }

    /// <summary>
    /// Whether it can be sent: from home, its camp or its way. One that helps others, gathers or fights isn't called off.
    /// </summary>
    public bool CanMarch => IsManned && State switch
    {
        // Nobody leaves another goal to join a rally.
        LineupStateOutCity when marchAct == MarchActJoinRally => false,
        LineupStateOutCity or LineupStateCamp or LineupStateReturning => CanBeRedirected,
        _ => !LineUpGameData.IsAway(Data!),
    };

    public LineupState State => (LineupState)(Data?.state ?? 0);

    /// <summary>Whether a line-up in its camp or on its way may get a new goal. A rally begins at home.</summary>
    bool CanBeRedirected => marchAct != MarchActRally && Troop is { } troop && !troop.IsInBattle();

    bool HasSoldiers => Data is { } lineup && LineUpGameData.HasSoldiers(lineup);

    string StateIcon => State switch
    {
        LineupStateCamp => "icon/camp",
        LineupStateRally => "icon/horn",
        LineupStateReinforce => Data!.IsInOthersBuilding ? "icon/e_battle" : "icon/shield",
        LineupStateGathering => "icon/bag",
        LineupStateReturning => "icon/e_city",
        _ => "icon/boots",
    };

    public void RefreshItem(int index, MarchAct act)
    {
        marchAct = act;
        LineUpId = index;
        Data = LineUpGameData.I.GetLineUpDataByIndex(index);
        var hero = Data?.heroes is [var first, ..] ? HeroGameData.I.GetHeroById(first.heroID) : null;

        filled.Active = hero != null;
        add.Active = hero == null;
        number.Value = $"{index + 1}";
        if (hero == null) return;

        UIHeroNewUtils.SetHeroItemData(leader, hero);
        awayMask.Active = !CanMarch;
        stateIcon.SceneObject.Active = LineUpGameData.IsAway(Data!);
        UIHelper.SetImage(stateIcon, StateIcon);
        noSoldiers.Active = !HasSoldiers;
        numberMask.Active = !HasSoldiers;
        ShowPower();
    }

    /// <summary>Lets the player change its soldiers. Without heroes it gets a leader first, since soldiers don't march alone.</summary>
    public void ChangeSoldiers()
    {
        if (Data is not { heroes: [{ heroID: > 0 }, ..] })
            HeroPlaces.Choose(LineUpId, place: 0);
        else if (LineUpGameData.IsAway(Data))
            FloatTips.FloatKey("Formation_Text_10");
        else
            PopupManager.I.ShowLayer<UIChangeSoldier>(new UIChangeSoldier.CreateData { TeamIndex = LineUpId });
    }

    public void ShowPower()
    {
        strength.Value = HasSoldiers ? (float)FormulaCalculate.FitShare(Data) : 0;
        power.Value = UIStringUtils.ExchangeValue(Power);
    }
}
