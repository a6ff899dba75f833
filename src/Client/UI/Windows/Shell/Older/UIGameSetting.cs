namespace Dizi.UI;

/// <summary>The stages' own settings, with four switches and a button for the languages.</summary>
public sealed class UIGameSetting : SettingWindow
{
    sealed record Switch(string Name, Func<bool> IsOn, Action<bool> Set);

    static readonly string[] unavailableNodes =
        ["Middle/Theme", "Middle/Account", "Middle/RestorePurchases", "Buttom/FollowUs", "Buttom/Discord", "Buttom/Feedback"];

    static readonly Switch[] switches =
    [
        new("Music", () => AudioMgr.Instance.IsPlayMusic, SetMusic),
        new("Sfx", () => AudioMgr.Instance.IsPlaySound, on => AudioMgr.Instance.ShowSoundAll(on)),
        CreateStoredSwitch("Notification", UIStringUtils.Notification_Pre_Key),
        CreateStoredSwitch("Vibrate", UIStringUtils.Vibrate_Pre_Key),
    ];

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;

    protected override void OnLoad()
    {
        Bind("Root/Buttom/Language", () => ShellWindows.Open<UILanguage>());
        foreach (string button in unavailableNodes) Bind($"Root/{button}", UIHelper.UnopenTips);
        foreach (var setting in switches) Bind($"Root/Top/{setting.Name}Click", () => ToggleSetting(setting));
    }

    protected override void OnShown() => Array.ForEach(switches, ShowState);

    static Switch CreateStoredSwitch(string name, string key) =>
        new(name, () => GamePlayerPrefs.GetString(key) == "Open", on => GamePlayerPrefs.Set(key, on ? "Open" : "Close"));

    static void SetMusic(bool on)
    {
        AudioMgr.Instance.ShowMusicAll(on);
        if (on)
            AudioMgr.Instance.PlayBgm(GameAudioID.music_bg_main);
        else
            AudioMgr.Instance.Stop(GameAudioID.music_bg_main);
    }

    void ToggleSetting(Switch setting)
    {
        AudioMgr.Instance.PlaySound(GameAudioID.ui_toggle);
        setting.Set(!setting.IsOn());
        ShowState(setting);
    }

    void ShowState(Switch setting)
    {
        var node = sceneObject.Child($"Root/Top/{setting.Name}");
        bool isOn = setting.IsOn();
        node.Child("On").Active = isOn;
        node.Child("Off").Active = !isOn;
    }
}

/// <summary>The stages' own list of languages. Only English is available.</summary>
public sealed class UILanguage : SettingWindow
{
    protected override void OnLoad() => Bind("Root/BG/View/SceneObject/Image2", UIHelper.UnopenTips);
}
