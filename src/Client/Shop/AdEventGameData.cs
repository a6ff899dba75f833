namespace Game.Data;

[Later("Shop")]
public sealed class AdEventGameData;
