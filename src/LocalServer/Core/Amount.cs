using Cfg;

namespace LocalServer;

/// <summary>
/// An amount of one asset. Table cells, item effects and message records convert to it, so a list of any of them can be spread:
/// <c>[.. row.Award]</c>.
/// </summary>
readonly record struct Amount(string Typ, int Id, long Val)
{
    /// <summary>Asset type of the soldier cards in the stages. The id is that of a <see cref="CArmy"/>.</summary>
    public const string SoldierCard = "formasoldier";

    public static Amount Gold(long val) => new(AssetType.Vm, CfgConst.GoldId, val);
    public static Amount Diamonds(long val) => new(AssetType.Vm, CfgConst.DiamondId, val);
    public static Amount HeroExp(long val) => new(AssetType.Vm, CfgConst.HeroExpId, val);
    public static Amount Item(int id, long val = 1) => new(AssetType.Item, id, val);
    public static Amount Hero(int rowId, long val = 1) => new(AssetType.HeroReward, rowId, val);

    public bool IsHero => Typ == AssetType.HeroReward;

    /// <summary>Returns one entry per asset, in order of first appearance, and leaves out those that add up to 0.</summary>
    public static List<Amount> Sum(IEnumerable<Amount> amounts) =>
    [
        .. amounts.GroupBy(amount => (amount.Typ, amount.Id))
            .Select(same => same.First() with { Val = same.Sum(amount => amount.Val) })
            .Where(amount => amount.Val != 0),
    ];

    public bool IsSameAssetAs(Amount other) => Typ == other.Typ && Id == other.Id;

    public static Amount operator *(Amount amount, long times) => amount with { Val = amount.Val * times };

    /// <summary>Returns a share of the amount, rounded down.</summary>
    public Amount Part(double share) => this with { Val = (long)(share * Val) };

    public static implicit operator Amount(Cfg.Cm.CValTypId_isi cell) => new(cell.Typ, cell.Id, cell.Val);
    public static implicit operator Amount(Cfg.ConstConfig.CValTypId_isi cell) => new(cell.Typ, cell.Id, cell.Val);
    public static implicit operator Amount(Cfg.Cm.CValTypIdArg1_isif effect) => new(effect.Typ, effect.Id, effect.Val);
    public static implicit operator Amount(TypIDVal record) => new(record.typ, record.ID, record.val);
    public static implicit operator TypIDVal(Amount amount) => new() { typ = amount.Typ, ID = amount.Id, val = amount.Val };
}

/// <summary>Converts table cells to amounts.</summary>
static class Cells
{
    extension(IEnumerable<Cfg.Cm.CValTypId_isi> cells)
    {
        /// <summary>Returns the amounts of a price or reward, each multiplied by <paramref name="times"/>.</summary>
        public IEnumerable<Amount> Times(long times) => cells.Select(cell => (Amount)cell * times);

        /// <summary>Converts the cells to the record type used in messages.</summary>
        public List<TypIDVal> ToRecords() => [.. cells.Select(cell => (TypIDVal)(Amount)cell)];
    }

    extension(TableSet tables)
    {
        /// <summary>Returns the contents of a row in the reward table.</summary>
        public List<Amount> GoodsOfReward(int row) => [.. tables.Get<CReward>(row).Rewards()];
    }
}
