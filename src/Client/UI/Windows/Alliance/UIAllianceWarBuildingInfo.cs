namespace UI;

[Later("Alliance")]
public sealed class UIAllianceWarBuildingInfo
{
    public enum BuildingOccupyStateEnum { Npc, None, Battle, SelfOccupy, OtherOccupy, Peace }
}
