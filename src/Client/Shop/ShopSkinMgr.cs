namespace Logic;

/// <summary>Skins of the city and the field: which ones the player has, and which are in use.</summary>
public sealed class ShopSkinMgr : SessionIns<ShopSkinMgr>
{
    /// <summary>Type of skin that can only be borrowed if the city is on the map. The table has none.</summary>
    const int MapCityType = 5;

    readonly Dictionary<ShopSkinEnum, List<ShopSkinData>> lists = [];
    readonly Dictionary<ShopSkinEnum, int> selectedSkinIds = [];

    Action? callBack;

    /// <summary>Requests the player's skins, and calls back when the server has answered, just before the skins are updated.</summary>
    public void InitData(Action? callback)
    {
        callBack = callback;
        MessageMgr.RegisterMsg<GetAllSkinAck>(this, OnAllSkins, silentRefusal: true);
        MessageMgr.RegisterMsg<SkinNtf>(this, OnNotice);
        EventMgr.RegisterEvent(TEventType.EraLevelUpAck, OnEraLvUp, this);
        MessageMgr.Send(new GetAllSkinReq());
    }

    public IReadOnlyList<ShopSkinData> GetSkinDatas(ShopSkinEnum kind)
    {
        if (lists.Count == 0)
        {
            var all = CH<CR8Sence>.RawList().Where(row => row.Show == 1).Select(row => new ShopSkinData(row.Id));
            foreach (var skins in all.GroupBy(skin => skin.GetSkinType())) lists[skins.Key] = [.. skins];
        }

        return lists.GetValueOrDefault(kind) ?? [];
    }

    /// <summary>The skin in use: the field's for <see cref="ShopSkinEnum.internalSkin"/>, the city's for any other type.</summary>
    public ShopSkinData? GetSelectSkinData(ShopSkinEnum kind) =>
        Find(selectedSkinIds.GetValueOrDefault(SideOf(kind)));

    // The city and the field each use one skin.
    static ShopSkinEnum SideOf(ShopSkinEnum kind) => kind == ShopSkinEnum.internalSkin ? kind : ShopSkinEnum.externalEraSkin;

    /// <summary>The skin of an era, which is the latest one unlocked by then.</summary>
    public ShopSkinData? GetEraSkinData(int era) =>
        GetSkinDatas(ShopSkinEnum.externalEraSkin).Where(skin => skin.cfg!.GetParam <= era).MaxBy(skin => skin.cfg!.GetParam);

    public ShopSkinData? GetNextEraSkinData(int era) =>
        GetSkinDatas(ShopSkinEnum.externalEraSkin).Where(skin => skin.cfg!.GetParam > era).MinBy(skin => skin.cfg!.GetParam);

    /// <summary>The variant of a skin at that level of the city, if it has any.</summary>
    public CR8NormalSkin? GetSubSkinData(int skinId, int cityLevel) => TableSet.Current.CityVariant(skinId, cityLevel);

    /// <summary>A bonus as text; empty if its property isn't in the table.</summary>
    public static string GetBuffPropDesc(int property, float value)
    {
        if (CH<CBuffProperty>.I(property) is { } row) return PlayerBuffHelper.GetPropDes(row, value);

        D.Warning("CBuffProperty不存在该id{0}", property);
        return "";
    }

    public void ChangeSkinReq(ShopSkinData skin) =>
        MessageMgr.Ask(new ChangeSkinReq { cfgID = skin.id }, answer => OnChanged(skin, answer));

    /// <summary>The item in the bag that lends the skin. If there are several, the one that lends it for the shortest time.</summary>
    public CItem? FindLoan(int skinId) =>
        CH<CItem>.RawList()
            .Where(row => row.Class == ShopBagData.SkinOnLoan && SkinOf(row) == skinId)
            .Where(row => PlayerAssetsMgr.I.GetItemCountByID(row.Id) > 0)
            .MinBy(row => row.CategoryParam!.Effect[0].Val);

    /// <summary>Whether the player permanently has the skin that the item lends.</summary>
    public bool IsRedundant(CItem loan) => Find(SkinOf(loan)) is { isHas: true, invalidTime: < 0 };

    /// <summary>Number of days for which an item in the bag lends the skin; 0 if there is no such item.</summary>
    public long LoanDaysOf(int skinId) => (long)(FindLoan(skinId)?.CategoryParam!.Effect[0].Val ?? 0);

    /// <summary>Uses the item, and changes to the skin that it lends.</summary>
    public void Borrow(CItem item)
    {
        if (CH<CR8Sence>.I(SkinOf(item)) is { Type: MapCityType } && LPlayer.I.MainCityID == 0)
        {
            FloatTips.FloatKey("Item_skin_cant_use_tips");
            return;
        }

        PlayerAssetsMgr.I.UseItem(new UseItem { CfgID = item.Id, count = 1 });
        ChangeSkinReq(new ShopSkinData(SkinOf(item)));
    }

