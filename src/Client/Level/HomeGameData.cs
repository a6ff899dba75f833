namespace Game.Data;

[Later("Level")]
public sealed class HomeGameData;
