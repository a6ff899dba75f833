namespace LocalServer;

/// <summary>Lets a caller pass on the refusal of a check in one line.</summary>
static class Checks
{
    /// <summary>Whether a check has found a reason to refuse, and which.</summary>
    public static bool Fails(this ErrCode found, out ErrCode err)
    {
        err = found;
        return found != ErrCodeSuccess;
    }
}
