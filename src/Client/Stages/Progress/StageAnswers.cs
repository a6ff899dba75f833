namespace Dizi;

/// <summary>
/// How the player has taken the answer to a stage, which says after a loss who should stand where. It is known after another start, too.
/// </summary>
public static class StageAnswers
{
    const string ReadKey = "DiziAnsweredStage", TriedKey = "DiziTriedStage", IgnoredKey = "DiziIgnoredStage";

    /// <summary>The player had done what it says when he last fought there, or had read it twice.</summary>
    public static bool IsTried(int stage) => GamePlayerPrefs.GetIntByRole(TriedKey) == stage;

    public static void NoteRead(int stage) => GamePlayerPrefs.SetByRole(ReadKey, stage);

    /// <summary>A fight begins. Who has ignored the answer reads it once more after the next loss: nothing else helps as much.</summary>
    /// <param name="isFollowed">He has moved somebody as it says.</param>
    public static void NoteFight(bool isFollowed)
    {
        int read = GamePlayerPrefs.GetIntByRole(ReadKey);
        bool isIgnored = !isFollowed && GamePlayerPrefs.GetIntByRole(IgnoredKey) != read;
        GamePlayerPrefs.SetByRole(TriedKey, isIgnored ? 0 : read);
        GamePlayerPrefs.SetByRole(IgnoredKey, isIgnored ? read : 0);
        NoteRead(0);
    }
}
