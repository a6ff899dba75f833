namespace UI;

/// <summary>Tells the player when saved files were lost or damaged, and what has become of them.</summary>
static class SavedFileNotice
{
    public static void Show()
    {
        var troubles = SavedFile.TakeTroubles();
        if (troubles.Length == 0) return;

        var lost = Array.Find(troubles, trouble => !trouble.IsRestored);
        string text = lost == null
            ? LocalizationMgr.Get("SavedFile_restored")
            : LocalizationMgr.Format("SavedFile_lost", Path.GetDirectoryName(lost.Path)!);
        UIMsgBox.Push(EMsgBoxType.one_nc, LocalizationMgr.Get("MENU_warning_cap"), text, new(LocalizationMgr.Get("MENU_ok_cap")));
    }
}
