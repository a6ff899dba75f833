namespace UI;

// The amount missing for a price, with two quick ways to get it: using just enough items, or paying diamonds.
public sealed partial class UIMainResourceView
{
    const string NeedPath = "Root/Centre/Need/";

    /// <summary>Top of the list if nothing is needed.</summary>
    const float ListTop = 275;

    /// <summary>Top of the list below the panel's upper half, which says that a need has been covered.</summary>
    const float ListTopCovered = 425;

    /// <summary>Top of the list below the full panel, which offers to get what is missing.</summary>
    const float ListTopMissing = 545;

    /// <summary>Widths of the sheet with the selected items and of its frame, by the number of different items.</summary>
    static readonly (float Frame, float Sheet)[] chosenWidths = [(140, 226), (140, 226), (235, 281), (350, 335), (400, 364)];

    [PopupField("Root/Centre/Need")] SceneObject needPanel;
    [PopupField(NeedPath + "Icon")] Image needIcon;
    [PopupField(NeedPath + "Owned")] Text needOwned;
    [PopupField(NeedPath + "Needed")] Text needed;
    [PopupField(NeedPath + "Slider")] Slider needBar;
    [PopupField(NeedPath + "Slider/fill_di/fill_rect")] Image needFill;
    [PopupField(NeedPath + "Mask_di")] SceneObject quickUse;
    [PopupField(NeedPath + "Mask_di/Caption")] Text quickUseText;
    [PopupField(NeedPath + "Mask_di/Toggle")] SceneObject chosenToggle;
    [PopupField(NeedPath + "Mask_di/UseBtn")] SceneObject quickUseButton;
    [PopupField(NeedPath + "Buttonyellow")] SceneObject quickBuyButton;
    [PopupField(NeedPath + "Buttonyellow/Price")] Text quickBuyPrice;
    [PopupField("Root/Centre/Chosen")] SceneObject chosen;
    [PopupField("Root/Centre/Chosen/Frame")] SceneObject chosenFrame;
    [PopupField("Root/Centre/Chosen/Frame/Items")] SceneObject chosenItems;

    /// <summary>Amounts needed of resources that were too low. Entries stay once covered, so that the player sees it.</summary>
    readonly Dictionary<int, long> shortages = [];

    /// <summary>Items selected to cover the shortage, and how many of each to use.</summary>
    List<(ResourceItem Item, int Count)> selection = [];

    /// <summary>
    /// Selects items to cover the need, starting with the first. The first ones are left out again if later ones make them unnecessary. If
    /// all items together aren't enough, selects them all.
    /// </summary>
    /// <param name="items">Worth and number of each item.</param>
    /// <returns>How many of each to use.</returns>
    public static int[] CalcFastUseItem(long need, IReadOnlyList<(int Worth, long Owned)> items)
    {
        var counts = new int[items.Count];
        long sum = 0;
        for (int i = 0; i < items.Count && sum < need; i++)
        {
            var (worth, owned) = items[i];
            if (worth <= 0) continue;

            long required = (need - sum + worth - 1) / worth;
            counts[i] = (int)Math.Min(required, owned);
            sum += (long)counts[i] * worth;
        }

        TrimSurplus(sum - need, items, counts);
        return counts;
    }

    /// <summary>
    /// Removes items from the start of the selection that are no longer needed, since later ones provide more than was missing.
    /// </summary>
    static void TrimSurplus(long surplus, IReadOnlyList<(int Worth, long Owned)> items, int[] counts)
    {
        for (int i = 0; i < items.Count && surplus > 0; i++)
        {
            if (counts[i] == 0) continue;

            int worth = items[i].Worth;
            int spare = (int)Math.Min(counts[i], surplus / worth);
            counts[i] -= spare;
            surplus -= (long)spare * worth;
            if (counts[i] > 0) break;
        }
    }

    long MissingOf(int asset) => shortages.GetValueOrDefault(asset) - PlayerAssetsMgr.I.GetVMCount(asset);

    void BindNeed()
    {
        chosenToggle.OnClick(() =>
        {
            GameAudio.PlayAudio(AudioID.UIGeneric);
            chosen.Active = !chosen.Active;
        });
        chosen.OnClick(() => chosen.Active = false);
        quickUseButton.OnClick(UseFastUseItems, unless: () => LockReason);
        quickBuyButton.OnClick(BuyMissing, unless: () => ReasonNotToBuy());
    }

