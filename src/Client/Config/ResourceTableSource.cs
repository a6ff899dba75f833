namespace Cfg.H;

/// <summary>Gives the client's tables their files through the resource manager, so that downloaded ones count too.</summary>
public sealed class ResourceTableSource : ITableSource
{
    public Stream? Open(string path) => ResourceMgr.LoadTextStream(path);
}
