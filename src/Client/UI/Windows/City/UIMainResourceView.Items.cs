namespace UI;

// The rows of the list: items that provide the selected resource.
public sealed partial class UIMainResourceView
{
    /// <summary>An item that provides a resource. The player may not own any.</summary>
    readonly record struct ResourceItem(int Id, long Owned, int Resource)
    {
        /// <summary>Entry that isn't an item but leads to the city's depots.</summary>
        public static ResourceItem Depot => default;

        /// <summary>Amount of the resource that one item provides.</summary>
        public int Worth => WorthOf(CH<CItem>.I(Id), Resource);

        /// <summary>How many can be used at once. There is a daily limit for the treasures of nest guards.</summary>
        public long UsableCount => new ShopBagData(CH<CItem>.I(Id)!, Owned).GetMaxUseCount();

        static int WorthOf(CItem? row, int resource) => row switch
        {
            { Class: ShopBagData.IncomeHours } => (int)(new ShopBagData(row, 1).GetIncome(1)?.Amount ?? 0),
            { CategoryParam: { } content } => content.Effect.Find(effect => effect.Id == resource)?.Val ?? 0,
            _ => 0,
        };
    }

    /// <summary>An item with a button to use it or, if the player has none, to buy it. Can also be the link to the depots.</summary>
    sealed class ResourceItemRow
    {
        const string Card = "Item/BG/";

        /// <summary>Numbers of items that a bubble offers to use or buy at once.</summary>
        const int LargeBatch = 50, SmallBatch = 10;

        readonly UIMainResourceView view;
        readonly ItemNewWidget cell;
        readonly Text name, owned, price, greyPrice;
        readonly SceneObject useButton, buyButton, greyButton, goButton, useBubble, buyBubble;

        ResourceItem item;

        long Cost => new ItemData(item.Id, 0).GetPriceInfo(1).val;

        /// <summary>How many more of the item the store sells today.</summary>
        int RemainingPurchases =>
            ItemStoreMgr.I.GetItemStoreDataByItemID(item.Id) is { } offer ? ItemStoreMgr.I.GetRemainingPurchases(offer) : int.MaxValue;

        public ResourceItemRow(SceneObject root, UIMainResourceView view)
        {
            this.view = view;
            cell = new ItemNewWidget(root.Child(Card + "Item"));
            owned = root.Get<Text>(Card + "Item/Count");
            name = root.Get<Text>(Card + "Group_txt/name");
            useButton = root.Child(Card + "Buttongreen");
            buyButton = root.Child(Card + "Buttonyellow");
            greyButton = root.Child(Card + "Buttongray");
            goButton = root.Child(Card + "GoBtn");
            price = buyButton.Get<Text>("sp_di/sp_icon/Text");
            greyPrice = greyButton.Get<Text>("num");
            useBubble = useButton.Child("tips");
            buyBubble = buyButton.Child("tips");
            BindButtons();
        }

        public void SetData(ResourceItem shown)
        {
            bool isOther = item.Id != shown.Id;
            item = shown;
            if (isOther && (view.openBubble == useBubble || view.openBubble == buyBubble)) view.HideBubble();

            goButton.Active = item == ResourceItem.Depot;
            if (goButton.Active)
            {
                ShowDepot();
                return;
            }

            ShowItem();
            ShowButtons();
        }

        void BindButtons()
        {
            useButton.OnClick(UseOne, unless: () => view.LockReason);
            useBubble.Child("Button_max").OnClick(() => UseItem(item.Owned), unless: Reason.WhilePending<UseItemAck>);
            greyButton.OnClick(() => FloatTips.FloatKey(RemainingPurchases < 1 ? LimitReachedKey : CannotAffordKey));
            goButton.OnClick(() =>
            {
                if (!view.usedUp.AcceptsAnswers) return;

                MainTabs.CloseWindows();
                TaskUtils.GoTo((int)Deed.DepotsEmptied);
            });

            buyButton.OnClick(ConfirmBuy, unless: () => view.LockReason);
            BindBatch(buyBubble.Child("Button_num"), SmallBatch);
            BindBatch(buyBubble.Child("Button_max"), LargeBatch);
        }

