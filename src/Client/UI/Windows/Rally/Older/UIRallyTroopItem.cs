using Game.Level;

namespace UI;

/// <summary>A rally in the command post: who attacks whom, how far it is, and the way in or out.</summary>
public sealed class UIRallyTroopItem(SceneObject root) : UIWidgetBase(root)
{
    readonly List<UIRallyPlayerTroopItem> playerTroopItems = [];

    [PopupField("Header/HeadIcon1")] SidePanel attackPanel;
    [PopupField("Header/HeadIcon2")] SidePanel defensePanel;
    [PopupField("Header/ProgressBar/Fill")] Image progressBar;
    [PopupField("Header/ProgressBar/Txt")] Text progressCD;
    [PopupField("Header/Text")] Text txtRallyCount;
    [PopupField("Header/Buttons/BtnJoin")] SceneObject joinButtonNode;
    [PopupField("Header/Buttons/BtnCancel")] SceneObject cancelButtonNode;
    [PopupField("Header/Buttons/BtnQuit")] SceneObject quitButtonNode;
    [PopupField("Container/ItemTemplate")] SceneObject troopItemTemplate;

    Rally rally = new();

    public void Refresh(Rally rally)
    {
        this.rally = rally;
        attackPanel.ShowLeader(rally);
        defensePanel.ShowTarget(rally);
        ShowButtons();
        RefreshProgress();
    }

    /// <summary>Once a second.</summary>
    public void RefreshProgress()
    {
        long left = Math.Max(0, rally.EndTime - GameTime.Time);
        progressCD.Value = StateOf(rally, left);
        float whole = Math.Max(1, rally.EndTime - rally.BeginTime);
        progressBar.Fill = Math.Clamp((GameTime.Time - rally.BeginTime) / whole, 0, 1);
        txtRallyCount.Value = $"{LocalizationMgr.Get("MAIL_mail_troop_count")}: {rally.SoldierCount}/{rally.rallyMaxNum}";
        foreach (var troop in playerTroopItems) troop.Tick();
    }

    /// <summary>Shows below the rally who has joined it.</summary>
    public void RefreshPlayerTroopList()
    {
        UIRallyRows.Fit(playerTroopItems, rally.troops.Count, troopItemTemplate, copy => new UIRallyPlayerTroopItem(copy));
        foreach (var (row, troop) in playerTroopItems.Zip(rally.troops)) row.Refresh(rally, troop);
    }

    public void SetButtonDisplay(bool join, bool cancel, bool quit)
    {
        joinButtonNode.Active = join;
        cancelButtonNode.Active = cancel;
        quitButtonNode.Active = quit;
    }

    protected override void OnInit()
    {
        troopItemTemplate.Active = false;
        joinButtonNode.OnClick(Join);
        cancelButtonNode.OnClick(() => Ask("MAIL_mail_pop_up_title", "UNION_confirm_cancel_rally", ButtonColorGroup.RedBlue, Cancel));
        quitButtonNode.OnClick(() => Ask("MAP_quit_rally", "MAP_confirm_quit_rally_desc", ButtonColorGroup.GreenBlue, Quit));
    }

    public override void Destroy()
    {
        UIRallyRows.Fit(playerTroopItems, 0, troopItemTemplate, copy => new UIRallyPlayerTroopItem(copy));
        base.Destroy();
    }

    static string StateOf(Rally rally, long left)
    {
        bool isThere = left < 1;
        string key = rally.rallyState switch
        {
            RallyStateMarching when isThere => rally.npcGather != null ? "UNION_status_gathering" : "UNION_status_fighting",
            RallyStateMarching => "UNION_status_marching",
            RallyStateWaiting => "UNION_status_waiting",
            RallyStateReady => "UNION_status_rallying",
            RallyStateBattling => "UNION_status_fighting",
            _ => "",
        };
        if (key == "") return "";

        bool hasTime = rally.rallyState != RallyStateBattling && !(rally.rallyState == RallyStateMarching && isThere);
        return hasTime ? $"{LocalizationMgr.Get(key)} {UIHelper.GetFormatTime(left)}" : LocalizationMgr.Get(key);
    }

    static void Ask(string title, string content, ButtonColorGroup colors, Action onConfirm) => UIMsgBox.Push(
        EMsgBoxType.two_nc, LocalizationMgr.Get(title), LocalizationMgr.Get(content),
        new(LocalizationMgr.Get("MENU_confirm_cap"), onConfirm),
        new(LocalizationMgr.Get("MENU_cancel_cap")), colors);

    void ShowButtons()
    {
        if (rally.IsOrganizer)
            SetButtonDisplay(join: false, cancel: true, quit: false);
        else if (rally.IsPlayerSelfJoined)
            SetButtonDisplay(join: false, cancel: false, quit: rally.IsCurrentStateCanKickOrQuitRally);
        else
            SetButtonDisplay(join: !rally.IsSoldierMaxReached && rally.IsCurrentStateCanJoinRally, cancel: false, quit: false);
    }

