namespace Game.Data;

[Later("Alliance")]
public sealed class ThroneWarGameData : SessionIns<ThroneWarGameData>;
