namespace UI;

/// <summary>Common rules for shields over the player's city, no matter how they are paid for.</summary>
static class Shields
{
    /// <summary>Activates a shield or extends the active one, unless that has more time left than the new one would give.</summary>
    /// <param name="asksToProlong">Whether to ask for confirmation if a shield is active for at least another second.</param>
    public static void Activate(double milliseconds, Action putUp, bool asksToProlong)
    {
        long left = LEnergyGauge.I.ShieldRemainTime;
        if (left > milliseconds)
            UICityBuffTip.ShowMessage("Castle_Protection_Stillhavetimes");
        else if (asksToProlong && left >= 1000)
            UICityBuffTip.Ask("Castle_Protection_Prolongtimes", putUp);
        else
            putUp();
    }

    /// <summary>Name of a shield with its duration in hours or days.</summary>
    public static string NameOf(double milliseconds)
    {
        int hours = (int)(milliseconds / TimeSpan.MillisecondsPerHour);
        return hours < 24
            ? LocalizationMgr.Format("Castle_Protection_Add_Time", hours)
            : LocalizationMgr.Format("Castle_Protection_Add_Time2", hours / 24);
    }
}
