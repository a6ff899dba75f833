namespace Logic;

public static class LanguageButton
{
    /// <summary>Shows an alliance's language, by name and flag.</summary>
    public static void ShowLanguage(this BtnIconWidget button, int langId)
    {
        if (LAllianceMgr.I.LanCfgMap.GetValueOrDefault(langId) is { } row)
            button.SetData(LocalizationMgr.Get(row.Name), row.DisplayKey, "Flag");
    }
}
