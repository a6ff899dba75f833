namespace Game.Data;

// The places in the commander's races.
public sealed partial class ActivityGameData
{
    /// <summary>No window shows more of a ranking.</summary>
    public const int MostPlaces = 100;

    const int LastStage = 6;

    readonly Dictionary<(long Actv, long Stage), ActvRankListAck> rankLists = [];

    public void ReqActvRankList(long actvID, long stage, long ownerID, int startPos, int endPos) =>
        MessageMgr.Send(new ActvRankListReq { actvID = actvID, stage = stage, ownerID = ownerID, startPos = startPos, endPos = endPos });

    /// <summary>Asks for the total, which is stage 0, and for each day's race.</summary>
    public void ReqActvAllStageRankList(long actvID, long ownerID)
    {
        for (int stage = 0; stage <= LastStage; stage++)
            ReqActvRankList(actvID, stage, ownerID, 0, MostPlaces);
    }

    public ActvRankListAck? GetActvRankByStageId(long actvId, int stageId) => rankLists.GetValueOrDefault((actvId, stageId));

    void OnRankList(ActvRankListAck answer)
    {
        if (answer.stage >= 0) rankLists[(answer.actvID, answer.stage)] = answer;
        EventMgr.FireEvent(TEventType.ActvRankListAck);
    }
}
