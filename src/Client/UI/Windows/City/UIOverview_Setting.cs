namespace UI;

/// <summary>Lets the player choose the overview's sections. The choice is stored on the device.</summary>
sealed class UIOverview_Setting
{
    const string StoreKey = "OverviewSetting_";
    const int Kinds = 3;

    readonly SceneObject root;
    readonly UIOverview overview;
    readonly Toggle[] toggles;

    public UIOverview_Setting(SceneObject root, UIOverview overview)
    {
        this.root = root;
        this.overview = overview;
        toggles = [.. Enumerable.Range(1, Kinds).Select(kind => root.Get<Toggle>($"sp_mask/Group/title{kind}/subject/toggle"))];
        root.Child("button_save").OnClick(() => Save([.. toggles.Select(toggle => toggle.On)], "Overview_Text_4"));
        root.Child("button_reset").OnClick(ConfirmReset);
    }

    /// <summary>Whether each section is shown. The default is true.</summary>
    public static bool[] Load()
    {
        string[] parts = KeyStore.GetString(StoreKey + LPlayer.I.PlayerID).Split(',');
        return [.. Enumerable.Range(0, Kinds).Select(kind => parts.ElementAtOrDefault(kind) is null or "" or "1")];
    }

    public void SetActive(bool isShown)
    {
        root.Active = isShown;
        if (isShown) UpdateUI();
    }

    public void UpdateUI()
    {
        foreach (var (toggle, isShown) in toggles.Zip(Load())) toggle.On = isShown;
    }

    void Save(bool[] shown, string toastKey)
    {
        KeyStore.Set(StoreKey + LPlayer.I.PlayerID, string.Join(',', shown.Select(isShown => isShown ? "1" : "0")));
        overview.OnBtnClickSettingClose();
        FloatTips.FloatKey(toastKey);
    }

    void ConfirmReset() => UIMsgBox.Confirm(
        "", LocalizationMgr.Get("Overview_Text_6"), () => Save([.. toggles.Select(_ => true)], "Overview_Text_7"), EMsgBoxType.two);
}
