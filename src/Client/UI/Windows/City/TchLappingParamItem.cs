namespace UI;

[Later("City")]
public sealed class TchLappingParamItem
{
    public int type, soldierType, star;
    public Dictionary<int, int> solders = [];
}
