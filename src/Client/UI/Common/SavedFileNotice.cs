namespace UI;

/// <summary>Tells the player if a saved file was lost or damaged, or has two versions, and what has been done about it.</summary>
static class SavedFileNotice
{
    public static void Show()
    {
        if (SavedFile.CollectProblems().MinBy(trouble => trouble.Outcome) is not { } worst) return;

        string text = worst.Outcome switch
        {
            FileOutcome.Lost => LocalizationMgr.Format("SavedFile_lost", Path.GetDirectoryName(worst.Path)!),
            FileOutcome.Second => LocalizationMgr.Format("SavedFile_second", worst.Path, CharacterIdIn(worst.Path)),
            _ => LocalizationMgr.Get("SavedFile_restored"),
        };
        UIMsgBox.Push(EMsgBoxType.one_nc, LocalizationMgr.Get("MENU_warning_cap"), text, new(LocalizationMgr.Get("MENU_ok_cap")));
    }

    /// <summary>Returns the character's id, with which the file name of each version begins.</summary>
    static string CharacterIdIn(string path) => string.Concat(Path.GetFileName(path).TakeWhile(char.IsAsciiDigit));
}
