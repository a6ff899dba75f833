using Skeln.Map;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/worldLineUp")] public HudLineUp LineUp;

    /// <summary>Called when the heroes of a line-up have changed.</summary>
    public void OnRefreshHeroLineData()
    {
        CityTab.UpdateFormationNum();
        Head.SetFlushData();
    }

    /// <summary>Lets the player choose who marches.</summary>
    public void StartDispatchTroop(MarchArgs args) => LineUp.StartDispatchTroop(args);

    public void OnHideOperation() => LineUp.EndDispatchTroop();
}

/// <summary>
/// The player's line-ups while a march is planned. The strongest at home is chosen already, but one that is out can be sent on as well.
/// Beside it stands all that decides: who goes, how long it takes, what it costs, and how the fight looks.
/// </summary>
public sealed partial class HudLineUp(SceneObject root) : HudPart(root)
{
    /// <summary>With a smaller share of fit soldiers a line-up marches by a red button.</summary>
    const float WeakShare = .5f;

    /// <summary>The way to the target is drawn anew that often.</summary>
    const float SecondsBetweenWays = .2f;

    const int SoldierKinds = 4;

    const string Box = "LineUp/Operation/Animation/";
    const string Down = Box + "Down/Btn/";

    [PopupField("LineUp")] SceneObject uiLineUp;
    [PopupField("LineUp/animation/Mask")] SceneObject mask;
    [PopupField("LineUp/animation/Content/BG/dispatch/Text")] Text dispatchText;
    [PopupField("LineUp/animation/Content/content")] SceneObject content;
    [PopupField("LineUp/animation/Content/LineUpItem")] SceneObject linUpItemTemplate;
    [PopupField("LineUp/Operation")] SceneObject operationBox;
    [PopupField(Box + "Bg/HeroList")] SceneObject heroList;
    [PopupField(Box + "Bg/Slider")] Slider powerSlider;
    [PopupField(Box + "PowerBg/txt")] Text powerText;
    [PopupField(Box + "PowerBg/CureBtn")] SceneObject cureBtn;
    [PopupField(Box + "CereateLineUp/Soldiers")] SceneObject soldiers;
    [PopupField(Down + "CostGrid/CostLab/txt")] Text chanceText;
    [PopupField(Down + "CostGrid/Cost/Text")] Text costText;
    [PopupField(Down + "Button/BG/TimeText")] Text timeCostText;
    [PopupField(Down + "Unmanned")] SceneObject unmannedNote;
    [PopupField(Down + "Button/btn_ye")] SceneObject btnYellow;
    [PopupField(Down + "Button/btn_red")] SceneObject btnRed;
    [PopupField(Down + "Button/btn_gr")] SceneObject btnGreen;

    /// <summary>Line-ups that are out are chosen in this order, after all that are at home.</summary>
    static readonly LineupState[] orderOfThoseOut = [LineupStateCamp, LineupStateOutCity, LineupStateReturning];

    readonly List<UILineUpItem> lineUpItemsLst = [];
    MarchArgs? marchArgs;
    UILineUpItem? selectedLineUpItem;

    /// <summary>The line-up that the player wants to choose as soon as it has people.</summary>
    UILineUpItem? awaited;

    /// <summary>Seconds since the way to the target was last shown.</summary>
    float sinceWay;

    static LineUpGameData LineUps => LineUpGameData.I;

    /// <summary>Where the chosen line-up is now.</summary>
    EntityInfo? Start => selectedLineUpItem?.Troop ?? LMapEntityManager.I.GetEntityInfo(LPlayer.I.MainCityID);

    /// <summary>A line-up is met where it is going. Something far away may be known by its place alone.</summary>
    Vector3 TargetPlace => LMapEntityManager.I.GetEntityInfo(marchArgs!.targetId) switch
    {
        { PlayerTroop: not null } troop => troop.Position,
        { } target => target.CurrentPosition,
        null => marchArgs.targetPosition,
    };

    bool IsAttack => marchArgs?.act == MarchActAttack;
    bool IsRally => marchArgs?.act == MarchActRally;

    public bool IsChoosing => marchArgs != null;

    public void StartDispatchTroop(MarchArgs args)
    {
        if (args.act == MarchActRally && !MenuOepnUtils.CheckFuncOpenState("UnlockUnionRally", isShowFalseTips: true))
            return;

        if (MarchUtils.GetReasonAgainst(args) is { } reason)
        {
            FloatTips.FloatKey(reason);
            return;
        }

        LetGoOfTarget();
        marchArgs = args;
        LMapEntityManager.I.SetLock(args.targetId, isLock: true);
        OpenStrip();
    }

