namespace Logic;

[Later("Activity")]
public sealed class RankNewMgr : SessionIns<RankNewMgr>
{
    public void InitData() { }
    public void ReqRankList(int type, int index, long id) { }
    public RankItem? GetSelfRank(RankType type) => null;
    public void ReqRankData() { }
}
