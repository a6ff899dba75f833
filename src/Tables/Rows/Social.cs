namespace Cfg.G;

public enum NewsType { Regular = 1, BrakingNews, Ads }

public partial class CKorvnews
{
    public NewsType Type => (NewsType)Category;
}

public partial class CMail
{
    /// <summary>Mailbox (a MailBoxType) for letters with this template; 0 for none.</summary>
    public int Box => Category switch
    {
        17151001 => 4, // news
        17151002 => 5, // reports
        17151003 => 2, // personal
        17151004 => 6, // alliance
        17151005 => 7, // reports in folders
        _ => 0,
    };
}

public partial class CUnionClass
{
    /// <summary>Rank of the leader. The lowest rank is 1.</summary>
    public const int Highest = 5;

    const int IdOffset = 18110000;

    /// <summary>Returns the row id of a rank, which is used in messages.</summary>
    public static int IdOf(int rank) => IdOffset + rank;

    public static int RankOf(int id) => id - IdOffset;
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

    /// <summary>A random fortress. These are the first rows in the file.</summary>
    public static CUnionTerritory RandomFortCfg => CH<CUnionTerritory>.RawList()[Dice.Between(0, FortRows)];
}

public partial class CNationFlag
{
    /// <summary>Whether the flag represents a language that alliances can choose.</summary>
    public bool IsLanguage => Id != 0 && Name != "";
}

/// <summary>A bonus for the king or an officer: a property of <see cref="CBuffProperty"/>, and the text that describes it.</summary>
public readonly record struct PositionBonus(int Id, float Value, string Tips);

public partial class CKingWarPosition
{
    /// <summary>Always contains four entries. Unused ones have empty tips.</summary>
    public IReadOnlyList<PositionBonus> Bonuses =>
    [
        new(BuffID1, BuffValue1, Tips1), new(BuffID2, BuffValue2, Tips2), new(BuffID3, BuffValue3, Tips3), new(BuffID4, BuffValue4, Tips4),
    ];
}
