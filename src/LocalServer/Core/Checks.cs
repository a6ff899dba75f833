namespace LocalServer;

static class Checks
{
    /// <summary>Whether a check has found a reason to refuse, and which.</summary>
    public static bool Fails(this ErrCode found, out ErrCode err)
    {
        err = found;
        return found != ErrCodeSuccess;
    }
}
