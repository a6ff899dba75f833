using Skeln.Map;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/worldLineUp")] public HudLineUp LineUp;

    /// <summary>Called when line-ups may have changed.</summary>
    public void OnRefreshHeroLineData()
    {
        CityTab.UpdateFormationNum();
        Head.SetFlushData();
    }

    /// <summary>Opens the selection of line-ups for a march.</summary>
    public void StartDispatchTroop(MarchArgs args) => LineUp.StartDispatchTroop(args);

    public void OnHideOperation() => LineUp.EndDispatchTroop();
}

/// <summary>
/// The player's line-ups while planning a march. The strongest one in the city is selected automatically, but those on the map can also be
/// chosen.
/// </summary>
public sealed class HudLineUp(SceneObject root) : HudPart(root)
{
    [PopupField("LineUp")] SceneObject uiLineUp;
    [PopupField("LineUp/animation/Mask")] SceneObject mask;
    [PopupField("LineUp/animation/Content/BG/dispatch/Text")] Text dispatchText;
    [PopupField("LineUp/animation/Content/content")] SceneObject content;
    [PopupField("LineUp/animation/Content/LineUpItem")] SceneObject linUpItemTemplate;
    [PopupField("LineUp/Operation")] MarchBox box;

    /// <summary>Order in which line-ups on the map are selected automatically, if there is none in the city.</summary>
    static readonly LineupState[] outsideStateOrder = [LineupStateCamp, LineupStateOutCity, LineupStateReturning];

    readonly List<UILineUpItem> lineUpItemsLst = [];
    MarchArgs? marchArgs;

    /// <summary>A line-up that the player has chosen but that has no soldiers yet. It is selected as soon as it can march.</summary>
    UILineUpItem? pendingItem;

    static LineUpGameData LineUps => LineUpGameData.I;

    public bool IsSelecting => marchArgs != null;

    public void StartDispatchTroop(MarchArgs args)
    {
        if (args.act == MarchActRally && !MenuOepnUtils.CheckFuncOpenState("UnlockUnionRally", isShowFalseTips: true))
            return;

        if (MarchUtils.GetReasonAgainst(args) is { } reason)
        {
            FloatTips.FloatKey(reason);
            return;
        }

        UnlockTarget();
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

        pendingItem = null;
        RefreshSlots(args);
        SelectStrongest(args);
        if (box.Plan != null) return;

        box.Close();
        FloatTips.FloatKey("World_no_lineup");
    }

    /// <summary>Selects the strongest line-up in the city. If there is none, camping ones come before those on the move.</summary>
    void SelectStrongest(MarchArgs args)
    {
        var best = lineUpItemsLst
            .Where(slot => slot.CanMarch)
            .OrderBy(slot => Array.IndexOf(outsideStateOrder, slot.State))
            .ThenByDescending(slot => slot.Power)
            .FirstOrDefault();
        if (best != null) SelectUILineUpItem(args, best);
    }

    [PopupEvent(TEventType.BackKeyUnhandled)]
    public void EndDispatchTroop()
    {
        if (marchArgs == null) return;

        UnlockTarget();
        uiLineUp.Active = false;
        box.Close();
        ShowSurroundings(true);
    }

    void UnlockTarget()
    {
        if (marchArgs is not { targetId: var target }) return;

        marchArgs = null;
        LMapEntityManager.I.SetLock(target, isLock: false);
    }

    public override void OnTabLeft(string tab, string next) => EndDispatchTroop();

    public override void OnSecond()
    {
        if (!IsSelecting) return;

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

    /// <summary>Starts planning a march ordered elsewhere. Drops the order if the map couldn't be opened.</summary>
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
        if (pendingItem is { CanMarch: true })
            SelectUILineUpItem(args, pendingItem);
        else if (box.Plan != null)
            box.RefreshOperationPanel();
        else
            SelectStrongest(args); // A line-up may be able to march now.
    }

    [PopupEvent(TEventType.EntityDelete)]
    void OnEntityDelete(List<long> ids)
    {
        if (marchArgs is not { targetId: not 0 } args || !ids.Contains(args.targetId)) return;

        FloatTips.FloatKey("ERRCODE_entitynotfound");
        EndDispatchTroop();
    }

    /// <summary>Cancels the march if its target is no longer valid, for example because it has been taken or shielded.</summary>
    [PopupEvent(TEventType.EntityUpdate)]
    void OnEntityUpdate(EntityInfo entity)
    {
        if (marchArgs is not { } args || entity.ID != args.targetId) return;
        if (MarchUtils.GetReasonAgainst(entity, args.act) is not { } reason) return;

        FloatTips.FloatKey(reason);
        EndDispatchTroop();
    }

    /// <summary>Refreshes the line-ups, since the selected one may have returned home.</summary>
    [PopupEvent(TEventType.TroopDelete)]
    void OnTroopsDeleted(List<long> ids) => OnRefreshLineData();

    /// <summary>Hides or shows the controls that the line-ups would cover.</summary>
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
        Hud.AllianceInvitations.SetSuspended(isSuspended: !isShown);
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
            slot.IsHintAnimated = slot == firstFree;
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

        pendingItem = slot.State == LineupStateDefender ? slot : null;
        slot.ChangeSoldiers();
    }

    void SelectUILineUpItem(MarchArgs args, UILineUpItem chosen)
    {
        pendingItem = null;
        foreach (var slot in lineUpItemsLst) slot.IsSelected = slot == chosen;
        box.Open(new(args, chosen));
    }

    void OnTroopConfirm()
    {
        if (box.Plan is not { } plan) return;

        // A line-up that was already on the map may have started to fight in the meantime.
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
            PhysicalPowerMgr.OfferPurchase(plan.CostsHorns ? MetaConfig.Item_Clarion : MetaConfig.EnergyIteam);
            return;
        }

        // The leader of a rally was already asked about their shield when starting it. Players who join are asked here.
        bool endsShield = plan.JoinedRally is { } rally && (rally.playerCity != null || RallyOrders.EndsShield(rally.TargetDetail));
        ShieldWarning.If(endsShield, () => SendMarch(plan));
    }

    void SendMarch(MarchPlan plan)
    {
        plan.Send(box.RallyTime);
        EndDispatchTroop();
    }
}
