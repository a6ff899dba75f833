using Game.Data;
using Game.Level;
using Logic;

namespace UI;

/// <summary>A rally in the command post: who attacks whom, how far it is, and the way in or out.</summary>
public sealed class UIRallyTroopItem(SceneObject root) : UIWidgetBase(root)
{
    readonly List<UIRallyPlayerTroopItem> m_PlayerTroopItems = [];

    [PopupField("Header/HeadIcon1")] SidePanel m_AttackPanel;
    [PopupField("Header/HeadIcon2")] SidePanel m_DefensePanel;
    [PopupField("Header/ProgressBar/Fill")] Image m_ProgressBar;
    [PopupField("Header/ProgressBar/Txt")] Text m_ProgressCD;
    [PopupField("Header/Text")] Text m_TxtRallyCount;
    [PopupField("Header/Buttons/BtnJoin")] SceneObject m_JoinButtonNode;
    [PopupField("Header/Buttons/BtnCancel")] SceneObject m_CancelButtonNode;
    [PopupField("Header/Buttons/BtnQuit")] SceneObject m_QuitButtonNode;
    [PopupField("Container/ItemTemplate")] SceneObject m_TroopItemTemplate;

    Rally m_Rally = new();

    public void Refresh(Rally rally)
    {
        m_Rally = rally;
        m_AttackPanel.ShowLeader(rally);
        m_DefensePanel.ShowTarget(rally);
        ShowButtons();
        RefreshProgress();
    }

    /// <summary>Once a second.</summary>
    public void RefreshProgress()
    {
        long left = Math.Max(0, m_Rally.EndTime - GameTime.Time);
        m_ProgressCD.Value = StateOf(m_Rally, left);
        float whole = Math.Max(1, m_Rally.EndTime - m_Rally.BeginTime);
        m_ProgressBar.Fill = Math.Clamp((GameTime.Time - m_Rally.BeginTime) / whole, 0, 1);
        m_TxtRallyCount.Value = $"{LocalizationMgr.Get("MAIL_mail_troop_count")}: {m_Rally.SoldierCount}/{m_Rally.rallyMaxNum}";
        foreach (var troop in m_PlayerTroopItems) troop.Tick();
    }

    /// <summary>Shows below the rally who has joined it.</summary>
    public void RefreshPlayerTroopList()
    {
        UIRallyRows.Fit(m_PlayerTroopItems, m_Rally.troops.Count, m_TroopItemTemplate, copy => new UIRallyPlayerTroopItem(copy));
        foreach (var (row, troop) in m_PlayerTroopItems.Zip(m_Rally.troops)) row.Refresh(m_Rally, troop);
    }

    public void SetButtonDisplay(bool join, bool cancel, bool quit)
    {
        m_JoinButtonNode.Active = join;
        m_CancelButtonNode.Active = cancel;
        m_QuitButtonNode.Active = quit;
    }

    protected override void OnInit()
    {
        m_TroopItemTemplate.Active = false;
        m_JoinButtonNode.OnClick(Join);
        m_CancelButtonNode.OnClick(() => Ask("MAIL_mail_pop_up_title", "UNION_confirm_cancel_rally", ButtonColorGroup.RedBlue, Cancel));
        m_QuitButtonNode.OnClick(() => Ask("MAP_quit_rally", "MAP_confirm_quit_rally_desc", ButtonColorGroup.GreenBlue, Quit));
    }

    public override void Destroy()
    {
        UIRallyRows.Fit(m_PlayerTroopItems, 0, m_TroopItemTemplate, copy => new UIRallyPlayerTroopItem(copy));
        base.Destroy();
    }

