namespace Logic;

[Later("Shop")]
public sealed class AdEventGameMgr : SessionIns<AdEventGameMgr>
{
    public bool changeSceneRet;
    public void OnAdEventEndReq(int cfgId, bool succeed, int type, int param) { }
}
