namespace UI;

/// <summary>What holds for every shield over the player's city, whatever pays for it.</summary>
static class Shields
{
    /// <summary>Puts a shield up, or makes the one that holds longer, unless that has more time left than the new one gives.</summary>
    /// <param name="asksToProlong">The player is asked first while one holds for a second or more.</param>
    public static void PutUp(double milliseconds, Action putUp, bool asksToProlong)
    {
        long left = LEnergyGauge.I.ShieldRemainTime;
        if (left > milliseconds)
            UICityBuffTip.Say("Castle_Protection_Stillhavetimes");
        else if (asksToProlong && left >= 1000)
            UICityBuffTip.Ask("Castle_Protection_Prolongtimes", putUp);
        else
            putUp();
    }

    /// <summary>Names a shield by its hours, or by its days.</summary>
    public static string NameOf(double milliseconds)
    {
        int hours = (int)(milliseconds / TimeSpan.MillisecondsPerHour);
        return hours < 24
            ? LocalizationMgr.Format("Castle_Protection_Add_Time", hours)
            : LocalizationMgr.Format("Castle_Protection_Add_Time2", hours / 24);
    }
}
