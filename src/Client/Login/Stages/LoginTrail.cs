namespace GameState;

/// <summary>How far the login has come, for the report that goes to support when it fails. Nothing secret belongs here.</summary>
static class LoginTrail
{
    public static void Note(string text) => BILogInfo.UpdateFTEStageParameter(text);

    public static void Error(string text)
    {
        Note(text);
        D.Error(text);
    }
}
