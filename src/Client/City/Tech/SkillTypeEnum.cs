namespace Logic;

/// <summary>The kind of soldier that has a skill.</summary>
public enum SkillTypeEnum { ARCHER = 1, FIRE_MAGE, ICE_MAGE, TOX, NONE = 999 }

public enum SkillQualityEnum { GREEN = 1, BLUE, PURPLE, ORANGE }
