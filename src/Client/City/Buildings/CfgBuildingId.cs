namespace Logic;

/// <summary>Ids of building types.</summary>
public static class CfgBuildingId
{
    public const int BaseHall = 111811;
    public const int InfantryFactory = 111816;
    public const int CalvaryFactory = 111817;
    public const int LongRangeFactory = 111818;
    public const int SiegeFactory = 111819;
    public const int Wall = 111821;
    public const int Tower = 111822;
    public const int Institute = 111823;
    public const int WareHouse = 111824;
    public const int Hospital = 111825;
    public const int InformationCenter = 111827;
    public const int Tavern = 111829;
    public const int UnionBuilding = 111830;
    public const int CommandCenter = 111832;
    public const int Leaderboard = 111880;
    public const int BuilderHut = 111881;
    public const int SecretShop = 111882;
}