        void BindBatch(SceneObject button, int count)
        {
            button.Get<Text>("txt").Value = $"x{count}";
            button.OnClick(() => BuyItem(item.Id, count), unless: () => Reason.WhilePending<ItemStoreBuyUseAck>() ?? GetBuyRefusal(count));
        }

        /// <summary>Text key of the reason why that many can't be bought at once; null if they can.</summary>
        string? GetBuyRefusal(int count)
        {
            if (RemainingPurchases < count) return LimitReachedKey;
            return PlayerAssetsMgr.I.HasDiamonds(Cost * count) ? null : CannotAffordKey;
        }

        void ShowItem()
        {
            cell.SetData(new TypIDVal { typ = AssetType.Item, ID = item.Id, val = item.Owned });
            cell.SetDesc(UIStringUtils.ExchangeValue(item.Worth));
            cell.SetCount($"{item.Owned}", needX: item.Owned > 0);
            ShortageColor.Show(owned, item.Owned == 0);
            name.Value = new ItemData(item.Id, 0).GetShowName();
        }

        void ShowButtons()
        {
            bool isOwned = item.Owned > 0;
            long cost = isOwned ? 0 : Cost;
            price.Value = $"{cost}";
            greyPrice.Value = $"{cost}";
            ShortageColor.Show(greyPrice, !PlayerAssetsMgr.I.HasDiamonds(cost));

            useButton.Active = isOwned;
            buyButton.Active = !isOwned && GetBuyRefusal(1) == null;
            greyButton.Active = !isOwned && !buyButton.Active;
        }

        void ShowDepot()
        {
            cell.SetData(new TypIDVal { typ = AssetType.Vm, ID = view.Shown.Asset }, needCount: false);
            name.Value = LocalizationMgr.Get("Resources_depot");
            useButton.Active = false;
            buyButton.Active = false;
            greyButton.Active = false;
        }

        /// <summary>
        /// Uses one item. Ignores surplus clicks after an item has run out, since the next one in its place may be worth ten times as much.
        /// </summary>
        void UseOne()
        {
            if (view.usedUp.AcceptsAnswers) UseItem(1);
        }

        void UseItem(long count)
        {
            count = Math.Min(count, item.UsableCount);
            if (count < 1) return;

            if (count == item.Owned) view.usedUp = ClickGuard.Now;
            SetTipsState(item.Owned - count);
            PlayerAssetsMgr.I.UseItem(new UseItem { CfgID = item.Id, count = (int)count });
        }

        /// <summary>Offers to use several more at once if at least two are left.</summary>
        void SetTipsState(long left)
        {
            if (left < 2)
            {
                view.HideBubble();
                return;
            }

            int batch = left > LargeBatch ? LargeBatch : SmallBatch;
            var button = useBubble.Child("Button_num");
            button.Active = left > SmallBatch;
            button.Get<Text>("txt").Value = $"x{batch}";
            button.OnClick(() => UseItem(batch), unless: Reason.WhilePending<UseItemAck>);
            view.ShowBubble(useBubble);
        }

        /// <summary>
        /// Buys one item after asking for confirmation. If the player has turned the question off, also offers to buy several at once.
        /// </summary>
        void ConfirmBuy()
        {
            view.HideBubble();
            if (MaskGameData.I.SecondConfirm.GetValueOrDefault((int)OpenSecondEnum.MainResource))
                view.ShowBubble(buyBubble);

            // The list may change while the question is open, and this row may then show another item.
            int itemId = item.Id;
            UIHelper.CostGoldToDo(() => BuyItem(itemId, 1), Cost, openComfirmBtn: true, openSecondEnum: OpenSecondEnum.MainResource);
        }

        static void BuyItem(int id, int count)
        {
            if (PlayerAssetsCfgHelper.GetItemStoreConfigByItemID(id) is not { } offer) return;

            PlayerAssetsMgr.I.ItemStoreBuyUse(offer.Id, count, new UseItem { CfgID = id, count = count });
        }
    }
}
