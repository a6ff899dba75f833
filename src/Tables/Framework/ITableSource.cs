namespace Cfg.H;

/// <summary>Where a <see cref="TableSet"/> gets its files.</summary>
public interface ITableSource
{
    /// <summary>The file at an asset path such as "Assets/Res/Config/ItemCfg.tsv"; null when there is none. The caller closes it.</summary>
    Stream? Open(string path);
}

/// <summary>Reads the tables straight from a content folder.</summary>
public sealed class FolderTableSource(string contentFolder) : ITableSource
{
    public Stream? Open(string path)
    {
        string file = Path.Combine(contentFolder, path);
        return KeptFiles.Exists(file) ? new MemoryStream(KeptFiles.Read(file), writable: false) : null;
    }
}

/// <summary>Every table is empty until code puts rows into it.</summary>
public sealed class EmptyTableSource : ITableSource
{
    public Stream? Open(string path) => Stream.Null;
}
