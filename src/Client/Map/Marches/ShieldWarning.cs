namespace UI;

/// <summary>
/// Warns players before they attack or scout others, because this ends their own shield and prevents a new one for a while.
/// </summary>
public static class ShieldWarning
{
    /// <summary>Text key of the question, with the remaining time of the shield and the time until a new one is possible.</summary>
    public const string QuestionWithTimes = "MAP_broken_shield_desc";

    /// <summary>Runs the order immediately if the player has no shield. Otherwise asks for confirmation first.</summary>
    /// <param name="question">Text key. The text can contain the remaining time of the shield, and the time until a new one is
    /// possible.</param>
    public static void Before(Action order, string question = QuestionWithTimes, ButtonColorGroup colors = ButtonColorGroup.RedBlue)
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

    /// <summary>Runs the order. If it ends the shield, calls <see cref="Before"/> to ask for confirmation.</summary>
    public static void If(bool endsShield, Action order)
    {
        if (endsShield)
            Before(order);
        else
            order();
    }
}
