namespace Logic;

[Later("Activity")]
public sealed class WorldSituationMgr : Ins<WorldSituationMgr>
{
    public void InitData() { }
}
