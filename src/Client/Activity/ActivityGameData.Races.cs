namespace Game.Data;

// Rankings of the commander event's races.
public sealed partial class ActivityGameData
{
    /// <summary>Number of places to request from a ranking.</summary>
    public const int MaxRankEntries = 100;

    const int LastStage = 6;

    readonly Dictionary<(long Actv, long Stage), ActvRankListAck> rankLists = [];

    public void ReqActvRankList(long actvID, long stage, long ownerID, int startPos, int endPos) =>
        MessageMgr.Send(new ActvRankListReq { actvID = actvID, stage = stage, ownerID = ownerID, startPos = startPos, endPos = endPos });

    /// <summary>Requests the overall ranking (stage 0) and the ranking of each day's race.</summary>
    public void ReqActvAllStageRankList(long actvID, long ownerID)
    {
        for (int stage = 0; stage <= LastStage; stage++)
            ReqActvRankList(actvID, stage, ownerID, 0, MaxRankEntries);
    }

    public ActvRankListAck? GetActvRankByStageId(long actvId, int stageId) => rankLists.GetValueOrDefault((actvId, stageId));

    void OnRankList(ActvRankListAck answer)
    {
        if (answer.stage >= 0) rankLists[(answer.actvID, answer.stage)] = answer;
        EventMgr.FireEvent(TEventType.ActvRankListAck);
    }
}
