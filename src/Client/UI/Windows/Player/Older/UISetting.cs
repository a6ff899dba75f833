namespace UI;

/// <summary>Older settings, replaced by <see cref="UISet"/>. Nothing opens them.</summary>
public sealed class UISetting : UIBase
{
    public enum ItemType { Notifications, SearchLeader, GeneralSetting, Language, CustomerService, Community, Account, Redeem, SwitchRole }

    [PopupField("Content/Time")] Text timeTex;
    [PopupField("Content/Version")] Text versionTex;
    [PopupField("Content/Main/ID")] Text playerID;

    public override string assetPath => "Player/Ui7016SettingMain_q5";

    public override EPopPanelType PopPanelType => EPopPanelType.Mask;

    public override void Refresh()
    {
        var time = DateTime.UnixEpoch.AddMilliseconds(GameTime.Time);
        timeTex.Value = string.Format("Local :{0:yyyy-MM-dd HH:mm:ss} UTC :{1:yyyy-MM-dd HH:mm:ss}", time.ToLocalTime(), time);
        versionTex.Value = $"Version:{AppInfo.Version}";
    }

    protected override void OnLoad()
    {
        sceneObject.Child("Content/TermsOfService").OnClick(() => UILoginProtocol.ShowMenu(isView: true));
        sceneObject.Child("Content/title_bar/BtnClose").OnClick(Leave);
        foreach (var type in Enum.GetValues<ItemType>())
            sceneObject.Child($"Content/Main/Grid/Set{(int)type + 1}/Icon").OnClick(() => Open(type));
    }

    protected override void OnShown()
    {
        playerID.Value = LocalizationMgr.Format("Player_infos_desc_06", LoginMgr.I.loginData.serverid);
        Refresh();
        Every(1, Refresh);
    }

    static void Open(ItemType type)
    {
        switch (type)
        {
            case ItemType.GeneralSetting: WndMgr.Show<UIGeneral>(); break;
            case ItemType.Language: PopupManager.I.ShowPanel<UILanguageChoose>(); break;
            case ItemType.CustomerService: AIhelpService.Instance.ShowFAQs(); break;
            case ItemType.Account: FloatTips.FloatMsg("Coming soon!"); break;
            case ItemType.SwitchRole: PopupManager.I.ShowPanel<UIRoleSwitch>(); break;
        }
    }

    void Leave()
    {
        WndMgr.Hide<UISetting>();
        LSetting.I.SaveNowSetting();
        BILog.UserClick("SettingPanel.ClickCloseButton", "SettingPanel", "MainUI", isModuleBI: false);
    }
}