    void OpenStrip()
    {
        GameAudio.PlayAudio(AudioID.LineUpClick);
        uiLineUp.Active = true;
        OpenDetails();
        ShowSurroundings(false);

        selectedLineUpItem = null;
        awaited = null;
        RefreshSlots();
        ChooseStrongest();
        operationBox.Active = selectedLineUpItem != null;
        if (selectedLineUpItem == null) FloatTips.FloatKey("World_no_lineup");
    }

    /// <summary>Chooses the strongest at home. If nobody is there, somebody who camps comes before somebody on his way.</summary>
    void ChooseStrongest()
    {
        var best = lineUpItemsLst
            .Where(slot => slot.CanMarch)
            .OrderBy(slot => Array.IndexOf(orderOfThoseOut, slot.State))
            .ThenByDescending(slot => slot.Power)
            .FirstOrDefault();
        if (best != null) SelectUILineUpItem(best);
    }

    [PopupEvent(TEventType.BackKeyFree)]
    public void EndDispatchTroop()
    {
        if (marchArgs == null) return;

        LetGoOfTarget();
        selectedLineUpItem = null;
        uiLineUp.Active = false;
        operationBox.Active = false;
        MarchLineManager.I.RemoveLine(MarchLineManager.PreviewLineID);
        ShowSurroundings(true);
    }

    void LetGoOfTarget()
    {
        if (marchArgs is not { targetId: var target }) return;

        marchArgs = null;
        LMapEntityManager.I.SetLock(target, isLock: false);
    }

    public override void OnTabLeft(string tab, string next) => EndDispatchTroop();

    /// <summary>Keeps powers and price up to date while the player chooses: the wounded recover, and stamina comes back.</summary>
    public override void OnSecond()
    {
        if (!IsChoosing) return;

        foreach (var slot in lineUpItemsLst) slot.ShowPower();
        if (selectedLineUpItem?.Data is not { } lineup) return;

        ShowPower(lineup);
        ShowPrice();
    }

    public override void OnUpdate(float deltaTime)
    {
        if (selectedLineUpItem is not { } chosen) return;

        // The line-up and its target may both be on their way.
        sinceWay += deltaTime;
        if (sinceWay > SecondsBetweenWays) ShowWay();

        // The tip of the box points at the slot, whose place is only known once all slots are laid out.
        var box = operationBox.RectTransform;
        var slotPlace = chosen.rootObj.RectTransform;
        box.Position = box.Position with { Y = slotPlace.ToWorld(new(slotPlace.Rect.Center, 0)).Y };
    }

    protected override void OnLoad()
    {
        uiLineUp.Active = false;
        operationBox.Active = false;
        mask.OnClick(EndDispatchTroop);
        btnYellow.OnClick(OnTroopConfirm);
        btnRed.OnClick(OnTroopConfirm);
        LoadDetails();
        cureBtn.OnClick(() => UIHero_Cure.Open(selectedLineUpItem?.Data));
    }

    /// <summary>The player may have changed the line-ups in a window over the map.</summary>
    protected override void OnShown()
    {
        OnRefreshLineData();
        OnMarchOrdered();
    }

    /// <summary>Begins a march that was ordered. It is dropped if the map can't be shown: the player has been told why.</summary>
    [PopupEvent(TEventType.MarchOrdered)]
    void OnMarchOrdered()
    {
        if (MarchOrders.I.Take() is { } order && Tab == WORLD) StartDispatchTroop(order);
    }

    [PopupEvent(TEventType.RefreshLineData)]
    void OnRefreshLineData()
    {
        Hud.OnRefreshHeroLineData();
        if (marchArgs == null) return;

        RefreshSlots();
        if (awaited is { CanMarch: true })
            SelectUILineUpItem(awaited);
        else if (selectedLineUpItem != null)
            RefreshOperationPanel();
        else
            ChooseStrongest(); // The first one may just have got its soldiers.
    }

    [PopupEvent(TEventType.EntityDelete)]
    void OnEntityDelete(List<long> ids)
    {
        if (marchArgs is not { targetId: not 0 } args || !ids.Contains(args.targetId)) return;

        FloatTips.FloatKey("ERRCODE_entitynotfound");
        EndDispatchTroop();
    }

