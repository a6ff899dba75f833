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
/// </summary>
public sealed class HudLineUp(SceneObject root) : HudPart(root)
{
    [PopupField("LineUp")] SceneObject uiLineUp;
    [PopupField("LineUp/animation/Mask")] SceneObject mask;
    [PopupField("LineUp/animation/Content/BG/dispatch/Text")] Text dispatchText;
    [PopupField("LineUp/animation/Content/content")] SceneObject content;
    [PopupField("LineUp/animation/Content/LineUpItem")] SceneObject linUpItemTemplate;
    [PopupField("LineUp/Operation")] MarchBox box;

    /// <summary>Line-ups that are out are chosen in this order, after all that are at home.</summary>
    static readonly LineupState[] orderOfThoseOut = [LineupStateCamp, LineupStateOutCity, LineupStateReturning];

    readonly List<UILineUpItem> lineUpItemsLst = [];
    MarchArgs? marchArgs;

    /// <summary>The line-up that the player wants to choose as soon as it has people.</summary>
    UILineUpItem? awaited;

    static LineUpGameData LineUps => LineUpGameData.I;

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
        OpenStrip(args);
    }

    void OpenStrip(MarchArgs args)
    {
        GameAudio.PlayAudio(AudioID.LineUpClick);
        uiLineUp.Active = true;
        box.Prepare(args);
        ShowSurroundings(false);

        awaited = null;
        RefreshSlots(args);
        ChooseStrongest(args);
        if (box.Plan != null) return;

        box.Close();
        FloatTips.FloatKey("World_no_lineup");
    }

    /// <summary>Chooses the strongest at home. If nobody is there, somebody who camps comes before somebody on his way.</summary>
    void ChooseStrongest(MarchArgs args)
    {
        var best = lineUpItemsLst
            .Where(slot => slot.CanMarch)
            .OrderBy(slot => Array.IndexOf(orderOfThoseOut, slot.State))
            .ThenByDescending(slot => slot.Power)
            .FirstOrDefault();
        if (best != null) SelectUILineUpItem(args, best);
    }

    [PopupEvent(TEventType.BackKeyFree)]
    public void EndDispatchTroop()
    {
        if (marchArgs == null) return;

        LetGoOfTarget();
        uiLineUp.Active = false;
        box.Close();
        ShowSurroundings(true);
    }

    void LetGoOfTarget()
    {
        if (marchArgs is not { targetId: var target }) return;

        marchArgs = null;
        LMapEntityManager.I.SetLock(target, isLock: false);
    }

    public override void OnTabLeft(string tab, string next) => EndDispatchTroop();

    public override void OnSecond()
    {
        if (!IsChoosing) return;

        foreach (var slot in lineUpItemsLst) slot.ShowPower();
        box.OnSecond();
    }

    public override void OnUpdate(float deltaTime) => box.OnUpdate(deltaTime);

    protected override void OnLoad()
    {
        uiLineUp.Active = false;
        box.rootObj.Active = false;
        mask.OnClick(EndDispatchTroop);
        box.OnMarch(OnTroopConfirm);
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
        if (marchArgs is not { } args) return;

        RefreshSlots(args);
        if (awaited is { CanMarch: true })
            SelectUILineUpItem(args, awaited);
        else if (box.Plan != null)
            box.RefreshOperationPanel();
        else
            ChooseStrongest(args); // The first one may just have got its soldiers.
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

    void RefreshSlots(MarchArgs args)
    {
        while (lineUpItemsLst.Count < LineUps.LockedCount) AddSlot();
        foreach (var (place, index) in LineUps.lockedList.Index())
            lineUpItemsLst[place].RefreshItem(index, args.act);

        var firstFree = lineUpItemsLst.Find(slot => slot.IsFree);
        foreach (var slot in lineUpItemsLst)
        {
            slot.Invites = slot == firstFree;
            slot.IsSelected = slot == box.Plan?.Slot;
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
        if (marchArgs is not { } args) return;

        GameAudio.PlayAudio(AudioID.LineUpClick);
        if (slot.CanMarch)
        {
            SelectUILineUpItem(args, slot);
            return;
        }

        awaited = slot.State == LineupStateDefender ? slot : null;
        slot.ChangeSoldiers();
    }

    void SelectUILineUpItem(MarchArgs args, UILineUpItem chosen)
    {
        awaited = null;
        foreach (var slot in lineUpItemsLst) slot.IsSelected = slot == chosen;
        box.Open(new(args, chosen));
    }

    void OnTroopConfirm()
    {
        if (box.Plan is not { } plan) return;

        // A line-up that was on its way when it was chosen may have begun to fight since.
        if (!plan.Slot.CanMarch)
        {
            FloatTips.FloatKey("Formation_Text_10");
            return;
        }

        GameAudio.PlayAudio(AudioID.LaunchMarch);
        if (plan.Slot.Power <= 0)
        {
            FloatTips.FloatKey("Troop_No_Power_Tips");
            return;
        }

        if (!plan.CanPay)
        {
            PhysicalPowerMgr.Offer(plan.TakesHorns ? MetaConfig.Item_Clarion : MetaConfig.EnergyIteam);
            return;
        }

        // The leader of a rally was asked about his shield when he called it. Those who join it are asked here.
        bool endsShield = plan.JoinedRally is { } rally && (rally.playerCity != null || RallyOrders.EndsShield(rally.TargetDetail));
        ShieldWarning.If(endsShield, () => SendOut(plan));
    }

    void SendOut(MarchPlan plan)
    {
        plan.SendOut(box.RallyTime);
        EndDispatchTroop();
    }
}
