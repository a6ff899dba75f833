namespace Logic;

/// <summary>Packages that are defined by the server, by category and in display order.</summary>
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

        // Without any category, NeedReqIAPShopList would still return true.
        if (!packages.Exists(category => category.Category == IAPPackageFactory.Unknown))
            packages.Add((IAPPackageFactory.Unknown, []));
        EventMgr.FireEvent(TEventType.ShopPackageList);
    }

    void OnIAPPayNtf(IAPPayNtf notice)
    {
        if (Find(notice.info.ProductID) is { } paid)
        {
            paid.Package.BaseData = notice.info;
            if (paid.Package.GetCounterLeft() < 1 && IAPPackageFactory.GetDealLimit(notice.info) == DealLimit.Delete)
                paid.List.Remove(paid.Package);
            EventMgr.FireEvent(TEventType.RefreshPackage, notice.info.ProductKey);
        }

        EventMgr.FireEvent(TEventType.BuyPackageAsset, notice);
    }

    void DeletePackage(string key)
    {
        if (Find(key) is not { } removed) return;

        removed.List.Remove(removed.Package);
        EventMgr.FireEvent(TEventType.RefreshPackage, key);
    }

    (List<IAPPackageBase> List, IAPPackageBase Package)? Find(string key)
    {
        foreach (var (_, list) in packages)
            if (list.Find(package => package.BaseData.ProductKey == key) is { } found) return (list, found);
        return null;
    }
}
