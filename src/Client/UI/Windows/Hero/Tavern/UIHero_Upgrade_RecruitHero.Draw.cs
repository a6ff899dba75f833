using Way = UI.UIComplementPopItemEnum;

namespace UI;

/// <summary>What a draw has brought.</summary>
public sealed class HeroCardData : PopupData
{
    public HeroLotteryAck data = new();
    public int drawCardId;
    public bool isTenTimes;
}

// From the press of a button to the result.
public sealed partial class UIHero_Upgrade_RecruitHero
{
    const string Resting = "idle";
    const string PouringOne = "touch_1";
    const string PouringTen = "touch_10_1";

    NTimer.Timer? pouring;

    /// <summary>A draw is under way, and the controls are out of sight.</summary>
    bool isDrawing;

    /// <summary>The server owes the result of the draw.</summary>
    bool awaitsAnswer;

    HeroLotteryAck? result;

    /// <summary>Draws again; for the windows that show a result.</summary>
    public void SendDrawCradMessage(int drawCadId, bool isTenTimes, LotteryCostType costType) =>
        Draw(HeroPool.Of(drawCadId), isTenTimes, costType);

    /// <summary>Lets the landlady do something else; gives the clip that she plays.</summary>
    public ClipState? ChangeDrawCardAnim(bool isLoop, string name)
    {
        view.LandLady.Play(name);
        return view.LandLady.Find(name);
    }

    /// <summary>Ends her pouring when the cards come, if the tavern is still open behind them.</summary>
    internal static void LetLandladyRest() =>
        PopupManager.I.FindPopup<UIHero_Upgrade_RecruitHero>()?.ChangeDrawCardAnim(isLoop: true, Resting);

    void Draw(HeroPool pool, bool isTen, LotteryCostType cost)
    {
        int count = isTen ? UIHeroRecruitItem.ManyDraws : 1;
        if (isDrawing) return;
        if (cost == LotteryCostType.LC_Free && !pool.IsFree) return;
        if (!HasRoom(count)) return;
        if (cost == LotteryCostType.LC_Item && !HasTickets(pool, count)) return;

        isDrawing = true;
        awaitsAnswer = true;
        LoadResult(isTen);
        ShowControls(false);
        Pour(isTen);

        // The bag's red dot would tell what was drawn before the card is turned.
        ShopBagMgr.I.EnableSyncRedInfo(false);
        MessageMgr.Send(new HeroLotteryReq { lotteryId = pool.Id, Times = count, costType = (int)cost });
    }

    void Pour(bool isTen)
    {
        var clip = ChangeDrawCardAnim(isLoop: false, isTen ? PouringTen : PouringOne);
        NTimer.CountDownNoPool(ref pouring, clip?.Length ?? 0, OnPoured);
    }

    /// <summary>Gets the result's window ready while she pours.</summary>
    static void LoadResult(bool isTen)
    {
        if (isTen)
            PopupManager.I.PreLoadPanelPopup<UIHero_CardTen>();
        else
            PopupManager.I.PreLoadPanelPopup<UIHero_CardOne>();
    }

    void OnDrawn(HeroLotteryAck answer)
    {
        awaitsAnswer = false;
        if (answer.err != ErrCodeSuccess)
        {
            EndDraw();
            return;
        }

        result = answer;
        bool isTen = answer.Times == UIHeroRecruitItem.ManyDraws;
        GameAudio.PlayAudioInQ5R8(isTen ? AudioID.TavernRecruitTenStart : AudioID.TavernRecruitSingleStart);
        if (pouring == null) ShowResult();
    }

    void OnPoured()
    {
        pouring = null;
        if (result != null) ShowResult();
    }

    void ShowResult()
    {
        var drawn = result!;
        result = null;
        var data = new HeroCardData { data = drawn, drawCardId = drawn.lotteryId, isTenTimes = drawn.Times == UIHeroRecruitItem.ManyDraws };
        if (data.isTenTimes)
            PopupManager.I.ShowPanel<UIHero_CardTen>(data);
        else
            PopupManager.I.ShowPanel<UIHero_CardOne>(data);
    }

    /// <summary>Ends a draw whose answer was lost with the old connection. Cards that are there already stay.</summary>
    [PopupEvent(TEventType.ReconnectSuccess)]
    void OnConnectionBack()
    {
        if (awaitsAnswer) EndDraw();
    }

    /// <summary>Called when the player has looked at the cards, or when the draw brought none.</summary>
    [PopupEvent(TEventType.OnDrawCardShowOver)]
    void EndDraw()
    {
        StopPouring();
        isDrawing = false;
        awaitsAnswer = false;
        result = null;
        ShowControls(true);
        ChangeDrawCardAnim(isLoop: true, Resting);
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

    /// <summary>Shows how to get more room when there is none for so many heroes.</summary>
    internal static bool HasRoom(int count)
    {
        if (HeroGameData.I.GetHeroBagLeftSlot() >= count) return true;

        PopupManager.I.ShowDialog<UIComplementPop>(new UIComplementPopData
        {
            popShowEnum = UIComplementPopEnum.HeroBagExpand,
            datas = [new(Way.HeroBagExpand, ShopBtnTypeEnum.Desc, GoToRoster)],
        });
        return false;
    }

    static void GoToRoster()
    {
        MainTabs.CloseWindows();
        MainTabs.Switch(HERO);
        HudGuides.StartGuide(new UIGuidItem
        {
            UIName = nameof(UIHeroListNew),
            UIItem = "Root/Content/Tab/AddBtn",
            figherOffset = new(15, -20, 0),
            slide = true,
        });
    }

    static bool HasTickets(HeroPool pool, int count)
    {
        long missing = count - pool.Tickets;
        if (missing <= 0) return true;
        if (MessageMgr.Owes(typeof(ItemStoreBuyAck))) return false;

        // Nobody is asked for diamonds who only wanted a common hero.
        BuyTickets(pool, (int)missing, mayOffer: pool != HeroPool.Normal);
        return false;
    }

    static void BuyTickets(HeroPool pool, int count, bool mayOffer = true)
    {
        var offer = ItemStoreMgr.I.GetItemStoreDataByItemID(pool.TicketId);
        if (offer != null && ItemStoreMgr.I.GetLeftToBuy(offer) < 1)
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
