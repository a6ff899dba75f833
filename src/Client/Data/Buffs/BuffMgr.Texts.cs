using System.Globalization;

namespace Logic;

// Names and amounts of buffs as texts for the player.
public sealed partial class BuffMgr
{
    /// <summary>
    /// The category of a row, if the tables of rows and categories are both named after the type, such as "buff" or "power".
    /// </summary>
    public static ICfg? GetTypeCategoryCfg(string fileName, int rowId)
    {
        string table = CultureInfo.InvariantCulture.TextInfo.ToTitleCase(fileName);
        return CTypeName.GetCfg(table, rowId, "category") is int category ? CTypeName.GetCfg($"{table}Category", category) : null;
    }

    public static string? GetBuffNameByID(int buffID) => CategoryName("buff", buffID);

    public static string? GetPowerNameByID(int powerID) => CategoryName("power", powerID);

    /// <summary>"int" or "percent"; null if there is none.</summary>
    public static string? GetValueFormationFromValueTypeAndId(string type, int Id) =>
        (GetTypeCategoryCfg(type, Id)?.Get("val_format") as CTypPrecision_si)?.Typ;

    public static string GetBuffNumText(int Id, long val) => GetValueFormationFromValueTypeAndId("buff", Id) == Percent
        ? FormattableString.Invariant($"{val / 100.0:N1}%")
        : PublicFunc.FormatNumberThousands(val);

    /// <param name="buffID">The id of a row of <see cref="CBuffProperty"/>.</param>
    public static string GetBuffDescByID(int buffID, float val)
    {
        if (CH<CBuffProperty>.I(buffID) is not { } row) return "";

        string amount = PlayerBuffHelper.Written(val, row.ValueType);
        return LocalizationMgr.Format(row.Name, $"<color=#00a816>{amount}</color>");
    }

    static string? CategoryName(string kind, int id) => GetTypeCategoryCfg(kind, id)?.Get("lc_name") switch
    {
        CTypTxt_ss { Txt: "" } => "",
        CTypTxt_ss name => LocalizationMgr.Get(name.Txt),
        _ => null,
    };
}