    static string StateOf(Rally rally, long left)
    {
        bool isThere = left < 1;
        string key = rally.rallyState switch
        {
            RallyState.RallyStateMarching when isThere => rally.npcGather != null ? "UNION_status_gathering" : "UNION_status_fighting",
            RallyState.RallyStateMarching => "UNION_status_marching",
            RallyState.RallyStateWaiting => "UNION_status_waiting",
            RallyState.RallyStateReady => "UNION_status_rallying",
            RallyState.RallyStateBattling => "UNION_status_fighting",
            _ => "",
        };
        if (key == "") return "";

        bool hasTime = rally.rallyState != RallyState.RallyStateBattling && !(rally.rallyState == RallyState.RallyStateMarching && isThere);
        return hasTime ? $"{LocalizationMgr.Get(key)} {UIHelper.GetFormatTime(left)}" : LocalizationMgr.Get(key);
    }

    static void Ask(string title, string content, ButtonColorGroup colors, Action onConfirm) => UIMsgBox.Push(
        EMsgBoxType.two_nc, LocalizationMgr.Get(title), LocalizationMgr.Get(content), new(LocalizationMgr.Get("MENU_confirm_cap"), onConfirm),
        new(LocalizationMgr.Get("MENU_cancel_cap")), colors);

    void ShowButtons()
    {
        if (m_Rally.IsOrganizer)
            SetButtonDisplay(join: false, cancel: true, quit: false);
        else if (m_Rally.IsPlayerSelfJoined)
            SetButtonDisplay(join: false, cancel: false, quit: m_Rally.IsCurrentStateCanKickOrQuitRally);
        else
            SetButtonDisplay(join: !m_Rally.IsSoldierMaxReached && m_Rally.IsCurrentStateCanJoinRally, cancel: false, quit: false);
    }

    void Join()
    {
        var (id, place) = (m_Rally.rallyTroopID, m_Rally.RallyPosition);
        FieldVisit.I.LeaveFirst(() =>
        {
            WndMgr.HideAll();
            UIMainPopup.I?.TrySwitch("World");
            UIMainPopup.I?.StartDispatchTroop(new MarchArgs { targetId = id, targetPosition = place, act = MarchAct.MarchActJoinRally });
        });
    }

    void Cancel()
    {
        LAllianceCommandPost.RequestDisbandRally(m_Rally.rallyTroopID);
        WndMgr.Hide<UIAllianceCommandPost>();
    }

    void Quit()
    {
        if (m_Rally.troops.Find(troop => troop.IsPlayerSelf) is { } own) LAllianceCommandPost.RequestLeaveRally(own.troopID);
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
        ShowThing(row?.DisplayKey ?? 0, row?.LcName?.Txt ?? "");
        ShowLevel(gather.NPCfgID == ConfigID.NpcGatherSatellite ? 0 : row?.Lvl ?? 0);
        ShowPlace(gather.coord.WorldPosition);
    }

    void ShowConvoy(int rowId, OwnerInfo? owner)
    {
        var row = CH<CSpecialTroop>.I(rowId);
        ShowThing(row?.DisplayKey ?? 0, row?.LcName?.Txt ?? "");
        string tag = string.IsNullOrEmpty(owner?.unionNickName) ? "Abandoned" : owner.unionNickName;
        nameText.Value = $"[{tag}] {nameText.Value}";
    }

