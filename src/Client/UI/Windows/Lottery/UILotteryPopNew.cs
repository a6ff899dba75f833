using HeroGameData = Dizi.Game.Data.HeroGameData;

namespace Dizi.UI;

/// <summary>
/// The soldier lottery. Shows the pools, the soldier drawn, or the three soldiers of a lucky draw. To switch pages, the window is shown
/// again with the answer to a draw.
/// </summary>
public sealed class UILotteryPopNew : UIBase
{
    public sealed class CreateData : UIData
    {
        /// <summary>0 to show the pools. For a single soldier, the pool that it was drawn from.</summary>
        public int CardPoolType;
        public int AddLuckyValue;
        public List<TypIDVal> SoldierList = [];

        /// <summary>
        /// Called when the window closes, unless all windows are destroyed, and after each pick of a lucky draw that leaves cards to choose
        /// from.
        /// </summary>
        public Action? CallbackClose;
    }

    [PopupField("Root/Card_Pool")] UILotteryPop_CardPool cardPool;
    [PopupField("Root/Have_Card")] UILotteryPop_GetCard getCard;
    [PopupField("Root/LuckyTime_Choose")] UILotteryPop_LuckyChoose luckyChoose;
    [PopupField("Root/TopResource")] TopResourceWidget resourceWidget;

    Action? callbackClose;

    public override string assetPath => "Shop/UILotteryNew";
    public override bool IsDiziPanel => true;

    // The window handles clicks on its background itself. A mask that closes it could do so before the free card has been taken.
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool HideIfPop => CanClose;

    /// <summary>Whether the player may leave. During a lucky draw, they have to take the free card first.</summary>
    bool CanClose => IsLoaded && (!luckyChoose.IsShow || luckyChoose.CanClose);

    bool ShouldPauseOnCard => getCard.IsSeen && !getCard.CanContinue;

    LotteryPage[] Pages => [cardPool, getCard, luckyChoose];

    public static void SetSoldierUI(SceneObject root, int soldierID)
    {
        var soldier = TableSet.Current.Get<CArmy>(soldierID);
        UICmpTools.SetImage(root.Get<Image>("Img"), "SoldierHeadIcon_320_380Atlas", soldier.LotteryHeadPortraits, asyncMode: false);
        UICmpTools.SetSoldierRankImg(root.Get<Image>("RankBg"), soldier.Rarity);
        UICmpTools.SetSoldierRankImg(root.Get<Image>("RankTop"), soldier.Rarity);
        var name = root.Get<Text>("RankTop/Name_Text");
        name.Value = LocalizationMgr.Get(soldier.Name);
        name.Color = Color.Parse(UIHelper.Pick(soldier.Rarity, "E1FFE5", "E1FFE5", "E1E7FF", "F2E1FE", "FFF1E1"));
        new CompSoldierStar(root.Child("Star")).SetLv(soldier.Quality);
    }

    protected override void OnLoad()
    {
        sceneObject.Child("Bg").OnClick(DismissCard);
        sceneObject.Child("Root/Card_Pool/ReturnButton").OnClick(OnClose);
        sceneObject.Child("Root/Have_Card/Button_Blue").OnClick(DismissCard);
        BindHold("Root/Card_Pool/Button", cardPool.Draw);
        BindHold("Root/Have_Card/Button_Yellow", () => getCard.DrawAgain(isHeld: false));
    }

    protected override void RegisterEvent() => RegisterEvent(TEventType.OnCampGuideTrigger, CloseSelf);

    protected override void OnShown()
    {
        resourceWidget.SetData();
        if (InitData is not CreateData data) return;

        Array.ForEach(Pages, page => page.Hide());
        callbackClose = data.CallbackClose;
        if (data.CardPoolType == 0)
            cardPool.Show();
        else if (data.SoldierList is [{ val: 1 } drawn])
            getCard.Show(drawn.ID, data.CardPoolType, data.AddLuckyValue);
        else if (data.SoldierList is [_, ..])
            luckyChoose.Show([.. data.SoldierList.Select(soldier => soldier.ID)]);
    }

    protected override void OnHidden(bool isClearAll)
    {
        Array.ForEach(Pages, page => page.Stop());
        resourceWidget.Clear();
        if (!isClearAll) callbackClose?.Invoke();
    }

    /// <summary>Updates the prices, since those that the player can't afford are red.</summary>
    [PopupEvent(TEventType.RefreshVMAck)]
    public override void Refresh()
    {
        foreach (var page in Pages.Where(page => page.IsShow)) page.OnUpdateBtn();
    }

    /// <summary>Keeps drawing while the button is held, as long as <see cref="UILotteryPop_GetCard.CanContinue"/> is true.</summary>
    void BindHold(string button, Action draw) => sceneObject.Child(button).OnHold(isAgain =>
    {
        if (!isAgain)
            draw();
        else if (getCard.IsSeen)
            getCard.DrawAgain(isHeld: true);
    }, until: () => !IsShow || ShouldPauseOnCard);

    void DismissCard()
    {
        if (!getCard.SkipReveal()) OnClose();
    }

    void OnClose()
    {
        if (CanClose) CloseSelf();
    }

    /// <summary>
    /// Closes the choice of a card, since an earlier pick will never be answered. If the server has received it, another card would cost
    /// diamonds without asking; if not, the next draw repeats the offer.
    /// </summary>
    [PopupEvent(TEventType.ReconnectSuccess)]
    void OnReconnected()
    {
        if (!luckyChoose.IsShow || !luckyChoose.IsAwaitingFreeCard) return;

        HeroGameData.I.LuckRewards = [];
        CloseSelf();
    }

    /// <summary>Removes the card that the player has received, unless they have moved on to the pools in the meantime.</summary>
    [PopupEvent(TEventType.RandomSoliderGetLuckAck)]
    void OnRandomSoliderGetLuckAck(RandomSoliderGetLuckAck answer)
    {
        if (!luckyChoose.IsShow) return;

        if (luckyChoose.Take(answer.getPos))
            callbackClose?.Invoke();
        else
            CloseSelf();
    }
}
