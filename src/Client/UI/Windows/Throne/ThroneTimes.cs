namespace UI;

/// <summary>Formats times of the throne war.</summary>
static class ThroneTimes
{
    /// <summary>Text with the time until the current battle ends, or until the next one begins.</summary>
    /// <param name="isShort">Whether to omit the hours during the last hour of a battle.</param>
    public static string NextPhaseText(ThroneCityInfo throne, bool isShort = false)
    {
        if (throne.actStatus != ThroneActStatusBattle)
            return LocalizationMgr.Format("KingWar_Stage_Next_Battle_Time", UIHelper.GetFormatTime(throne.NexActOpenTime));

        long left = throne.SurplusActStatusTime;
        string clock = isShort ? UIStringUtils.CommonFormatTime(left) : UIHelper.GetFormatTime(left);
        return LocalizationMgr.Format("KingWar_Activity_Begin_CountDown", clock);
    }
}
