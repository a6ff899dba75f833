namespace UI;

/// <summary>Who holds an area's building, and whether it is contested.</summary>
public enum BuildingOccupyStateEnum { Npc, None, Battle, SelfOccupy, OtherOccupy, Peace }
