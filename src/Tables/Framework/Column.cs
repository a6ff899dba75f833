/*
 * Pairs a column key with the function that turns a cell's text into a value. The factory methods
 * choose that function, and the helpers at the end reject malformed text that CParse alone would
 * silently turn into a default. TBaseConfigEx catches the FormatException, records the fault and
 * reads an empty string instead, so a reader must accept blank text without throwing.
 */
namespace Cfg.H;

/// <summary>A column, with its key and format. Cells are read as in <see cref="CParse"/>, but must have the right syntax.</summary>
public sealed class Column
{
    readonly Func<string, object?> read;

    Column(string key, Func<string, object?> read)
    {
        Key = key;
        this.read = read;
    }

    public string Key { get; }
    internal bool IsId { get; private init; }

    /// <exception cref="FormatException">The cell isn't empty, nor the number, list or object that the column requires.</exception>
    internal object? Read(string cell) => read(cell);

    /// <summary>
    /// Yields null because the row takes its id from the line's leading digits, which the schema
    /// requests only if its first column has IsId set.
    /// </summary>
    internal static Column Id(string key) => new(key, _ => null) { IsId = true };
    internal static Column Int(string key) => new(key, cell => CParse.ReadInteger(Number(cell)));
    internal static Column Long(string key) => new(key, cell => CParse.ReadLong(Number(cell)));
    internal static Column Float(string key) => new(key, cell => CParse.ReadFloat(Number(cell)));
    internal static Column String(string key) => new(key, cell => cell);
    internal static Column Map(string key) => new(key, Object);
    internal static Column Record<T>(string key) where T : ICC, new() => new(key, cell => CParse.ToRecord<T>(Object(cell)));
    internal static Column AnyList(string key) => new(key, Array);
    /// <summary>
    /// Stricter than FloatList: an element 1.5 throws here, whereas text that isn't a number
    /// becomes 0 there.
    /// </summary>
    internal static Column IntList(string key) => new(key, cell => CParse.Each(Array(cell), CParse.StrictInteger));
    internal static Column FloatList(string key) => new(key, cell => CParse.Each(Array(cell), CParse.ToFloat));
    internal static Column StringList(string key) => new(key, cell => CParse.Each(Array(cell), CParse.ReadString));
    internal static Column RecordList<T>(string key) where T : ICC, new() => new(key, cell => CParse.Each(Array(cell), CParse.ToRecord<T>));

    static string Number(string cell) => IsBlank(cell) || CParse.IsNumber(cell) ? cell : throw new FormatException();

    /// <summary>
    /// The empty array is tested first because ReadArr returns null for it, just as for malformed
    /// text.
    /// </summary>
    static List<object?>? Array(string cell) =>
        IsBlank(cell) || cell == CParse.EMPTY_JSON_ARRAY ? null : CParse.ReadArr(cell) ?? throw new FormatException();

    static Dictionary<string, object?>? Object(string cell) => IsBlank(cell) ? null : CParse.ReadMap(cell) ?? throw new FormatException();

    static bool IsBlank(string cell) => string.IsNullOrWhiteSpace(cell);
}
