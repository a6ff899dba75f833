namespace UI;

/// <summary>Puts the times of the war for the throne into words.</summary>
static class ThroneTimes
{
    /// <summary>When the battle ends, or how far away the next one is.</summary>
    /// <param name="isShort">Leaves out the hours in the last one of a battle.</param>
    public static string NextTurn(ThroneCityInfo throne, bool isShort = false)
    {
        if (throne.actStatus != ThroneActStatusBattle)
            return LocalizationMgr.Format("KingWar_Stage_Next_Battle_Time", UIHelper.GetFormatTime(throne.NexActOpenTime));

        long left = throne.SurplusActStatusTime;
        string clock = isShort ? UIStringUtils.CommonFormatTime(left) : UIHelper.GetFormatTime(left);
        return LocalizationMgr.Format("KingWar_Activity_Begin_CountDown", clock);
    }
}
