namespace UI;

/// <summary>The tabs of the search window.</summary>
public enum SearchTargetType { ST_None, ST_Monster, ST_Resource, ST_Gather }
