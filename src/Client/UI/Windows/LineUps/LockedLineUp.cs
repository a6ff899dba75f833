namespace UI;

/// <summary>Explains how locked line-ups are unlocked. Two are available from the start; the others come with stages.</summary>
static class LockedLineUp
{
    const int InitialLineUps = 2;

    /// <param name="index">Index of the line-up. The texts are numbered from the third line-up on.</param>
    public static string GetUnlockHint(int index) => LocalizationMgr.Get($"Troops_Setting_Way{index - InitialLineUps + 1}");
}