    /// <summary>Ends the order if its target has been taken, shielded or befriended since the player chose it.</summary>
    [PopupEvent(TEventType.EntityUpdate)]
    void OnEntityUpdate(EntityInfo entity)
    {
        if (marchArgs is not { } args || entity.ID != args.targetId) return;
        if (MarchUtils.GetReasonAgainst(entity, args.act) is not { } reason) return;

        FloatTips.FloatKey(reason);
        EndDispatchTroop();
    }

    /// <summary>The line-up that was to be sent on may have come home, or begun to fight.</summary>
    [PopupEvent(TEventType.TroopDelete)]
    void OnTroopsGone(List<long> ids) => OnRefreshLineData();

    /// <summary>Hides what stands where the strip opens, or shows it again.</summary>
    void ShowSurroundings(bool isShown)
    {
        List<SceneObject> nodes = [Hud.Troops.rootObj, Hud.Sidebar.rootObj, Hud.Map.Coordinates, Hud.Map.Favorites, Hud.Filter.rootObj];
        if (Hud.Chat.Line is { IsLoaded: true } line) nodes.Add(line.sceneObject.Child("Root"));
        foreach (var group in nodes.Select(node => node.GetOrAdd<CanvasGroup>()))
        {
            group.Alpha = isShown ? 1 : 0;
            group.Touchable = isShown;
        }

        Hud.CheckShowUnionMoveCityTips();
        Hud.AllianceInvitations.MakeRoom(isNeeded: !isShown);
        Hud.Locator.ToggleCityLocator(MapMgr.CurrentLod);
    }

    void RefreshSlots()
    {
        while (lineUpItemsLst.Count < LineUps.LockedCount) AddSlot();
        foreach (var (place, index) in LineUps.lockedList.Index())
            lineUpItemsLst[place].RefreshItem(index, marchArgs!.act);

        var firstFree = lineUpItemsLst.Find(slot => slot.IsFree);
        foreach (var slot in lineUpItemsLst)
        {
            slot.Invites = slot == firstFree;
            slot.IsSelected = slot == selectedLineUpItem;
        }

        int led = LineUps.LineUpDataList.Count(lineup => lineup.heroes.Count > 0 && lineup.state != 0);
        dispatchText.Value = $"{led} / {LineUps.LockedCount}";
    }

    void AddSlot()
    {
        var slot = new UILineUpItem(linUpItemTemplate.Clone(content));
        slot.rootObj.Active = true;
        slot.rootObj.OnClick(() => OnLineUpItemClick(slot));
        lineUpItemsLst.Add(slot);
    }

    void OnLineUpItemClick(UILineUpItem slot)
    {
        GameAudio.PlayAudio(AudioID.LineUpClick);
        if (slot.CanMarch)
        {
            SelectUILineUpItem(slot);
            return;
        }

        awaited = slot.State == LineupStateDefender ? slot : null;
        ChangeSoldiers(slot);
    }

    void SelectUILineUpItem(UILineUpItem chosen)
    {
        selectedLineUpItem = chosen;
        awaited = null;
        foreach (var slot in lineUpItemsLst) slot.IsSelected = slot == chosen;
        operationBox.Active = true;
        ClearLoad();
        RefreshOperationPanel();
        WarnOfLateArrival();
    }

    void RefreshOperationPanel()
    {
        ShowWay();
        var args = marchArgs!;
        var lineup = selectedLineUpItem!.Data!;
        RefreshOperationIcon(lineup);

        ShowPower(lineup);
        for (int kind = 1; kind <= SoldierKinds; kind++)
            soldiers.Child($"Kind{kind}").Get<Text>("Text").Value = $"{SoldiersOf(lineup, kind)}";

        // Fallen soldiers leave room for new ones, wounded ones don't.
        soldiers.Child("Edit/redPoint").Active =
            LEvolution.I.redifNum > 0 && !LineUpGameData.IsAway(lineup) && FormulaCalculate.HasRoom(lineup);

        ShowPrice();
        ShowLoad();
        ShowRestraint(lineup);
    }

    void ShowPower(Lineup lineup)
    {
        // From this very box the player may have given its soldiers to another line-up.
        bool isReady = selectedLineUpItem!.IsManned;
        double health = FormulaCalculate.FitShare(lineup);
        double shown = isReady ? health : 0;

        powerText.Value = UIStringUtils.ExchangeCostValue(lineup.combatPower);
        powerSlider.Value = (float)shown;
        powerSliderText.Value = shown < 1 ? $"{shown:P1}" : "100%";

        cureBtn.Active = health < 1;
        btnGreen.Active = !isReady;
        unmannedNote.Active = !isReady;
        btnRed.Active = isReady && health < WeakShare;
        btnYellow.Active = isReady && !btnRed.Active;
        timeCostText.SceneObject.Parent!.Active = isReady;
        ShowChance(lineup);
    }

