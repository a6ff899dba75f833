namespace Dizi;

/// <summary>
/// Most stages have an answer, which the player can read after a defeat. It explains which soldiers should stand where. This class stores
/// on the device whether the player has followed it.
/// </summary>
public static class StageAnswers
{
    /// <summary>Holds the stage whose answer was read since the last fight; 0 for none.</summary>
    const string ReadKey = "DiziAnsweredStage";

    /// <summary>Holds the stage whose answer needn't be shown after the latest fight.</summary>
    const string TriedKey = "DiziTriedStage";

    /// <summary>Holds the stage whose answer was read once, and not followed.</summary>
    const string IgnoredKey = "DiziIgnoredStage";

    /// <summary>Whether the player had read the answer before the last fight, and followed it or ignored it for the second time.</summary>
    public static bool IsTried(int stage) => GamePlayerPrefs.GetIntByRole(TriedKey) == stage;

    public static void RecordRead(int stage) => GamePlayerPrefs.SetByRole(ReadKey, stage);

    /// <summary>Called when the player starts a fight. An answer that they have ignored is shown once more after the next defeat.</summary>
    /// <param name="isFollowed">Whether the player has moved a unit as the answer suggests.</param>
    public static void RecordFight(bool isFollowed)
    {
        int read = GamePlayerPrefs.GetIntByRole(ReadKey);
        bool isIgnored = !isFollowed && GamePlayerPrefs.GetIntByRole(IgnoredKey) != read;
        GamePlayerPrefs.SetByRole(TriedKey, isIgnored ? 0 : read);
        GamePlayerPrefs.SetByRole(IgnoredKey, isIgnored ? read : 0);
        RecordRead(0);
    }
}
