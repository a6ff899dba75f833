namespace Game.Data;

[Later("Alliance")]
public sealed class AllianceGiftGameData;