    void ShowDefender(RallyTarget target, NpcTroopInfo? monsters)
    {
        nameText.Value = target.Name;
        ShowLevel(target.Level);
        if (CH<CR8NpcTroopClass>.I(monsters?.npcTroopID ?? 0)?.LeaderComposition is [var leader, ..] && CH<CR8Hero>.I(leader.Id) is { } hero)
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
    readonly List<UIObjWidget> m_SoldierItemViewList = [];

    [PopupField("DropDown/BtnReturn")] SceneObject m_BtnReturn;
    [PopupField("DropDown/Cont1")] SceneObject m_ContNodeOne;
    [PopupField("DropDown/Cont2")] SceneObject m_ContNodeTwo;
    [PopupText("DropDown/Cont1/ArrTxt", "MAP_arrive")] Text m_TxtTroopStatusCont1;
    [PopupField("DropDown/Cont2/ArrTxt")] Text m_TxtTroopStatusCont2;
    [PopupField("DropDown/Cont2/ProgressBar/Fill")] Image m_TroopProgressBar;
    [PopupField("DropDown/HeadIcon/Head")] Image m_AvatarImage;
    [PopupField("DropDown/Name")] Text m_NameText;
    [PopupField("DropDown/UnitsTxt")] Text m_CountText;
    [PopupField("DropDown/LvTxt")] Text m_LevelText;
    [PopupField("SoldierViewList/SoldierTemplate")] SceneObject m_SoldierViewTemplate;

    Rally m_Rally = new();
    RallyTroopDetail m_PlayerTroop = new();
    bool m_TickFlip;

    public void Refresh(Rally rally, RallyTroopDetail troop)
    {
        (m_Rally, m_PlayerTroop) = (rally, troop);
        m_BtnReturn.Active = rally.IsCurrentStateCanKickOrQuitRally && rally.IsOrganizer != troop.IsPlayerSelf;
        if (CH<CPlayerAvatar>.I(troop.avatarCfgID) is { } avatar) UIHelper.SetImage(m_AvatarImage, avatar.DisplayKey, "PlayerHead");
        m_NameText.Value = troop.name;
        m_CountText.Value = $"{LocalizationMgr.Get("MAIL_mail_troop_count")}: {troop.SoldierCount}";
        m_LevelText.Value = $"{LocalizationMgr.Get("MENU_city_level")}{troop.cityLevel}";
        RefreshSoldierList();
        Tick();
    }

    /// <summary>Once a second. While he is on his way, that and the time take turns.</summary>
    public void Tick()
    {
        long left = m_PlayerTroop.marchingEndTS - GameTime.Time;
        m_ContNodeOne.Active = left <= 0;
        m_ContNodeTwo.Active = left > 0;
        m_TxtTroopStatusCont2.Value = m_TickFlip ? LocalizationMgr.Get("UNION_status_marching") : UIHelper.GetFormatTime(Math.Max(0, left));
        float way = Math.Max(1, m_PlayerTroop.marchingEndTS - m_PlayerTroop.marchingBeginTs);
        m_TroopProgressBar.Fill = Math.Clamp(1 - left / way, 0, 1);
        m_TickFlip = !m_TickFlip;
    }

    protected override void OnInit()
    {
        m_SoldierViewTemplate.Active = false;
        m_BtnReturn.OnClick(OnReturnClick);
    }

    void RefreshSoldierList()
    {
        var kinds = m_PlayerTroop.soldiers.Select(kind => (Row: CH<CSoldier>.I(kind.Key), Count: kind.Value)).Where(kind => kind.Row != null)
            .OrderByDescending(kind => kind.Row!.DisplayOrder).ToList();
        UIRallyRows.Fit(m_SoldierItemViewList, kinds.Count, m_SoldierViewTemplate, copy => new UIObjWidget(copy));
        foreach (var (view, (row, count)) in m_SoldierItemViewList.Zip(kinds))
        {
            UIHelper.SetImage(view.rootObj.Get<Image>("SoldierIcon/Head"), row!.DisplayKey);
            view.rootObj.Get<Text>("SoldierIcon/LvTxt").Value = $"{row.Lvl}";
            view.rootObj.Get<Text>("TxtType").Value = LocalizationMgr.Get(row.LcName?.Txt ?? "");
            view.rootObj.Get<Text>("TxtPower").Value = PublicFunc.FormatNumberThousands(count);
        }
    }

    /// <summary>Who leads the rally sends others away; everybody else may leave.</summary>
    void OnReturnClick()
    {
        if (!m_PlayerTroop.IsPlayerSelf)
        {
            LAllianceCommandPost.RequestKickOutRally(m_Rally.rallyTroopID, m_PlayerTroop.troopID);
            return;
        }

        LAllianceCommandPost.RequestLeaveRally(m_PlayerTroop.troopID);
        WndMgr.Hide<UIAllianceCommandPost>();
    }
}