    void Join()
    {
        long id = rally.rallyTroopID;
        var place = rally.RallyPosition;
        var order = new MarchArgs { targetId = id, targetPosition = place, act = MarchActJoinRally };
        MarchOrders.Give(order, leaving: () => WndMgr.HideAll());
    }

    void Cancel()
    {
        LAllianceCommandPost.RequestDisbandRally(rally.rallyTroopID);
        WndMgr.Hide<UIAllianceCommandPost>();
    }

    void Quit()
    {
        if (rally.troops.Find(troop => troop.IsPlayerSelf) is { } own)
            LAllianceCommandPost.RequestLeaveRally(own.troopID);
    }
}

/// <summary>One side of a rally. A tap on its place leads there.</summary>
public sealed class SidePanel(SceneObject root) : UIWidgetBase(root)
{
    const int RelayPicture = 15111011, RocketPicture = 15111006;

    [PopupField("Name")] Text nameText;
    [PopupField("LvTxt")] Text levelText;
    [PopupField("Head/Icon")] Image avatarImage;
    [PopupField("ButtonPos")] Text coordinateText;

    Vector3 targetPosition;

    public void ShowLeader(Rally rally)
    {
        ShowPerson(rally.LeaderAvatarCfgId, rally.unionNickName, rally.LeaderName ?? "");
        ShowLevel(rally.playerCity?.cityLevel ?? 0);
        ShowPlace(rally.RallyPosition);
    }

    /// <summary>A city without people leaves all but the level as it was.</summary>
    public void ShowTarget(Rally rally)
    {
        ShowLevel(0);
        if (rally.playerCity is { } city)
        {
            ShowPerson(city.avatarCfgID, city.unionNickName, city.name);
            ShowPlace(city.coord.WorldPosition);
        }
        else if (rally.npcCity != null)
        {
            return;
        }
        else if (rally.npcGather is { } gather)
        {
            ShowPoint(gather);
        }
        else if (rally.convoy is { } convoy)
        {
            ShowConvoy(convoy.CfgID, convoy.owner);
            ShowPlace(convoy.coord.WorldPosition);
        }
        else if (rally.relay is { } relay)
        {
            ShowThing(RelayPicture, "MAP_relay_name");
            ShowPlace(relay.coord.WorldPosition);
        }
        else if (rally.rocketBase is { } rocket)
        {
            ShowThing(RocketPicture, "MAP_rocket_base_name");
            ShowPlace(rocket.coord.WorldPosition);
        }
        else if (rally.bonusTank is { } tank)
        {
            ShowPlace(tank.coord.WorldPosition);
        }
        else if (rally.TargetDetail is { } target)
        {
            ShowDefender(RallyTarget.Of(rally), target.NpcTroop);
            ShowPlace(target.CurrentPosition);
        }
    }

    protected override void OnInit() => coordinateText.SceneObject.OnClick(GoThere);

    void ShowPerson(int avatar, string alliance, string name)
    {
        UIHelper.SetImage(avatarImage, CH<CPlayerAvatar>.I(avatar)?.DisplayKey ?? ConfigID.DEFAULT_HEADDK, "PlayerHead");
        nameText.Value = string.IsNullOrEmpty(alliance) ? name : $"[{alliance}] {name}";
    }

    void ShowPoint(RallyNPCGatherTarget gather)
    {
        var row = CH<CNpcGather>.I(gather.NPCfgID);
        ShowThing(row?.DisplayKey ?? 0, row?.LcName.Txt ?? "");
        ShowLevel(gather.NPCfgID == ConfigID.NpcGatherSatellite ? 0 : row?.Lvl ?? 0);
        ShowPlace(gather.coord.WorldPosition);
    }

    void ShowConvoy(int rowId, OwnerInfo? owner)
    {
        var row = CH<CSpecialTroop>.I(rowId);
        ShowThing(row?.DisplayKey ?? 0, row?.LcName.Txt ?? "");
        string tag = string.IsNullOrEmpty(owner?.unionNickName) ? "Abandoned" : owner.unionNickName;
        nameText.Value = $"[{tag}] {nameText.Value}";
    }

    void ShowDefender(RallyTarget target, NpcTroopInfo? monsters)
    {
        nameText.Value = target.Name;
        ShowLevel(target.Level);
        if (CH<CR8NpcTroopClass>.I(monsters?.npcTroopID ?? 0)?.LeaderComposition is [var leader, ..]
            && CH<CR8Hero>.I(leader.Id) is { } hero)
            avatarImage.Picture = ResourceMgr.LoadSprite($"Art/{hero.BattleIcon}");
        else if (target.Picture != 0)
            UIHelper.SetImage(avatarImage, target.Picture, "AllianceWar");
        else
            UIHelper.SetImage(avatarImage, ConfigID.DEFAULT_HEADDK, "PlayerHead");
    }

    void ShowThing(int displayKey, string nameKey)
    {
        UIHelper.SetImage(avatarImage, displayKey);
        nameText.Value = LocalizationMgr.Get(nameKey);
    }