    /// <summary>Changes the skin of the field on this device only.</summary>
    public void SetInternerSkin(int skinId)
    {
        selectedSkinIds[ShopSkinEnum.internalSkin] = skinId;
        EventMgr.FireEvent(TEventType.RefreshSkin);
    }

    /// <param name="subIndex">Id of the skin to select; 0 for none in particular.</param>
    public void OpenShopSkinPanel(ShopSkinEnum tab, int subIndex) =>
        PopupManager.I.ShowLayer<UIShopSkin>(new UIShopSkinData { tab = tab, subIndex = subIndex });

    public int GetSkinRedCount() => GetRed(ShopSkinEnum.externalEraSkin) + GetRed(ShopSkinEnum.externalEventSkin);

    public int GetRed(ShopSkinEnum kind) => GetSkinDatas(kind).Count(skin => skin.isNew);

    public void MarkSeen(ShopSkinData skin)
    {
        if (!skin.isNew) return;

        skin.isNew = false;
        EventMgr.FireEvent(TEventType.RefreshSkinRed);
    }

    static int SkinOf(CItem item) => item.CategoryParam?.Effect.FirstOrDefault()?.Id ?? 0;

    ShopSkinData? Find(int id) => Enum.GetValues<ShopSkinEnum>().SelectMany(GetSkinDatas).FirstOrDefault(skin => skin.id == id);

    void OnAllSkins(GetAllSkinAck answer)
    {
        callBack?.Invoke();
        if (answer.err != ErrCodeSuccess) return;

        GamePlayerPrefs.Set(GamePlayerPrefs.SHOP_SCENE_INTERNAL_SKIN_ID, answer.curInnerSkin);
        GamePlayerPrefs.Set(GamePlayerPrefs.SHOP_SCENE_EXTERNAL_SKIN_ID, answer.curOuterSkin);
        Update(answer.curInnerSkin, answer.curOuterSkin, answer.skinInfo, areNew: false);
        CheckForLoans(areNew: false);

        // Items that are already in the bag don't count as new.
        EventMgr.RegisterEvent(TEventType.RefreshAssetAck, () => CheckForLoans(areNew: true), this);
    }

    void OnNotice(SkinNtf notice)
    {
        Update(notice.curInnerSkin, notice.curOuterSkin, notice.skinInfo, areNew: true);
        EventMgr.FireEvent(TEventType.RefreshSkinRed);
        EventMgr.FireEvent(TEventType.RefreshSkin);
    }

    void Update(int inner, int outer, List<SkinInfo> owned, bool areNew)
    {
        selectedSkinIds[ShopSkinEnum.internalSkin] = inner;
        selectedSkinIds[ShopSkinEnum.externalEraSkin] = outer;
        var ends = owned.ToDictionary(skin => skin.skinID, skin => skin.invalidTime);
        foreach (var skin in Enum.GetValues<ShopSkinEnum>().SelectMany(GetSkinDatas))
        {
            skin.isNew |= areNew && !skin.isHas && ends.ContainsKey(skin.id);
            skin.isHas = ends.ContainsKey(skin.id);
            skin.invalidTime = ends.GetValueOrDefault(skin.id, -1);
        }

        ShopBagMgr.I.SyncRedInfo();
    }

    void CheckForLoans(bool areNew)
    {
        bool hasNew = false;
        foreach (var skin in GetSkinDatas(ShopSkinEnum.externalEventSkin))
        {
            bool isLent = FindLoan(skin.id) != null;
            bool isNew = areNew && isLent && !skin.isBorrowable && !skin.isHas;
            skin.isBorrowable = isLent;
            skin.isNew |= isNew;
            hasNew |= isNew;
        }

        if (hasNew) EventMgr.FireEvent(TEventType.RefreshSkinRed);
    }

    void OnChanged(ShopSkinData skin, ChangeSkinAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        selectedSkinIds[SideOf(skin.GetSkinType())] = skin.id;
        if (Find(skin.id) is { } worn) MarkSeen(worn);
        EventMgr.FireEvent(TEventType.RefreshSkin);
    }

    /// <summary>Unlocks the skin of the new era. Players who use an era's skin change to the new one.</summary>
    void OnEraLvUp()
    {
        int era = TaskGameData.I.EraTaskData?.curID ?? 0;
        if (GetEraSkinData(era) is not { } next) return;

        next.isNew = !next.isHas;
        next.isHas = true;
        EventMgr.FireEvent(TEventType.RefreshSkinRed);

        bool wearsEraLook = GetSelectSkinData(ShopSkinEnum.externalEraSkin)?.GetSkinGetType() == eSkinGetType.EraUnlock;
        if (wearsEraLook && !next.IsServerSelectSkin()) ChangeSkinReq(next);
    }
}
