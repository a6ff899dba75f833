namespace LocalServer;

/// <summary>Lets a caller return the error of a failed check in one line.</summary>
static class Checks
{
    /// <summary>Whether a check failed, and with which error.</summary>
    public static bool Fails(this ErrCode found, out ErrCode err)
    {
        err = found;
        return found != ErrCodeSuccess;
    }
}
