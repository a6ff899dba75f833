namespace UI;

/// <summary>Whoever turns against another player loses his own shield, and can't put up a new one for a while.</summary>
public static class ShieldWarning
{
    /// <summary>The key of a question that tells how long the shield would still last, and how long there can't be a new one.</summary>
    public const string WithTimes = "MAP_broken_shield_desc";

    /// <summary>Gives the order at once, or after the player has agreed to lose the shield.</summary>
    /// <param name="question">A text that may name the time the shield would still last, and how long there can't be a new one.</param>
    public static void Before(Action order, string question = WithTimes, ButtonColorGroup colors = ButtonColorGroup.RedBlue)
    {
        if (!LPlayer.I.ShieldOpen)
        {
            order();
            return;
        }

        string left = SCommon.FormatTimeString(LEnergyGauge.I.ShieldRemainTime / 1000);
        string pause = SCommon.FormatTimeString((float)(CH<CConstConfig>.I(ConfigID.ShieldCDConfig)?.Val ?? 0));
        UIMsgBox.Confirm(
            LocalizationMgr.Get("MENU_warning_cap"), LocalizationMgr.Format(question, left, pause), order, EMsgBoxType.two, colors);
    }

    /// <summary>The same for an order that only sometimes turns against another player.</summary>
    public static void If(bool endsShield, Action order)
    {
        if (endsShield)
            Before(order);
        else
            order();
    }
}
