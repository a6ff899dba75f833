namespace UI;

/// <summary>Lists the account's characters, two per row, followed by a button for creating another one.</summary>
[Popup("Login/UiLoginRoleSwitch")]
public sealed class UIRoleSwitch : HistoricPopup
{
    const int PerRow = 2;

    [PopupField("Animation/Title/CloseBtn")] SceneObject closeBtn;
    [PopupField("Animation/board_full/ViewRect/ViewList")] SkelnLoopListView listView;

    public override bool DisposeOnClose => true;

    // During the login there is nothing to go back to.
    public override bool IgnoresBackKey => !LoginMgr.I.IsLogin;

    /// <summary>Switches to that character, immediately during the login and otherwise by restarting the login.</summary>
    public static void DoLoginRole(CharacterData record)
    {
        record.action = CharacterAction.LoginRole;
        Enter(record);
    }

    internal static void Enter(CharacterData record)
    {
        PopupManager.I.ClosePopup<UISeverSwitch>();
        PopupManager.I.ClosePopup<UIRoleSwitch>();
        if (!LoginMgr.I.LoginCharacter(record)) Main.ReStart();
    }

    protected override void OnShown()
    {
        closeBtn.Active = LoginMgr.I.IsLogin;
        var roles = LoginMgr.I.GetCacheAccounts()
            .Where(role => role.playerid > 0)
            .OrderByDescending(role => (role.level, role.serverid))
            .ToList();

        // The last row must have room for the button that creates a character.
        var rows = roles.Chunk(PerRow).ToList();
        if (rows is not [.., { Length: < PerRow }]) rows.Add([]);
        bool canCreate = roles.Count < MetaConfig.CharacterNumMax;
        listView.SetRows(rows, (row, inRow) => FillRow(row, inRow, canCreate && inRow.Length < PerRow));
    }

    static void FillRow(SceneObject row, CharacterData[] inRow, bool hasWayToNew)
    {
        UIHelper.FillSlots(UIHelper.NumberedNodes(row, "Account", PerRow), inRow, FillSlot);
        var create = row.Child("AccountCreate");
        create.Active = hasWayToNew;
        create.OnClick(() => PopupManager.I.ShowPanel<UISeverSwitch>());
    }

    static void FillSlot(SceneObject slot, CharacterData role)
    {
        // The stored data of the current character is as old as the login, so use the live data.
        var player = LPlayer.I;
        bool isCurrent = LoginMgr.I.IsLogin && role.playerid == player.PlayerID;
        string name = isCurrent ? player.PlayerName : role.username;
        int level = isCurrent ? player.GetMainCityLevel() : role.level;
        var head = isCurrent
            ? new Icon { cfgID = player.AvatarCfgID, customHead = player.CustomPlayerHead, useCustomHead = player.UseCustomHeadIcon }
            : role.ToIcon();

        slot.Get<Text>("Txt/Grid/PlayerName").Value = name;
        slot.Get<Text>("Txt/Grid/Alliance").Value = LocalizationMgr.Format("Player_infos_desc_06", role.serverid);
        slot.Get<Text>("Txt/Grid/CityLevel").Value = LocalizationMgr.Format("Skill_Info_Level", level);
        slot.Child("Select").Active = isCurrent;
        new HeadIconWidget(slot.Child("Head/Head_q5")).InitData(head);
        slot.OnClick(() =>
        {
            if (!isCurrent) PopupManager.I.ShowDialog<UISwitchRole>(new UISwitchRoleData(role));
        });
    }
}
