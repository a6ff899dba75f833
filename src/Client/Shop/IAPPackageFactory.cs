namespace Logic;

/// <summary>The categories of packages: their order, and how sold-out packages are handled.</summary>
public static class IAPPackageFactory
{
    public const string Unknown = "unknown_pkg";

    static readonly Dictionary<string, (int Priority, DealLimit Limit)> categories = new()
    {
        ["normal_pkg"] = (50, DealLimit.Delete),
        ["scene_pkg"] = (40, DealLimit.Delete),
        ["daily_special_offer"] = (30, DealLimit.Gray),
        ["basic_CDs"] = (20, DealLimit.Delete),
        [Unknown] = (0, DealLimit.Delete),
    };

    /// <summary>Packages of unknown categories are grouped together at the end.</summary>
    public static string CategoryOf(IAPShopCommon package) => categories.ContainsKey(package.Function) ? package.Function : Unknown;

    public static int GetPriority(string category) => categories[category].Priority;

    public static DealLimit GetDealLimit(IAPShopCommon package) => categories[CategoryOf(package)].Limit;
}

/// <summary>What happens to a package that can't be bought again.</summary>
public enum DealLimit { Gray, Delete }
