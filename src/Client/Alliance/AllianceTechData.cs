namespace Game.Data;

[Later("Alliance")]
public sealed class AllianceTechData
{
    public int groupId, curLevel;
    public CUnionTech? techCfg;
}
