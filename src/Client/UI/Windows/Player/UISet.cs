using static Logic.LSetting.NotifiSettingType;

namespace UI;

public sealed class UISetData : PopupData
{
    public Action? cloasCallBack;
}

/// <summary>The player's settings.</summary>
[Beside(typeof(UIPlayerMain))]
[Popup("Player/UISet")]
public sealed class UISet : HistoricPopup
{
    const string Switches = "Root/BG/Buttom1/";
    const string Links = "Root/BG/Buttom2/";

    static readonly (MainChatMsgState State, string Node, string Caption)[] chatStates =
    [
        (MainChatMsgState.Open, "SwitchOn", "Chat_Message_Switch_On"),
        (MainChatMsgState.Close, "SwitchOff", "Chat_Message_Switch_Off"),
        (MainChatMsgState.Forever, "SwitchForever", "Chat_Message_Switch_Always"),
    ];

    [PopupField("Root/BG/ServerID")] Text serverId;
    [PopupField("Root/BG/PlayerID")] Text playerId;
    [PopupField(Switches + "Music")] VolumeRow music;
    [PopupField(Switches + "Sfx")] VolumeRow sounds;
    [PopupField(Switches + "FullScreen/Switch")] Toggle fullScreen;
    [PopupField(Switches + "Shake/Switch")] Toggle notifications;
    [PopupField(Switches + "Overview/Switch")] Toggle overview;
    [PopupField(Switches + "Chat/Switch")] SceneObject chatSwitch;
    [PopupField(Switches + "Language/Button/UniformText/txt1")] Text language;

    public override bool PopBackEnabled => true;

    /// <summary>The stored value is 1 while the overview is switched off.</summary>
    static bool IsOverviewOn => LSetting.I.GetSettingValue(Overview) == 0;

    static string? SupportLockReason => AIhelpService.Instance.IsOpen ? null : "Common_not_open_yet";

    protected override void OnLoad()
    {
        music.Setting = MusicVolume;
        sounds.Setting = SFXVolume;
        fullScreen.Changed += on => App.IsFullScreen = on;
        notifications.Changed += on => SaveSetting(Shake, on ? 0 : 1);
        overview.Changed += SwitchOverview;

        Bind(Switches + "Chat/Switch", CycleChat);
        Bind(Switches + "Shake/Button", () => PopupManager.I.ShowPanel<UIMessagePushSwitch>());
        Bind(Switches + "Language/Button", () => PopupManager.I.ShowPanel<UILanguageChoose>());
        Bind(Switches + "Service/Button", AIhelpService.Instance.ShowFAQs, unless: () => SupportLockReason);
        Bind(Links + "FaceBook/Button", () => { }, unless: () => "ChapterQuest_Text6");
        Bind(Links + "Discord/Button", () => { }, unless: () => "ChapterQuest_Text6");
        Bind(Links + "Account/Button", () => PopupManager.I.ShowPanel<UIBinded>());
        Bind(Links + "Role/Button", () => PopupManager.I.ShowPanel<UIRoleSwitch>());

        void Bind(string path, Action click, Func<Reason?>? unless = null) => sceneObject.Child(path).OnClick(click, unless);
    }

    protected override void OnPreShown()
    {
        var login = LoginMgr.I.loginData;
        serverId.Value = LocalizationMgr.Format("Player_infos_desc_06", login.serverid);
        playerId.Value = $"{LocalizationMgr.Get("Player_infos_desc_03")} {login.playerid}";
        language.Value = LocalizationMgr.Get("UNION_language_" + LocalizationMgr.CurrentLanguage);
        sceneObject.Child(Switches + "Overview").Active = MenuOepnUtils.CheckFuncOpenState("Unlock_Overview");
        sceneObject.Child(Links + "Account").Active = LSwitchMgr.I.IsFunctionOpen(SwitchConfig.SHOW_UI_ACCOUNT);
        sceneObject.Child(Links + "Role").Active = LSwitchMgr.I.IsFunctionOpen(SwitchConfig.CHARACTER_MANAGE);

        music.Show();
        sounds.Show();
        ShowFullScreen();
        notifications.On = LSetting.I.GetSettingValue(Shake) == 0;
        overview.On = IsOverviewOn;
        ShowChatState();
        ShowSupportBadge();
    }

    /// <summary>Keeps checking for full screen, since it can also be changed by a key, and the desktop takes a moment to switch.</summary>
    protected override void OnShown() => Every(.5f, ShowFullScreen);

    void ShowFullScreen() => fullScreen.On = App.IsFullScreen;

    protected override void OnHidden()
    {
        LSetting.I.SaveNowSetting();
        KeyStore.Save();
        (Data as UISetData)?.cloasCallBack?.Invoke();
    }

    static void SaveSetting(LSetting.NotifiSettingType setting, float value)
    {
        LSetting.I.SetSetting(setting, value);
        LSetting.I.SaveNowSetting();
    }

    static void SwitchOverview(bool on)
    {
        if (on == IsOverviewOn) return;

        SaveSetting(Overview, on ? 0 : 1);
        FloatTips.FloatKey(on ? "Overview_Text_2" : "Overview_Text_3");
    }

    void CycleChat()
    {
        var next = UIMainChatMsg.SelectedState switch
        {
            MainChatMsgState.Open => MainChatMsgState.Close,
            MainChatMsgState.Close => MainChatMsgState.Forever,
            _ => MainChatMsgState.Open,
        };
        SaveSetting(ChatMsg, (int)next);
        ShowChatState();
        UIMainPopup.I?.ChatMsgState(next);
    }

    void ShowChatState()
    {
        foreach (var (state, node, caption) in chatStates)
        {
            bool isChosen = state == UIMainChatMsg.SelectedState;
            chatSwitch.Child(node).Active = isChosen;
            if (isChosen) chatSwitch.Get<Text>("OnText").Value = LocalizationMgr.Get(caption);
        }
    }

    [PopupEvent(TEventType.AIHelpTip)]
    void ShowSupportBadge() =>
        new RedWidget(sceneObject.Child(Switches + "Service/Button/Red")).SetData(AIhelpService.Instance.UnReadMessageCount);
}
