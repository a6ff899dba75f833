namespace Cfg.H;

/// <summary>A row of a config table.</summary>
public interface ICfg
{
    int Id { get; }

    /// <summary>The values by column key, in column order.</summary>
    IReadOnlyDictionary<string, object?> Kvs { get; }

    /// <summary>Returns null if there is no such column. The key is case-sensitive.</summary>
    object? Get(string key);

    /// <summary>Reads the id and keeps the line for later.</summary>
    void PreInitialize(int idx, string line);

    /// <summary>Parses the line, if that hasn't been done yet.</summary>
    void AfterInitialize();

    /// <summary>Parses all columns immediately, but doesn't set <see cref="Id"/>.</summary>
    void Initialize(int idx, string line);
}

/// <summary>A row whose name is in the text tables. Implemented if the column LcName has a record for texts as its format.</summary>
public interface INamedRow
{
    string NameKey { get; }
}

/// <summary>A row whose description is in the text tables. Implemented if the column LcDesc has a record for texts as its format.</summary>
public interface IDescribedRow
{
    string DescriptionKey { get; }
}

/// <summary>A record for a JSON object in a cell.</summary>
public interface ICC
{
    /// <summary>Reads the object. Missing keys result in 0, false, an empty string, an empty list, or null for nested records.</summary>
    void Initialize(IReadOnlyDictionary<string, object?>? o);
}
