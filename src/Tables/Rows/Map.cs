/*
 * Gives map rows read-only accessors over their table columns, computed on each call without
 * changing the row, so that callers needn't know which column holds a type or that positions are
 * stored in thousandths.
 */
namespace Cfg.G;

public partial class CNpcGather
{
    public int Type => ClassId;

    public string LCNameTxt() => LcName.Txt;
    public string LCDescTxt() => LcDesc.Txt;
}

public partial class CNpcTroop
{
    public int Type => Class;

    public IReadOnlyList<CTypLvId_sii> HeroCompositionList() => HeroComposition;
    public IReadOnlyList<CTypNumId_sii> DropDisplayList() => DropDisplay;
}

public partial class CR8NpcTroopClass
{
    /// <summary>
    /// The cast isn't checked: a class number that the enum doesn't define passes through without
    /// an exception.
    /// </summary>
    public NpcType Type => (NpcType)Class;

    public IReadOnlyList<CTypLvId_sii> HeroCompositionList() => LeaderComposition;
}

public partial class CRandomMapUnit
{
    /// <summary>Position in world units. The file contains thousandths.</summary>
    public Vector3 Pos => new(PositionTuple.X / 1000f, 0, PositionTuple.Z / 1000f);

    /// <summary>Position in whole world units.</summary>
    public (int X, int Z) IntPos => (PositionTuple.X / 1000, PositionTuple.Z / 1000);

    /// <summary>
    /// May be null, so check it before use.
    /// </summary>
    public CUnionWarBuilding? Building => CH<CUnionWarBuilding>.I(BuildingId);
}
