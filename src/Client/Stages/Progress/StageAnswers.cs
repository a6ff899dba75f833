namespace Dizi;

/// <summary>
/// Remembers on the device whether the player has followed the answer to a stage, which says after a loss who should stand where.
/// </summary>
public static class StageAnswers
{
    /// <summary>Holds the stage whose answer was read since the last fight; 0 for none.</summary>
    const string ReadKey = "DiziAnsweredStage";

    /// <summary>Holds the stage whose answer needn't be shown again.</summary>
    const string TriedKey = "DiziTriedStage";

    /// <summary>Holds the stage whose answer was read once, and not followed.</summary>
    const string IgnoredKey = "DiziIgnoredStage";

    /// <summary>The player had done what the answer says when he last fought there, or had read it twice.</summary>
    public static bool IsTried(int stage) => GamePlayerPrefs.GetIntByRole(TriedKey) == stage;

    public static void NoteRead(int stage) => GamePlayerPrefs.SetByRole(ReadKey, stage);

    /// <summary>
    /// Called when a fight begins. A player who has ignored the answer reads it once more after the next loss: nothing else helps as much.
    /// </summary>
    /// <param name="isFollowed">The player has moved somebody as the answer says.</param>
    public static void NoteFight(bool isFollowed)
    {
        int read = GamePlayerPrefs.GetIntByRole(ReadKey);
        bool isIgnored = !isFollowed && GamePlayerPrefs.GetIntByRole(IgnoredKey) != read;
        GamePlayerPrefs.SetByRole(TriedKey, isIgnored ? 0 : read);
        GamePlayerPrefs.SetByRole(IgnoredKey, isIgnored ? read : 0);
        NoteRead(0);
    }
}
