namespace UI;

/// <summary>A member of a rally, with their troop and its arrival time.</summary>
public sealed class UIRallyPlayerTroopItem(SceneObject root) : UIWidgetBase(root)
{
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

    UIRallyRows<UIObjWidget> soldiers = null!;
    Rally rally = new();
    RallyTroopDetail playerTroop = new();
    bool showsStatus;

    public void Refresh(Rally joined, RallyTroopDetail troop)
    {
        rally = joined;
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

    /// <summary>While the troop is on its way, each call alternates between its status and the time left.</summary>
    public void Tick()
    {
        long left = playerTroop.marchingEndTS - GameTime.Time;
        contNodeOne.Active = left <= 0;
        contNodeTwo.Active = left > 0;

        string timeLeft = UIHelper.GetFormatTime(Math.Max(0, left));
        txtTroopStatusCont2.Value = showsStatus ? LocalizationMgr.Get("UNION_status_marching") : timeLeft;
        showsStatus = !showsStatus;

        float duration = Math.Max(1, playerTroop.marchingEndTS - playerTroop.marchingBeginTs);
        troopProgressBar.Fill = Math.Clamp(1 - left / duration, 0, 1);
    }

    protected override void OnInit()
    {
        soldiers = new(soldierViewTemplate, copy => new(copy));
        btnReturn.OnClick(OnReturnClick);
    }

    void RefreshSoldierList()
    {
        var kinds = playerTroop.soldiers
            .Select(kind => (Row: CH<CSoldier>.I(kind.Key), Count: kind.Value))
            .Where(kind => kind.Row != null)
            .OrderByDescending(kind => kind.Row!.DisplayOrder)
            .ToList();
        soldiers.Fill(kinds, (view, kind) =>
        {
            var (row, count) = kind;
            UIHelper.SetImage(view.rootObj.Get<Image>("SoldierIcon/Head"), row!.DisplayKey);
            view.rootObj.Get<Text>("SoldierIcon/LvTxt").Value = $"{row.Lvl}";
            view.rootObj.Get<Text>("TxtType").Value = LocalizationMgr.Get(row.Name);
            view.rootObj.Get<Text>("TxtPower").Value = PublicFunc.FormatNumberThousands(count);
        });
    }

    /// <summary>Removes another player's troop from the rally, or withdraws the player's own.</summary>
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
