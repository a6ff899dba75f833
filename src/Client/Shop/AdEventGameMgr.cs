namespace Logic;

[Later("Shop")]
public sealed class AdEventGameMgr : Ins<AdEventGameMgr>
{
    public bool changeSceneRet;
}
