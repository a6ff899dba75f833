namespace GameState;

/// <summary>
/// How far the login has come: for the report that goes to support when it fails, and for the developers' log of checkpoints. Nothing
/// secret belongs here.
/// </summary>
static class LoginTrail
{
    /// <summary>When the character's login began, in seconds of real time.</summary>
    public static float startTime;

    /// <summary>How long it took from there until play, in seconds.</summary>
    public static float durationTime;

    public static void Note(string text)
    {
        BILogInfo.UpdateFTEStageParameter(text);
        FPS.CheckGameCaton(text);
    }

    public static void Error(string text)
    {
        Note(text);
        D.Error(text);
    }
}
