namespace GameState;

/// <summary>
/// Records the progress of the login, for the report on a failed login and the developers' log of checkpoints. Must not contain any
/// secrets.
/// </summary>
static class LoginTrail
{
    /// <summary>Real time in seconds when the character's login began.</summary>
    public static float startTime;

    /// <summary>Seconds from then until the start of play.</summary>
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
