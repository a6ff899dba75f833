using HeroGameData = Dizi.Game.Data.HeroGameData;

namespace Dizi.UI;

/// <summary>
/// The soldier lottery: the pools, the soldier that a draw gave, or the three of a lucky draw. It goes from page to page by being
/// shown again with the answer to a draw.
/// </summary>
public sealed class UILotteryPopNew : UIBase
{
    public sealed class CreateData : UIData
    {
        /// <summary>The pool that the soldiers came from; 0 shows the pools.</summary>
        public int CardPoolType;
        public int AddLuckyValue;
        public List<TypIDVal> SoldierList = [];

        /// <summary>Called when the window closes, and after each lucky pick that leaves cards on offer.</summary>
        public Action? CallbackClose;
    }

    [PopupField("Root/Card_Pool")] UILotteryPop_CardPool cardPool;
    [PopupField("Root/Have_Card")] UILotteryPop_GetCard getCard;
    [PopupField("Root/LuckyTime_Choose")] UILotteryPop_LuckyChoose luckyChoose;
    [PopupField("Root/TopResource")] TopResourceWidget resourceWidget;

    Action? callbackClose;

    public override string assetPath => "Shop/UILotteryNew";
    public override bool IsDiziPanel => true;

    // The background is the window's own: a mask would close it before the free card is taken.
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool HideIfPop => CanClose;

    /// <summary>Whether the player may leave: not before he has seen the drawn soldier, or taken the free card.</summary>
    bool CanClose => IsLoaded && (!luckyChoose.IsShow || luckyChoose.CanClose);

    bool IsCardWorthALook => getCard.IsSeen && !getCard.CanGoOn;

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
        sceneObject.Child("Bg").OnClick(PutCardAway);
        sceneObject.Child("Root/Card_Pool/ReturnButton").OnClick(OnClose);
        sceneObject.Child("Root/Have_Card/Button_Blue").OnClick(PutCardAway);
        LetHold("Root/Card_Pool/Button", cardPool.Draw);
        LetHold("Root/Have_Card/Button_Yellow", () => getCard.DrawAgain(isHeld: false));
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

    /// <summary>Colours the prices red that the player can no longer pay.</summary>
    [PopupEvent(TEventType.RefreshVMAck)]
    public override void Refresh()
    {
        foreach (var page in Pages.Where(page => page.IsShow)) page.OnUpdateBtn();
    }

    /// <summary>Lets a held button draw card after card, until one is worth a look.</summary>
    void LetHold(string button, Action draw) => sceneObject.Child(button).OnHold(isAgain =>
    {
        if (!isAgain)
            draw();
        else if (getCard.IsSeen)
            getCard.DrawAgain(isHeld: true);
    }, until: () => !IsShow || IsCardWorthALook);

    void PutCardAway()
    {
        if (!getCard.TurnNow()) OnClose();
    }

    void OnClose()
    {
        if (CanClose) CloseSelf();
    }

    /// <summary>
    /// Closes the choice of a card, since nobody answers a pick that was made before. If the server has heard it, another card would cost
    /// diamonds unasked; if not, the next draw brings the offer again.
    /// </summary>
    [PopupEvent(TEventType.ReconnectSuccess)]
    void OnReconnected()
    {
        if (!luckyChoose.IsShow || !luckyChoose.AwaitsFreeCard) return;

        HeroGameData.I.LuckRewards = [];
        CloseSelf();
    }

    /// <summary>Takes away the card that the server has granted, unless the player has gone on to the pools meanwhile.</summary>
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
