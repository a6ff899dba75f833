namespace GameState;

/// <summary>
/// How far the login has come: for the report that goes to support when it fails, and for the developers' log of checkpoints. Nothing
/// secret belongs here.
/// </summary>
static class LoginTrail
{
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
