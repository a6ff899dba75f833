namespace Game.Data;

[Later("Activity")]
public sealed class SeasonGameData : SessionIns<SeasonGameData>;