    string? ReasonNotToBuy()
    {
        if (LockReason is { } reason) return reason;
        if (MessageMgr.IsAnswerPending(typeof(ItemBuyResourceAck))) return "";
        if (MissingOf(Shown.Asset) > Shown.AmountLeftForSale) return LimitReachedKey;

        return PlayerAssetsMgr.I.HasDiamonds(PriceOfMissing()) ? null : CannotAffordKey;
    }

    /// <summary>Adds the resources that are too low now.</summary>
    void UpdateShortages()
    {
        foreach (var need in Request?.needList ?? [])
        {
            if (PlayerAssetsMgr.I.GetVMCount(need.Id) < need.Val)
                shortages[need.Id] = need.Val;
        }
    }

    /// <summary>Number of the first page with a shortage, from 1; null if there is none.</summary>
    int? FirstShortagePage()
    {
        int index = Array.FindIndex(pages, page => shortages.ContainsKey(page.Asset));
        return index < 0 ? null : index + 1;
    }

    void ShowNeed()
    {
        bool isNeeded = shortages.TryGetValue(Shown.Asset, out long amount);
        bool isMissing = MissingOf(Shown.Asset) > 0;
        needPanel.Active = isNeeded;
        quickUse.Active = isMissing;
        quickBuyButton.Active = isMissing;
        chosen.Active &= isMissing;
        PositionList(isNeeded, isMissing);
        if (!isNeeded) return;

        needIcon.Picture = UIHelper.GetResourceIcon(pageIndex);
        needOwned.Value = $"{Shown.Owned}";
        needed.Value = $"/{amount}";
        needBar.Value = (float)Shown.Owned / amount;
        Theme.Recolor(needFill, isMissing ? "gold" : "moss");
        if (isMissing) ShowQuickActions();
    }

    void PositionList(bool isNeeded, bool isMissing)
    {
        float topBelowPanel = isMissing ? ListTopMissing : ListTopCovered;
        float top = isNeeded ? topBelowPanel : ListTop;
        var rect = listRoot.RectTransform;
        rect.OffsetMax = rect.OffsetMax with { Y = -top };
    }

    void ShowQuickActions()
    {
        long missing = MissingOf(Shown.Asset);
        quickBuyPrice.Value = $"{PriceOfMissing()}";
        ShortageColor.Show(quickBuyPrice, !PlayerAssetsMgr.I.HasDiamonds(PriceOfMissing()));

        var items = Shown.Items();
        int[] counts = CalcFastUseItem(missing, items.ConvertAll(item => (item.Worth, item.UsableCount)));
        selection = [.. items.Zip(counts, (item, count) => (Item: item, Count: count)).Where(choice => choice.Count > 0)];
        bool hasItems = selection.Count > 0;
        chosenToggle.Active = hasItems;
        quickUseButton.Active = hasItems;
        chosen.Active &= hasItems;
        quickUseText.Value = hasItems
            ? LocalizationMgr.Format("Quick_Use_Resources", selection.Sum(choice => (long)choice.Item.Worth * choice.Count))
            : LocalizationMgr.Get("Resources_Protect_Text_1");

        ShowSelection();
    }

    void ShowSelection()
    {
        var (frame, sheet) = chosenWidths[Math.Min(selection.Count, chosenWidths.Length - 1)];
        chosenFrame.RectTransform.Size = chosenFrame.RectTransform.Size with { X = frame };
        chosen.RectTransform.Size = chosen.RectTransform.Size with { X = sheet };
        UIHelper.FillList(chosenItems, selection, (node, choice) =>
        {
            var (item, count) = choice;
            var cell = new ItemNewWidget(node.Child("Item"));
            cell.SetData(new TypIDVal { typ = AssetType.Item, ID = item.Id, val = count });
            cell.SetCount($"{count}");
            cell.SetDesc(UIStringUtils.ExchangeValue(item.Worth));
        });
    }

    int PriceOfMissing() => TableSet.Current.QuickBuyPrice(Shown.Asset, MissingOf(Shown.Asset)) ?? 0;

    void UseFastUseItems()
    {
        PlayerAssetsMgr.I.UseItem([.. selection.Select(choice => new UseItem { CfgID = choice.Item.Id, count = choice.Count })]);
        selection = [];
        chosen.Active = false;
    }

    void BuyMissing()
    {
        int price = PriceOfMissing();
        var request = new ItemBuyResourceReq { cfgID = pageIndex, count = (int)Math.Min(int.MaxValue, MissingOf(Shown.Asset)) };
        UIHelper.CostGoldToDo(
            () => MessageMgr.SendOnce(request), price, openComfirmBtn: true, openSecondEnum: OpenSecondEnum.MainResource);
    }
}
