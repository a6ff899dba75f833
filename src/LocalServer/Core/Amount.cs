using Cfg;

namespace LocalServer;

/// <summary>
/// So much of one asset. Table cells, items' effects and message records convert to it, so any list of them spreads: <c>[.. row.Award]</c>.
/// </summary>
readonly record struct Amount(string Typ, int Id, long Val)
{
    /// <summary>The kind of the formation game's soldier cards; the id is the army's.</summary>
    public const string SoldierCard = "formasoldier";

    public static Amount Gold(long val) => new(AssetType.Vm, CfgConst.GoldId, val);
    public static Amount Diamonds(long val) => new(AssetType.Vm, CfgConst.DiamondId, val);
    public static Amount HeroExp(long val) => new(AssetType.Vm, CfgConst.HeroExpId, val);
    public static Amount Item(int id, long val = 1) => new(AssetType.Item, id, val);
    public static Amount Hero(int rowId, long val = 1) => new(AssetType.HeroReward, rowId, val);

    public bool IsHero => Typ == AssetType.HeroReward;

    /// <summary>One entry for each asset, in the order of first mention, without those that come to 0.</summary>
    public static List<Amount> Sum(IEnumerable<Amount> amounts) =>
    [
        .. amounts.GroupBy(amount => (amount.Typ, amount.Id))
            .Select(same => same.First() with { Val = same.Sum(amount => amount.Val) })
            .Where(amount => amount.Val != 0),
    ];

    public bool IsSameAssetAs(Amount other) => Typ == other.Typ && Id == other.Id;

    public static Amount operator *(Amount amount, long times) => amount with { Val = amount.Val * times };

    /// <summary>A share of it, rounded down.</summary>
    public Amount Part(double share) => this with { Val = (long)(share * Val) };

    public static implicit operator Amount(Cfg.Cm.CValTypId_isi cell) => new(cell.Typ, cell.Id, cell.Val);
    public static implicit operator Amount(Cfg.ConstConfig.CValTypId_isi cell) => new(cell.Typ, cell.Id, cell.Val);
    public static implicit operator Amount(Cfg.Cm.CValTypIdArg1_isif effect) => new(effect.Typ, effect.Id, effect.Val);
    public static implicit operator Amount(TypIDVal record) => new(record.typ, record.ID, record.val);
    public static implicit operator TypIDVal(Amount amount) => new() { typ = amount.Typ, ID = amount.Id, val = amount.Val };
}

/// <summary>Reads amounts from cells of the tables.</summary>
static class Cells
{
    extension(IEnumerable<Cfg.Cm.CValTypId_isi> cells)
    {
        /// <summary>A price or reward of the tables, so many times.</summary>
        public IEnumerable<Amount> Times(long times) => cells.Select(cell => (Amount)cell * times);

        /// <summary>The amounts in the form that messages use.</summary>
        public List<TypIDVal> ToRecords() => [.. cells.Select(cell => (TypIDVal)(Amount)cell)];
    }

    extension(TableSet tables)
    {
        /// <summary>What a row of rewards holds.</summary>
        public List<Amount> GoodsOfReward(int row) => [.. tables.Get<CReward>(row).Rewards()];
    }
}
