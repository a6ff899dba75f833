namespace Game.Data;

[Later("Alliance")]
public sealed class AllianceShopGameData : SessionIns<AllianceShopGameData>;
