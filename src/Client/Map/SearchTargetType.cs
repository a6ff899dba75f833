namespace UI;

/// <summary>What the player can search the map for: the tabs of the search window.</summary>
public enum SearchTargetType { ST_None, ST_Monster, ST_Resource, ST_Gather }
