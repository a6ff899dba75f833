/*
 * Classifies buildings in two ways; an unset BuildingType matches no member, whereas an unset
 * BuildingBuildCategory is Military.
 */
namespace Logic;

public enum BuildingType { Normal = 1, Decoration }

public enum BuildingBuildCategory { Military, Economy, Decoration, Unknown }
