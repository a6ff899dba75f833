namespace Game.Data;

[Later("Login")]
public sealed class GMGameData;
