namespace UI;

/// <summary>Template references of a gift.</summary>
public sealed class EraGiftItem : Component
{
    public Text TextTitle, TextPrize;
    public SceneObject ItemRoot, BtnFree, BtnBuy, Mask, Check, Lock;
}

/// <summary>
/// The selected era's free gift and packs. For the era after the player's, only the free gift is shown; for later ones, neither.
/// </summary>
public sealed class UIEra_GiftWidget(SceneObject root, UIEra_EraScrollContent topTab) : UIWidgetBase(root)
{
    /// <summary>With more gifts than this, the chest below them is hidden, since there is no room for it.</summary>
    const int MaxGiftsAboveChest = 2;

    [PopupField("GiftList")] SkelnScrollRect list;
    [PopupField("GiftList/ViewPort/Content")] SceneObject giftRoot;
    [PopupField("unlock")] SceneObject lockRoot;
    [PopupField("Chest")] SceneObject chest;

    /// <summary>Number of the era whose gifts are shown; 0 until the page is filled.</summary>
    int shownEra;

    bool IsPreview => topTab.SelectedEra == UIEra.Eras.curID + 1;

    public override void SetRootVisible(bool visible)
    {
        base.SetRootVisible(visible);
        shownEra = 0;
    }

    public override bool SetData()
    {
        if (CH<CChapterReward>.I(topTab.SelectedEra) is not { } era) return false;

        lockRoot.Active = era.Id > UIEra.Eras.curID + 1;
        giftRoot.Active = !lockRoot.Active;
        List<GiftData> gifts = [.. GiftsOf(era).OrderBy(gift => gift.Bought)];
        chest.Active = gifts.Count <= MaxGiftsAboveChest;
        UIHelper.FillList(giftRoot, gifts, (entry, gift) => OnGiftInit(entry.Get<EraGiftItem>(), gift));
        if (era.Id != shownEra) list.Normalized = Vector2.UnitY;
        shownEra = era.Id;
        return true;
    }

    static void Claim(int era, int rewardId)
    {
        ShopBagMgr.I.EnableSyncRedInfo(false);
        MessageMgr.SendOnce(new EraGetGiftReq { eraID = era, giftID = rewardId });
    }

    /// <summary>The era's gifts. In the list of claimed ones, the free gift has the era's id, and each pack its own.</summary>
    IEnumerable<GiftData> GiftsOf(CChapterReward era)
    {
        var claimed = UIEra.Eras.GetEraItem(era.Id)?.claimed ?? [];
        if (CH<CReward>.I(era.RewardId) != null)
            yield return new(era, era.RewardId, null, claimed.Contains(era.Id), era.GiftName[0]);
        if (IsPreview) yield break;

        foreach (var (index, id) in era.GiftId.Index())
        {
            if (CH<CR8Gift>.I(id) is { } pack)
                yield return new(era, id, pack, claimed.Contains(id), era.GiftName[index + 1]);
        }
    }

    void OnGiftInit(EraGiftItem item, GiftData gift)
    {
        var rewards = TaskMgr.ContentOf(gift.Era, gift.Id);
        item.TextTitle.Value = LocalizationMgr.Format(gift.NameKey, TaskGameData.GetEraName(gift.Era.Id));
        UIHelper.FillList(item.ItemRoot, rewards, (cell, reward) => UIItemNewUtils.SetData(cell, reward));

        item.Lock.Active = IsPreview;
        item.Mask.Active = gift.Bought;
        item.Check.Active = gift.Bought;

        bool isOffered = !gift.Bought && !IsPreview;
        item.BtnFree.Active = isOffered && gift.Pack == null;
        item.BtnBuy.Active = isOffered && gift.Pack != null;
        item.BtnFree.OnClick(() => Claim(gift.Era.Id, gift.Id));
        if (gift.Pack is not { } pack) return;

        item.TextPrize.Value = GiftItemData.PriceOf($"{pack.Price}");
        ShortageColor.Show(item.TextPrize, () => GiftItemData.IsUnaffordable(pack.Price));
        item.BtnBuy.OnClick(() => LPay.I.BuyItem($"{pack.Id}", $"{pack.Price}", _ => SetData(), skipCheck: true));
    }

    /// <param name="Pack">Null for the free gift.</param>
    sealed record GiftData(CChapterReward Era, int Id, CR8Gift? Pack, bool Bought, string NameKey);
}
