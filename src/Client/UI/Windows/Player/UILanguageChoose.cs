namespace UI;

/// <summary>Lists the available languages. Choosing a different one restarts the game, so that every screen is rebuilt.</summary>
[Popup("Player/UISetLanguagePanel")]
public sealed class UILanguageChoose : HistoricPopup
{
    /// <summary>Contains a row for each language, named after its code.</summary>
    [PopupField("Root/Grid")] SceneObject rows;

    public override bool PopBackEnabled => true;

    protected override void OnLoad()
    {
        foreach (var row in rows.Children) row.OnClick(() => Ask(row.Name));
    }

    protected override void OnPreShown()
    {
        foreach (var row in rows.Children)
            row.Child("Check").Active = row.Name == LocalizationMgr.CurrentLanguage;
    }

    static void Ask(string language)
    {
        if (language == LocalizationMgr.CurrentLanguage) return;

        UIMsgBox.Push(
            EMsgBoxType.two, LocalizationMgr.Get("PLAYER_settings_tips"), LocalizationMgr.Get("PLAYER_settings_desc_001"),
            new(LocalizationMgr.Get("Buying_Confirm_Tips_Cap"), () => ChangeLanguage(language)) { AcceptsEnter = true },
            new(LocalizationMgr.Get("PLAYER_settings_btn_cancel")),
            ButtonColorGroup.RedBlue);
    }

    static void ChangeLanguage(string language)
    {
        LocalizationMgr.SetLocalizationLanguage(language);
        BindGameData.I.switchLangeuageing = true;
        Main.ReStart();
    }
}
