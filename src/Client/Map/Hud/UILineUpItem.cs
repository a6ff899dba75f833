namespace UI;

/// <summary>A line-up in the selection for a march, with its leader, power and state.</summary>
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

    /// <summary>Index of the line-up.</summary>
    public int LineUpId { get; private set; }

    public Lineup? Data { get; private set; }

    public long Power => Data?.combatPower ?? 0;

    public bool IsSelected
    {
        set => selection.Active = value;
    }

    /// <summary>Whether the line-up has no heroes.</summary>
    public bool IsFree => add.Active;

    /// <summary>Whether the plus sign is animated, to suggest adding a hero.</summary>
    public bool IsHintAnimated
    {
        set
        {
            hint.Enabled = value;
            if (!value) hint.Rewind();
        }
    }

    /// <summary>Whether it has a leader and soldiers.</summary>
    public bool IsManned => Data is { heroes: [{ heroID: > 0 }, ..] } && HasSoldiers;

    /// <summary>The line-up's own troop on the map; null if there is none.</summary>
    public EntityInfo? Troop
    {
        get
        {
            if (Data is not { } lineup || !LineUpGameData.IsAway(lineup)) return null;

            var troops = LMapEntityPlayerTroop.I?.GetPlayerSelfTroop().Values;
            return troops?.FirstOrDefault(troop => troop.PlayerTroop?.lineupID == lineup.id);
        }
    }

    /// <summary>Whether the line-up can be sent out, either from the city or from where it camps or marches.</summary>
    public bool CanMarch => IsManned && State switch
    {
        // A march to another target can't be redirected to join a rally.
        LineupStateOutCity when marchAct == MarchActJoinRally => false,
        LineupStateOutCity or LineupStateCamp or LineupStateReturning => CanBeRedirected,
        _ => !LineUpGameData.IsAway(Data!),
    };

    public LineupState State => (LineupState)(Data?.state ?? 0);

    /// <summary>Whether a camping or marching line-up can get a new target. Rallies can only start in the city.</summary>
    bool CanBeRedirected => marchAct != MarchActRally && Troop is { } troop && !troop.IsInBattle();

    bool HasSoldiers => Data is { } lineup && LineUpGameData.HasSoldiers(lineup);

    string StateIcon => State switch
    {
        LineupStateCamp => "icon/camp",
        LineupStateRally => "icon/horn",
        LineupStateReinforce => Data!.IsInForeignBuilding ? "icon/e_battle" : "icon/shield",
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

    /// <summary>Lets the player change the soldiers. If the line-up has no heroes, lets the player choose a leader first.</summary>
    public void ChangeSoldiers()
    {
        if (Data is not { heroes: [{ heroID: > 0 }, ..] })
            HeroSlots.Choose(LineUpId, place: 0);
        else if (LineUpGameData.IsAway(Data))
            FloatTips.FloatKey("Formation_Text_10");
        else
            PopupManager.I.ShowLayer<UIChangeSoldier>(new UIChangeSoldier.CreateData { TeamIndex = LineUpId });
    }

    public void ShowPower()
    {
        strength.Value = HasSoldiers ? (float)FormulaCalculate.HealthyShare(Data) : 0;
        power.Value = UIStringUtils.ExchangeValue(Power);
    }
}
