namespace Cfg.H;

/// <summary>Provides the files for a <see cref="TableSet"/>.</summary>
public interface ITableSource
{
    /// <summary>Opens a file such as "Assets/Res/Config/ItemCfg.tsv"; null if it is missing. The caller closes it.</summary>
    Stream? Open(string path);
}

/// <summary>Reads the tables from a content folder.</summary>
public sealed class FolderTableSource(string contentFolder) : ITableSource
{
    public Stream? Open(string path)
    {
        string file = Path.Combine(contentFolder, path);
        return PreloadedFiles.Exists(file) ? new MemoryStream(PreloadedFiles.Read(file), writable: false) : null;
    }
}

/// <summary>All tables are empty until code adds rows to them.</summary>
public sealed class EmptyTableSource : ITableSource
{
    public Stream? Open(string path) => Stream.Null;
}
