namespace Cfg.H;

/// <summary>A row of a config table.</summary>
public interface ICfg
{
    int Id { get; }

    /// <summary>The values by column key, in column order.</summary>
    IReadOnlyDictionary<string, object?> Kvs { get; }

    /// <summary>Null when there is no such column; letter case matters.</summary>
    object? Get(string key);

    /// <summary>Takes the id from the line and keeps the rest for later.</summary>
    void PreInitialize(int idx, string line);

    /// <summary>Parses the kept line, unless that has happened.</summary>
    void AfterInitialize();

    /// <summary>Reads every column but the id from the line.</summary>
    void Initialize(int idx, string line);
}

/// <summary>A row whose name stands in the text tables. The rows of every table with a column LcName are made so.</summary>
public interface INamedRow
{
    string NameKey { get; }
}

/// <summary>A row whose description stands in the text tables. The rows of every table with a column LcDesc are made so.</summary>
public interface IDescribedRow
{
    string DescriptionKey { get; }
}

/// <summary>A record that a JSON object in a cell is read into.</summary>
public interface ICC
{
    /// <summary>A missing key gives 0, false, the empty text, an empty list, or null for a nested record.</summary>
    void Initialize(IReadOnlyDictionary<string, object?>? o);
}
