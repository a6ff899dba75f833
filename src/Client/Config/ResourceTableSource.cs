namespace Cfg.H;

/// <summary>Loads the client's tables through the resource manager, so that downloaded files are included.</summary>
public sealed class ResourceTableSource : ITableSource
{
    public Stream? Open(string path) => ResourceMgr.LoadTextStream(path);
}
