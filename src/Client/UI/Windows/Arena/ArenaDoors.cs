using Dizi;
using Dizi.Game.Sprite.Fight;
using Dizi.UI;

namespace UI;

/// <summary>What leads into a fight of the arena, and what may keep the player from it. Its windows share it.</summary>
static class ArenaDoors
{
    static ArenaGameData Arena => ArenaGameData.I;

    static (string Typ, int Id) Ticket => (MetaConfig.Arena_Ticket_Cost[0].Typ, MetaConfig.Arena_Ticket_Cost[0].Id);

    public static int FreeFights => (int)MetaConfig.Arena_Daily_Free_Challenge_Times;

    public static bool IsFree => Arena.ChallengeTimes < FreeFights;

    public static long Tickets => PlayerAssetsMgr.I.GetAssetCountByTypID(Ticket.Typ, Ticket.Id);

    /// <summary>Whether the player has a free fight or a ticket. If not, tickets are offered.</summary>
    public static bool CanPayOrOffer()
    {
        bool canPay = IsFree || Tickets > 0;
        if (!canPay) OfferTickets();
        return canPay;
    }

    public static void OfferTickets()
    {
        if (ItemStoreMgr.I.GetItemStoreDataByItemID(Ticket.Id) is not { } store || CH<CItem>.I(Ticket.Id) is not { } ticket)
            return;

        var offer = new ComplementPopItemStoreData(UIComplementPopItemEnum.Shop, ShopBtnTypeEnum.Money, store, Buy, quickClick: null);
        PopupManager.I.ShowDialog<UIComplementPop>(
            new UIComplementPopData { popShowEnum = UIComplementPopEnum.ArenaTicket, datas = [offer] });

        void Buy()
        {
            int left = Arena.GetArenaTicketsLimitBuyTimes() - store.times;
            PopupManager.I.ShowDialog<UIBuyItemPop>(new UIBuyItemPopData { Item = ticket, NeedNum = left });
        }
    }

    /// <summary>
    /// Whether the board is free, which the arena needs. If another fight still runs there, the player is asked to go to it.
    /// </summary>
    public static bool IsBoardFreeOrAsk()
    {
        if (!SceneBattleManager.I.IsBoardTaken) return true;

        UIHelper.ShowMsgBox(
            EMsgBoxType.two_nc, LocalizationMgr.Get("PLAYER_settings_tips"), LocalizationMgr.Get("Level__Arena_Tips"),
            new(LocalizationMgr.Get("LC_MENU_cancel_cap")), new(LocalizationMgr.Get("Quest_Go_Btn"), GoToBoard), ButtonColorGroup.BlueGlod);
        return false;
    }

    public static void ExplainRules() => UIMsgBox.Push(
        EMsgBoxType.one_nc, LocalizationMgr.Get("LevelRank_Text02"), LocalizationMgr.Get("Arena_Rule"),
        new(LocalizationMgr.Get("LC_MENU_confirm_cap")));

    /// <summary>Clears the screen and shows the field. Whoever closes that brings the city back.</summary>
    public static void EnterField(UIArenaBattleDataType task)
    {
        if (UIMainPopup.I is { } screen)
        {
            screen.Hide();
            screen.SetChatMsgVisible(false);
        }

        UIOverview.I?.SetVisible(false);
        WndMgr.Hide<UIChat>();
        WndMgr.Hide<UIMainCity>();

        // Until the server answered, the player may have opened the ranking, the records or the shop.
        PopupManager.I.ClearAllLayer();
        TerrainMgr.I.EnableIdleFocus(false);
        WndMgr.Show<UIArenaBattle>(new ArenaBattleData { dataType = task });
        Arena.ActiveArenaActor();
    }

    /// <summary>Shows the field for a fight, from behind clouds.</summary>
    public static void EnterFight() => CloudEffectManager.I.PlayerCloudEffect(
        PlayCloudEffectType.HideOpen, openShop: false, actionInternal: () => EnterField(UIArenaBattleDataType.Challenge));

    static void GoToBoard()
    {
        PopupManager.I.ClosePopup<UIArenaMain>();
        SceneBattleManager.I.IsNeedGuideExit = true;
        MainTabs.Switch(TRAIN);
    }
}
