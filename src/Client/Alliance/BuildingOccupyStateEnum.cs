namespace UI;

/// <summary>Who holds an area's building or the throne, and whether it is contested.</summary>
public enum BuildingOccupyStateEnum { Npc, None, Battle, SelfOccupy, OtherOccupy, Peace }
