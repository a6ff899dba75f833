namespace UI;

/// <summary>Who has an area's building, or fights for it.</summary>
public enum BuildingOccupyStateEnum { Npc, None, Battle, SelfOccupy, OtherOccupy, Peace }
