namespace Logic;

/// <summary>A race each day, with rewards for points.</summary>
public sealed class ActivityCommanderModule : ActivityModule
{
    ActvTmplCommanderNtf? Notice => Data.GetActvCommanderById(ActId);

    /// <summary>Number of today's race, starting at 1; 0 until the notice has arrived.</summary>
    public int stage => Notice?.stage ?? 0;

    public ScoreStage? curStageData => GetStageData(stage);

    /// <summary>How many of today's tasks can be claimed.</summary>
    public override int RedNum
    {
        get
        {
            if (curStageData is not { } today) return 0;

            return today.quests.Count(task =>
                task.State != (int)QuestStateReward && today.Score >= GetCommanderQuestCfg(task.CfgID)?.Count);
        }
    }

    public ScoreStage? GetStageData(int stageID) => Notice?.ss.Find(race => race.stage == stageID);
    public CommanderQuestCfg? GetCommanderQuestCfg(int cfgId) => Notice?.questCfg.Find(row => row.CfgID == cfgId);
    public CommanderStageCfg? GetCommanderStageCfg(int stageID) => Notice?.stageCfg.Find(row => row.StageID == stageID);
    public CommanderScoreCfg? GetCommanderScoreCfg(int cfgId) => Notice?.scoreCfg.Find(row => row.CfgID == cfgId);

    public bool GetCommanderStageIsEnd(int stageID) => (GetCommanderStageCfg(stageID)?.EndTime ?? 0) <= GameTime.Time;

    /// <summary>Requests the ranking of today's race, which isn't part of the notice.</summary>
    public override void RefreshData()
    {
        if (Notice != null && Data.GetActvById(ActId)?.state > (int)ActvStateFcast)
            Data.ReqActvRankList(ActId, stage, LPlayer.I.PlayerID, 0, ActivityGameData.MaxRankEntries);
    }
}
