namespace UI;

/// <summary>Tells the player when saved files were lost, damaged or written in two places, and what has become of them.</summary>
static class SavedFileNotice
{
    public static void Show()
    {
        var troubles = SavedFile.TakeTroubles();
        if (troubles.Length == 0) return;

        var lost = Array.Find(troubles, trouble => trouble is { IsRestored: false, IsSecond: false });
        var second = Array.Find(troubles, trouble => trouble.IsSecond);
        string text = lost != null ? LocalizationMgr.Format("SavedFile_lost", Path.GetDirectoryName(lost.Path)!)
            : second != null ? LocalizationMgr.Format("SavedFile_second", second.Path)
            : LocalizationMgr.Get("SavedFile_restored");
        UIMsgBox.Push(EMsgBoxType.one_nc, LocalizationMgr.Get("MENU_warning_cap"), text, new(LocalizationMgr.Get("MENU_ok_cap")));
    }
}
