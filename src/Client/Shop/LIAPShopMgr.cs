namespace Logic;

/// <summary>What becomes of a package when there is no purchase left.</summary>
public enum DealLimit { Gray, Delete }

/// <summary>The packages that the server makes up by itself, by their categories in display order.</summary>
public sealed class LIAPShopMgr : SessionIns<LIAPShopMgr>
{
    readonly List<(string Category, List<IAPPackageBase> Packages)> packages = [];

    public LIAPShopMgr()
    {
        MessageMgr.RegisterMsg<GetIAPShopListAck>(this, answer => ParseShopList(answer.ShopList));
        MessageMgr.RegisterMsg<IAPPopupNtf>(this, notice => EventMgr.FireEvent(TEventType.PacakgePopup, notice));
        MessageMgr.RegisterMsg<IAPPayNtf>(this, OnIAPPayNtf);
        EventMgr.RegisterEvent(TEventType.DeletePackage, (string key) => DeletePackage(key), this);
    }

    public IReadOnlyList<(string Category, List<IAPPackageBase> Packages)> ShopPackages => packages;

    public bool NeedReqIAPShopList() => packages is [];

    public void DoGetIAPShopListReq() => MessageMgr.Send(new GetIAPShopListReq());

    void ParseShopList(List<IAPShopCommon> shopList)
    {
        packages.Clear();
        packages.AddRange(shopList.Select(package => new IAPPackageBase(package))
            .GroupBy(package => IAPPackageFactory.CategoryOf(package.BaseData))
            .OrderByDescending(category => IAPPackageFactory.GetPriority(category.Key))
            .Select(category => (category.Key, category.ToList())));

        // It stands there even when it is empty: then the list isn't asked for again.
        if (!packages.Exists(category => category.Category == IAPPackageFactory.Unknown))
            packages.Add((IAPPackageFactory.Unknown, []));
        EventMgr.FireEvent(TEventType.ShopPackageList);
    }

    void OnIAPPayNtf(IAPPayNtf notice)
    {
        if (Find(notice.info.ProductID) is var (list, package))
        {
            package.BaseData = notice.info;
            if (package.GetCounterLeft() < 1 && IAPPackageFactory.GetDealLimit(notice.info) == DealLimit.Delete)
                list.Remove(package);
            EventMgr.FireEvent(TEventType.RefreshPackage, notice.info.ProductKey);
        }
        EventMgr.FireEvent(TEventType.BuyPackageAsset, notice);
    }

    void DeletePackage(string key)
    {
        if (Find(key) is not var (list, package)) return;

        list.Remove(package);
        EventMgr.FireEvent(TEventType.RefreshPackage, key);
    }

    (List<IAPPackageBase> List, IAPPackageBase Package)? Find(string key)
    {
        foreach (var (_, list) in packages)
            if (list.Find(package => package.BaseData.ProductKey == key) is { } found) return (list, found);
        return null;
    }
}

/// <summary>The categories of packages: their order, and what becomes of those that are sold out.</summary>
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

    /// <summary>What the client doesn't know stands together at the end.</summary>
    public static string CategoryOf(IAPShopCommon package) => categories.ContainsKey(package.Function) ? package.Function : Unknown;

    public static int GetPriority(string category) => categories[category].Priority;

    public static DealLimit GetDealLimit(IAPShopCommon package) => categories[CategoryOf(package)].Limit;
}

/// <summary>A package as a window shows it.</summary>
public sealed class IAPPackageBase(IAPShopCommon package)
{
    const string White = "#ffffff", NoSubscript = "0";

    public IAPShopCommon BaseData { get; set; } = package;

    public int GetCD() => BaseData.Goods?.CDs ?? 0;

    /// <summary>In milliseconds.</summary>
    public long GetLeftTime() => (BaseData.TimeStart + BaseData.TimeDuration) * 1000 - GameTime.Time;

    public bool IsTimerLimit() => BaseData.TimeStart != 0;

    public bool IsCounterLimit() => BaseData.UpperLimit != 0;

    public int GetCounterLeft() => BaseData.UpperLimit - BaseData.Bought;

    public int GetGoodsNum() => BaseData.Goods?.GoodsElem.Count ?? 0;

    /// <summary>1 when it holds anything.</summary>
    public int GetItemsNum() => GetGoodsNum() + GetCD() > 0 ? 1 : 0;

    public string GetTitle() => Colored("title", BaseData.PkgTitle);

    public string GetDesc() => Colored("desc", BaseData.PkgDesc);

    public string GetPrice() => Colored("price", BaseData.Price);

    public string GetCDDesc() =>
        BaseData.ColorParam.TryGetValue("get", out string? word) && BaseData.ColorParam.TryGetValue("num", out string? number)
        ? $"<color={word}>GET </color><color={number}>{GetCD()}</color>"
        : $"GET {GetCD()}";

    public string GetItemColor() => ColorOf("get");

    public string GetTimeColor() => ColorOf("color");

    public string GetCountColor() => ColorOf("limit");

    /// <summary>The corner tag and the number on it.</summary>
    public bool HasTag(out int kind, out int value)
    {
        value = BaseData.Goods?.ExtraCDs ?? 0;
        return int.TryParse(BaseData.Tag, out kind) && kind != 0;
    }

    public bool HasSubscript(out Color color)
    {
        if (!Color.TryParse(BaseData.SubScript, out color)) color = Color.White;
        return BaseData.SubScript != NoSubscript;
    }

    string ColorOf(string part) => BaseData.ColorParam.GetValueOrDefault(part, White);

    string Colored(string part, IAPLocale? words)
    {
        if (words == null) return "";

        string text = words.Content != "" ? words.Content : LocalizationMgr.Get(words.LocaleKey);
        return BaseData.ColorParam.TryGetValue(part, out string? color) ? $"<color={color}>{text}</color>" : text;
    }
}
