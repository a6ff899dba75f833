namespace UI;

public enum SearchTargetType { ST_None, ST_Monster, ST_Resource, ST_Gather }
