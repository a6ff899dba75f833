namespace UI;

public sealed class UIDrawCardData : PopupData
{
    public List<TypIDVal> rewardData = [];

    /// <summary>Which chest is shown: see <see cref="DrawCardChestWidget.SetBoxInfo"/>.</summary>
    public int boxType;

    public Action? hideCallBack, openCallBack;

    /// <summary>Price and action of the button for drawing again.</summary>
    public DrawCardBtnData? drawCardBtnData;

    public bool isShowAgain => drawCardBtnData != null;
}

/// <summary>
/// A chest opens and its rewards fly out, one by one. At the end, or when the player skips the rest, all of them are listed.
/// Events in the clips of the chest and the card trigger the next steps, through <see cref="DrawCardRelay"/>.
/// </summary>
[Popup("Shop/DrawCard1")]
public sealed class UIDrawCard : BasePopup
{
    const string FirstCardClip = "baoxiang01";
    const string NextCardClip = "baoxiang02";

    enum Step { Closed, Opening, Flying, Settled, Summary }

    [PopupField("Click")] SceneObject clickImg;
    [PopupField("Jump")] SceneObject jumpObj;
    [PopupField("Chest")] DrawCardChestWidget chestWidget;
    [PopupField("Card")] ShopCardTotalWidget cardTotalWidget;
    [PopupField("Reward")] SceneObject rewardObj;

    RewardShowWidget rewardShowWidget = null!;
    UIDrawCardData drawCardData = new();
    Step step;
    int cardIndex;

    public bool IsShow => step != Step.Closed;

    List<TypIDVal> Rewards => drawCardData.rewardData;

    /// <summary>Starts or restarts the show. Without data, the same rewards are shown again.</summary>
    public void SetPanelData(UIDrawCardData? data)
    {
        drawCardData = data ?? drawCardData;
        cardIndex = 0;

        clickImg.Active = true;
        jumpObj.Active = !TreasureMgr.I.passDrawCard && MenuOepnUtils.CheckFuncOpenState("Open_chest_btn_show");
        cardTotalWidget.Clear();
        rewardShowWidget.InitRewardShow();

        chestWidget.SetRootVisible(true);
        chestWidget.SetBoxInfo(drawCardData.boxType);
        chestWidget.SetChestVisible(isOpen: false);
        SetRewardCount(0);
        DrawCardShow(FirstCardClip);
    }

    public TypIDVal? GetReward() => Rewards.ElementAtOrDefault(cardIndex);

    public int GetRewardQuality() => GetReward() is { } reward ? RewardLook.Of(reward.typ, reward.ID).Quality : 0;

    /// <summary>Shows how many cards are left in the chest.</summary>
    public void SetRewardCount(int count)
    {
        chestWidget.SetRewardCountTipVisible(count > 0);
        chestWidget.SetRewardCount($"{count}");
        chestWidget.SetBoxEffVisible(sparkles: true, puffs: count > 0);
    }

    /// <summary>Opens the chest and releases the next card or, if the player has drawn again, shows the list instead.</summary>
    public void StartAnimEnd()
    {
        if (step != Step.Opening) return;

        GameAudio.PlayAudioInQ5R8(cardIndex == 0 ? AudioConst.SOUND_UI_CHEST_OPEN : AudioConst.SOUND_UI_CHEST_OPEN1);
        if (TreasureMgr.I.passDrawCard || GetReward() is not { } reward)
        {
            JumpShow();
            return;
        }

        step = Step.Flying;
        chestWidget.SetChestVisible(isOpen: true);
        SetRewardCount(Rewards.Count - cardIndex - 1);
        cardTotalWidget.SetData(reward);
        cardTotalWidget.PlayerCardAnim(isEnd: false);
    }

    /// <summary>Called when the card has left the chest.</summary>
    public void CardFlyEnd3() => cardTotalWidget.SetCardEff(GetRewardQuality());

    /// <summary>Called when the card is turned face up.</summary>
    public void CardFlyBengin() => cardTotalWidget.SetCardVisible(true);

    /// <summary>Called when the card has almost reached its highest point.</summary>
    public void CardFlyEnd2()
    {
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_UI_RECEIVE_CARD);
        cardTotalWidget.SetCardData(isAnim: true);
    }

    /// <summary>Called when the card is at rest.</summary>
    public void CardFlyEnd1() => step = Step.Settled;

    /// <summary>Whether no card is shown any more, because of the list or because the popup is closed.</summary>
    public bool HideDrawCardAnim() => step is Step.Summary or Step.Closed;

    /// <summary>Skips to the list of all rewards.</summary>
    public void JumpShow()
    {
        ShowSummary();
        rewardShowWidget.SetRewardShow();
    }

    protected override void OnStart()
    {
        rewardShowWidget = new(rewardObj, clickImg);
        BindClickListener(clickImg, OnClickNext);
        BindClickListener(jumpObj, JumpShow);
    }

    protected override void OnOpenStart() => SetPanelData(Data as UIDrawCardData);

    protected override void OnCloseStart()
    {
        step = Step.Closed;
        cardTotalWidget.Clear();
        rewardShowWidget.Clear();
        TreasureMgr.I.passDrawCard = false;
        drawCardData.hideCallBack?.Invoke();
        EventMgr.FireEvent(TEventType.ShopModuleRefresh, ShopModuleEnum.Bag);
        EventMgr.FireEvent(TEventType.ShopModuleRefresh, ShopModuleEnum.TreasureBox);
    }

    /// <summary>Skips the current movement or, if nothing is moving, continues with the next card or the list.</summary>
    void OnClickNext()
    {
        switch (step)
        {
            case Step.Opening:
                chestWidget.SetData(NextCardClip);
                StartAnimEnd();
                break;
            case Step.Flying:
                Settle();
                break;
            case Step.Settled:
                cardIndex++;
                if (cardIndex < Rewards.Count)
                    DrawCardShow(NextCardClip);
                else
                    ShowSummary();
                break;
            case Step.Summary:
                rewardShowWidget.SetRewardShow();
                break;
        }
    }

    /// <summary>Plays a clip of the chest, which calls <see cref="StartAnimEnd"/> when the next card is due.</summary>
    void DrawCardShow(string clip)
    {
        step = Step.Opening;
        chestWidget.SetData(clip);
    }

    void Settle()
    {
        cardTotalWidget.PlayerCardAnim(isEnd: true);
        cardTotalWidget.SetCardVisible(true);
        cardTotalWidget.SetCardEff(GetRewardQuality());
        cardTotalWidget.SetCardData(isAnim: false);
        step = Step.Settled;
    }

    void ShowSummary()
    {
        step = Step.Summary;
        jumpObj.Active = false;

        chestWidget.SetChestVisible(isOpen: true);
        chestWidget.SetData(NextCardClip);
        chestWidget.SetRewardCountTipVisible(false);
        chestWidget.SetBoxEffVisible(sparkles: false, puffs: false);

        cardTotalWidget.Clear();
        rewardShowWidget.SetRewardBtnData(drawCardData.drawCardBtnData, drawCardData.isShowAgain);
        rewardShowWidget.SetData(Rewards);
    }
}
