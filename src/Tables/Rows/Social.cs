namespace Cfg.G;

public enum NewsType { Regular = 1, BrakingNews, Ads }

public partial class CKorvnews
{
    public NewsType Type => (NewsType)Category;
}

public enum MetaGameNodeType { Common = 1, Planet, SpaceStation, Satellite }

public partial class CHordeMetaGame
{
    public MetaGameNodeType NodeType => (MetaGameNodeType)Type;
}

public enum UnionTerritoryType { Fort = 1, Flag, DragonNest, Throne }

public partial class CUnionTerritory
{
    const int FortRows = 3;

    public UnionTerritoryType TerritoryType => (UnionTerritoryType)Type;

    /// <summary>The forts stand first in the file.</summary>
    public static CUnionTerritory RandomFortCfg => CH<CUnionTerritory>.RawList()[Dice.Between(0, FortRows)];
}
