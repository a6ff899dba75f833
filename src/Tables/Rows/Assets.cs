namespace Cfg.G;

/// <summary>Something that players hold as a count: its picture, and how many one may have, get and use at once.</summary>
public interface IHeldRow
{
    int DisplayKey { get; }

    int MaxOwn { get; }

    int MaxGet { get; }

    int MaxUse { get; }
}

public partial class CItem : IHeldRow;

public partial class CRss : IHeldRow;

public partial class CVm : IHeldRow;