    int MarchSeconds(Lineup lineup) => MarchUtils.GetMarchTime(IsRally, Distance(), lineup);

    /// <summary>How many soldiers of a kind a line-up has. They are listed by their kind, or by the id of their level.</summary>
    static long SoldiersOf(Lineup lineup, int kind)
    {
        return lineup.soldiers.Where(group => IsOfKind(group.Key)).Sum(group => group.Value);

        bool IsOfKind(int id) => id == kind || id / CR8Soldier.IdsPerKind == kind;
    }

    void ShowChance(Lineup lineup)
    {
        long strength = LMapEntityManager.I.GetEntityInfo(marchArgs!.targetId) switch
        {
            { NpcTroop: { } monsters } => monsters.combatPower,
            { PlayerTroop: { } troop } => troop.combatPower,
            _ => 0,
        };
        chanceText.SceneObject.Active = IsAttack && strength > 0 && selectedLineUpItem!.IsManned;
        if (strength == 0) return;

        chanceText.Value = MarchUtils.GetPowerCompareText(lineup.combatPower, strength, out var color);
        chanceText.Color = color;
    }

    float Distance()
    {
        var start = Start;
        if (LMapEntityManager.I.GetEntityInfo(marchArgs!.targetId) is { PlayerTroop: null } target)
            return MarchUtils.GetMarchLineLength(start, target);

        var from = start?.CurrentPosition ?? LPlayer.I.GetMainCityPosition();
        return Math.Max(0, MarchUtils.GetWayLength(from, TargetPlace) - LMapEntityManager.I.GetOccupyRadius(start) / 2f);
    }

    /// <summary>Draws the line to the target before anybody walks it, and tells how long it will take.</summary>
    void ShowWay()
    {
        sinceWay = 0;
        if (selectedLineUpItem?.Data is { } lineup)
            timeCostText.Value = UIStringUtils.SecondsToFormatTime(MarchSeconds(lineup));

        var start = Start?.CurrentPosition ?? LPlayer.I.GetMainCityPosition();
        MarchLineManager.I.CreateLine(MarchLineManager.PreviewLineID, MarchUtils.FindWayRoundCities(start, TargetPlace), "mine");
    }

    void OnTroopConfirm()
    {
        if (marchArgs is not { } args || selectedLineUpItem is not { } slot) return;

        // A line-up that was on its way when it was chosen may have begun to fight since.
        if (!slot.CanMarch)
        {
            FloatTips.FloatKey("Formation_Text_10");
            return;
        }

        GameAudio.PlayAudio(AudioID.LaunchMarch);
        if (slot.Power <= 0)
        {
            FloatTips.FloatKey("Troop_No_Power_Tips");
            return;
        }

        if (!CanPay())
        {
            PhysicalPowerMgr.Offer(TakesHorns ? MetaConfig.Item_Clarion : MetaConfig.EnergyIteam);
            return;
        }

        // The leader of a rally was asked about his shield when he called it. Those who join it are asked here.
        bool endsShield = JoinedRally is { } rally && (rally.playerCity != null || RallyOrders.EndsShield(rally.TargetDetail));
        if (endsShield)
            ShieldWarning.Before(() => SendOut(args, slot));
        else
            SendOut(args, slot);
    }

    void SendOut(MarchArgs args, UILineUpItem slot)
    {
        var ground = args.targetId == 0 ? Formula.WorldToServerPosition(args.targetPosition) : null!;
        if (slot.Troop is { } troop)
        {
            MessageMgr.Send(new NewMarchReq
            {
                startID = troop.ID,
                action = args.act,
                targetID = args.targetId,
                endCoord = ground,
                isCampAfterHunt = args.isCampAfterHunt,
            });
        }
        else
        {
            LineUps.SendOut(new NewTroopReq
            {
                lineupIndex = slot.LineUpId,
                action = args.act,
                targetID = args.targetId,
                endCoord = ground,
                time = args.rallyTime > 0 ? args.rallyTime : rallyTime,
                isCampAfterHunt = args.isCampAfterHunt,
            });
        }

        EndDispatchTroop();
    }
}
