namespace UI;

/// <summary>Puts the times of the war for the throne into words.</summary>
static class ThroneTimes
{
    /// <summary>When the battle ends, or how far away the next one is.</summary>
    public static string NextTurn(ThroneCityInfo throne) => throne.actStatus == ThroneActStatusBattle
        ? LocalizationMgr.Format("KingWar_Activity_Begin_CountDown", UIHelper.GetFormatTime(throne.SurplusActStatusTime))
        : LocalizationMgr.Format("KingWar_Stage_Next_Battle_Time", UIHelper.GetFormatTime(throne.NexActOpenTime));
}