    void ShowLevel(int level)
    {
        levelText.Value = level > 0 ? $"{level:N0}" : "";
        levelText.SceneObject.Parent!.FindChild("LvBg")?.Active = level > 0;
    }

    void ShowPlace(Vector3 place)
    {
        targetPosition = place;
        coordinateText.Value = $"X:{MathF.Floor(place.X)} Y:{MathF.Floor(place.Z)}";
    }

    void GoThere()
    {
        var place = targetPosition;
        FieldVisit.I.LeaveFirst(() =>
        {
            WndMgr.HideAll();
            PopupManager.I.ClearAllDeepUI();
            PosText.FlyTo(place.X, place.Z);
        });
    }
}

/// <summary>Who has joined a rally, with what, and when he arrives.</summary>
public sealed class UIRallyPlayerTroopItem(SceneObject root) : UIWidgetBase(root)
{
    readonly List<UIObjWidget> soldierItemViewList = [];

    [PopupField("DropDown/BtnReturn")] SceneObject btnReturn;
    [PopupField("DropDown/Cont1")] SceneObject contNodeOne;
    [PopupField("DropDown/Cont2")] SceneObject contNodeTwo;
    [PopupText("DropDown/Cont1/ArrTxt", "MAP_arrive")] Text txtTroopStatusCont1;
    [PopupField("DropDown/Cont2/ArrTxt")] Text txtTroopStatusCont2;
    [PopupField("DropDown/Cont2/ProgressBar/Fill")] Image troopProgressBar;
    [PopupField("DropDown/HeadIcon/Head")] Image avatarImage;
    [PopupField("DropDown/Name")] Text nameText;
    [PopupField("DropDown/UnitsTxt")] Text countText;
    [PopupField("DropDown/LvTxt")] Text levelText;
    [PopupField("SoldierViewList/SoldierTemplate")] SceneObject soldierViewTemplate;

    Rally rally = new();
    RallyTroopDetail playerTroop = new();
    bool tickFlip;

    public void Refresh(Rally rally, RallyTroopDetail troop)
    {
        this.rally = rally;
        playerTroop = troop;
        btnReturn.Active = rally.IsCurrentStateCanKickOrQuitRally && rally.IsOrganizer != troop.IsPlayerSelf;
        if (CH<CPlayerAvatar>.I(troop.avatarCfgID) is { } avatar)
            UIHelper.SetImage(avatarImage, avatar.DisplayKey, "PlayerHead");
        nameText.Value = troop.name;
        countText.Value = $"{LocalizationMgr.Get("MAIL_mail_troop_count")}: {troop.SoldierCount}";
        levelText.Value = $"{LocalizationMgr.Get("MENU_city_level")}{troop.cityLevel}";
        RefreshSoldierList();
        Tick();
    }

    /// <summary>Once a second. While he is on his way, that and the time take turns.</summary>
    public void Tick()
    {
        long left = playerTroop.marchingEndTS - GameTime.Time;
        contNodeOne.Active = left <= 0;
        contNodeTwo.Active = left > 0;
        txtTroopStatusCont2.Value = tickFlip ? LocalizationMgr.Get("UNION_status_marching") : UIHelper.GetFormatTime(Math.Max(0, left));
        float way = Math.Max(1, playerTroop.marchingEndTS - playerTroop.marchingBeginTs);
        troopProgressBar.Fill = Math.Clamp(1 - left / way, 0, 1);
        tickFlip = !tickFlip;
    }

    protected override void OnInit()
    {
        soldierViewTemplate.Active = false;
        btnReturn.OnClick(OnReturnClick);
    }

    void RefreshSoldierList()
    {
        var kinds = playerTroop.soldiers.Select(kind => (Row: CH<CSoldier>.I(kind.Key), Count: kind.Value)).Where(kind => kind.Row != null)
            .OrderByDescending(kind => kind.Row!.DisplayOrder).ToList();
        UIRallyRows.Fit(soldierItemViewList, kinds.Count, soldierViewTemplate, copy => new UIObjWidget(copy));
        foreach (var (view, (row, count)) in soldierItemViewList.Zip(kinds))
        {
            UIHelper.SetImage(view.rootObj.Get<Image>("SoldierIcon/Head"), row!.DisplayKey);
            view.rootObj.Get<Text>("SoldierIcon/LvTxt").Value = $"{row.Lvl}";
            view.rootObj.Get<Text>("TxtType").Value = LocalizationMgr.Get(row.Name);
            view.rootObj.Get<Text>("TxtPower").Value = PublicFunc.FormatNumberThousands(count);
        }
    }

    /// <summary>Who leads the rally sends others away; everybody else may leave.</summary>
    void OnReturnClick()
    {
        if (!playerTroop.IsPlayerSelf)
        {
            LAllianceCommandPost.RequestKickOutRally(rally.rallyTroopID, playerTroop.troopID);
            return;
        }

        LAllianceCommandPost.RequestLeaveRally(playerTroop.troopID);
        WndMgr.Hide<UIAllianceCommandPost>();
    }
}
