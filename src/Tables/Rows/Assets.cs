namespace Cfg.G;

/// <summary>An asset that players can own in a certain number, with its picture and its limits for owning, getting and using it.</summary>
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
