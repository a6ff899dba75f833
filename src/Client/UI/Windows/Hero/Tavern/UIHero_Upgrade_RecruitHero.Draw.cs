namespace UI;

/// <summary>Result of a draw.</summary>
public sealed class HeroCardData : PopupData
{
    public HeroLotteryAck data = new();
    public int drawCardId;
    public bool isTenTimes;
}

// Performs a draw, from the click to the result.
public sealed partial class UIHero_Upgrade_RecruitHero
{
    const string Resting = "idle";
    const string PouringOne = "touch_1";
    const string PouringTen = "touch_10_1";

    NTimer.Timer? pouring;

    /// <summary>Whether a draw is in progress. The controls are hidden during it.</summary>
    bool isDrawing;

    /// <summary>Whether the draw in progress is free.</summary>
    bool wasFree;

    /// <summary>Result of the draw; null until the server has answered.</summary>
    HeroLotteryAck? result;

    public void SendDrawCradMessage(int drawCadId, bool isTenTimes, LotteryCostType costType) =>
        Draw(HeroPool.Of(drawCadId), isTenTimes, costType);

    /// <summary>Changes the landlady's animation. Returns the clip, or null if there is none with that name.</summary>
    /// <param name="isLoop">Ignored: each clip defines whether it loops.</param>
    public ClipState? ChangeDrawCardAnim(bool isLoop, string name) => PlayLandlady(name);

    /// <summary>Ends the landlady's pouring animation when the cards appear, if the tavern is still open behind them.</summary>
    internal static void StopLandlady() =>
        PopupManager.I.FindPopup<UIHero_Upgrade_RecruitHero>()?.PlayLandlady(Resting);

    void Draw(HeroPool pool, bool isTen, LotteryCostType cost)
    {
        int count = isTen ? UIHeroRecruitItem.MultiDrawCount : 1;
        if (isDrawing) return;
        if (cost == LotteryCostType.LC_Free && !pool.IsFree) return;
        if (HeroSupply.OfferRoomIfFull(count)) return;
        if (cost == LotteryCostType.LC_Item && OfferTicketsIfShort(pool, count)) return;

        isDrawing = true;
        wasFree = cost == LotteryCostType.LC_Free;
        result = null;
        LoadResult(isTen);
        ShowControls(false);
        Pour(isTen);

        // The bag's red dot isn't updated until the draw is over.
        ShopBagMgr.I.EnableSyncRedInfo(false);
        MessageMgr.Send(new HeroLotteryReq { lotteryId = pool.Id, Times = count, costType = (int)cost });
    }

    ClipState? PlayLandlady(string clip)
    {
        view.LandLady.Play(clip);
        return view.LandLady.Find(clip);
    }

    void Pour(bool isTen)
    {
        var clip = PlayLandlady(isTen ? PouringTen : PouringOne);
        NTimer.CountDownNoPool(ref pouring, clip?.Length ?? 0, OnPoured);
    }

    /// <summary>Preloads the result's window during the pouring animation.</summary>
    static void LoadResult(bool isTen)
    {
        if (isTen)
            PopupManager.I.PreLoadPanelPopup<UIHero_CardTen>();
        else
            PopupManager.I.PreLoadPanelPopup<UIHero_CardOne>();
    }

    void OnDrawn(HeroLotteryAck answer)
    {
        if (answer.err != ErrCodeSuccess)
        {
            EndDraw();
            return;
        }

        result = answer;
        bool isTen = answer.Times == UIHeroRecruitItem.MultiDrawCount;
        GameAudio.PlayAudioInQ5R8(isTen ? AudioID.TavernRecruitTenStart : AudioID.TavernRecruitSingleStart);
        if (pouring == null) ShowResult(answer);
    }

    void OnPoured()
    {
        pouring = null;
        if (result != null) ShowResult(result);
    }

    static void ShowResult(HeroLotteryAck drawn)
    {
        bool isTenTimes = drawn.Times == UIHeroRecruitItem.MultiDrawCount;
        var data = new HeroCardData { data = drawn, drawCardId = drawn.lotteryId, isTenTimes = isTenTimes };
        if (isTenTimes)
            PopupManager.I.ShowPanel<UIHero_CardTen>(data);
        else
            PopupManager.I.ShowPanel<UIHero_CardOne>(data);
    }

    /// <summary>Ends a draw whose answer was lost with the connection. If cards are already shown, they stay.</summary>
    [PopupEvent(TEventType.ReconnectSuccess)]
    void OnReconnected()
    {
        if (isDrawing && result == null) EndDraw();
    }

    /// <summary>Ends the draw, if there is one, and shows the controls again.</summary>
    [PopupEvent(TEventType.OnDrawCardShowOver)]
    void EndDraw()
    {
        StopPouring();
        isDrawing = false;
        ShowControls(true);
        if (wasFree) SuspendTicketButtons();
        PlayLandlady(Resting);
    }

    void SuspendTicketButtons()
    {
        wasFree = false;
        view.NormalItem.SuspendTicketButton();
        view.AdvanceItem.SuspendTicketButton();
    }

    void ShowControls(bool shown)
    {
        view.HideRoot.Active = shown;
        view.TopBar.Active = shown;
    }

    void StopPouring()
    {
        NTimer.SafeDestroy(ref pouring);
        ShopBagMgr.I.EnableSyncRedInfo(true);
    }

    /// <summary>Returns false if the player has enough tickets for that many draws.</summary>
    static bool OfferTicketsIfShort(HeroPool pool, int count)
    {
        long missing = count - pool.Tickets;
        if (missing <= 0) return false;

        // Players who only want a common hero aren't asked to spend diamonds.
        if (!MessageMgr.IsAnswerPending(typeof(ItemStoreBuyAck)))
            BuyTickets(pool, (int)missing, mayOffer: pool != HeroPool.Normal);
        return true;
    }

    static void BuyTickets(HeroPool pool, int count, bool mayOffer = true)
    {
        // Try to make tickets from fragments in the bag before spending diamonds.
        if (ItemMerging.CanCompose(pool.TicketId))
        {
            ItemMerging.ComposeItem(pool.TicketId);
            return;
        }

        var offer = ItemStoreMgr.I.GetItemStoreDataByItemID(pool.TicketId);
        if (offer != null && ItemStoreMgr.I.GetRemainingPurchases(offer) < 1)
            FloatTips.FloatKey("ErrCodeShopBuyLimitErr");
        else if (offer == null || !mayOffer)
            FloatTips.FloatKey("ERRCODE_assetcountitem");
        else
        {
            PopupManager.I.ShowDialog<UIBuyItemPop>(
                new UIBuyItemPopData { Item = CH<CItem>.I(pool.TicketId), NeedNum = count, isShowTopResource = true });
        }
    }
}
