using UI.Utils;

namespace UI;

public sealed class UIDrawCardData : PopupData
{
    public List<TypIDVal> rewardData = [];

    /// <summary>From 1, the wooden chest, to 5, the royal one.</summary>
    public int boxType;

    public Action? hideCallBack, openCallBack;

    /// <summary>What drawing again costs and does.</summary>
    public DrawCardBtnData? drawCardBtnData;

    public bool isShowAgain => drawCardBtnData != null;
}

/// <summary>A chest opens and its rewards fly out, one for each tap; at the end, or when the player skips, all are listed.</summary>
[Popup("Shop/DrawCard1")]
public sealed class UIDrawCard : BasePopup
{
    const float OpeningSeconds = .6f, CardPause = .04f;
    const int AgainPause = 1500, MostPausedCards = 20;

    static readonly string[] Chests = ["wood", "iron", "silver", "gold", "royal"];

    [PopupField("Click")] SceneObject clickImg;
    [PopupField("Jump")] SceneObject jumpObj;
    [PopupField("Chest")] Image chest;
    [PopupField("Chest/ChestCard")] SceneObject chestCardObj;
    [PopupField("Chest/ChestCard/ChestNum")] Text cardsLeft;
    [PopupField("Card")] Animation card;
    [PopupField("Reward")] SceneObject rewardObj;
    [PopupField("Reward/ScrollView/Grid")] UIGrid rewardGrid;

    BtnCostTipWidget againBtn = null!;
    UIDrawCardData drawCardData = new();
    Tween? opening;

    /// <summary>The card on display; -1 while the chest opens.</summary>
    int cardIndex;

    List<TypIDVal> Rewards => drawCardData.rewardData;

    /// <summary>Starts the show, or starts it again; without data with the same rewards.</summary>
    public void SetPanelData(UIDrawCardData? data)
    {
        drawCardData = data ?? drawCardData;
        cardIndex = -1;
        (clickImg.Active, chest.SceneObject.Active, card.SceneObject.Active, rewardObj.Active) = (true, true, false, false);
        jumpObj.Active = !TreasureMgr.I.passDrawCard && MenuOepnUtils.CheckFuncOpenState("Open_chest_btn_show");
        ShowChest(open: false);
        SetRewardCount(0);
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_UI_CHEST_OPEN);
        chest.SceneObject.Get<Animation>().Play("baoxiang01");
        opening?.Kill();
        opening = Tween.Run(chest, OpeningSeconds, _ => { }).Unscaled().OnEnd(StartAnimEnd);
    }

    public TypIDVal? GetReward() => Rewards.ElementAtOrDefault(cardIndex);

    public int GetRewardQuality() => GetReward() is { } reward ? RewardLook.Of(reward.typ, reward.ID).Quality : 0;

    /// <summary>The cards that are still in the chest.</summary>
    public void SetRewardCount(int count)
    {
        chestCardObj.Active = count > 0;
        cardsLeft.Value = $"{count}";
    }

    /// <summary>The chest is open. Who has drawn again sees the list at once.</summary>
    public void StartAnimEnd()
    {
        ShowChest(open: true);
        if (TreasureMgr.I.passDrawCard)
            JumpShow();
        else
            NextCard();
    }

    /// <summary>Lists all rewards.</summary>
    public void JumpShow()
    {
        opening?.Kill();
        cardIndex = Rewards.Count;
        (clickImg.Active, jumpObj.Active, chest.SceneObject.Active, card.SceneObject.Active, rewardObj.Active) = (false, false, false, false, true);
        rewardGrid.Clear();
        foreach (var (index, reward) in Rewards.Index())
        {
            var cell = rewardGrid.AddItem();
            UIItemNewUtils.SetData(cell.Children[0], reward, needName: true);
            UIGetRewardList.PopIn(cell, Math.Min(index, MostPausedCards) * CardPause);
        }
        OfferAgain(drawCardData.drawCardBtnData);
    }

    protected override void OnStart()
    {
        BindClickListener(clickImg, OnClickNext);
        BindClickListener(jumpObj, JumpShow);
        BindClickListener(rewardObj.Child("Exitbtn"), () => Close());
        againBtn = new(rewardObj.Child("AgainBtn"));
        againBtn.SetClickOffsetTime(AgainPause, fastVisible: false);
        againBtn.SetBtnClickCallBack(DrawAgain);
    }

    protected override void OnOpenStart() => SetPanelData(Data as UIDrawCardData);

    protected override void OnCloseStart()
    {
        opening?.Kill();
        TreasureMgr.I.passDrawCard = false;
        drawCardData.hideCallBack?.Invoke();
        if (PopupManager.I.FindPopup<UIShopPop>() == null) return;

        EventMgr.FireEvent(TEventType.ShopModuleRefresh, ShopModuleEnum.Bag);
        EventMgr.FireEvent(TEventType.ShopModuleRefresh, ShopModuleEnum.TreasureBox);
    }

    /// <summary>A tap ends what is moving, or else brings the next card.</summary>
    void OnClickNext()
    {
        if (opening is { IsDone: false })
            opening.Complete();
        else if (card.IsPlaying)
            card.Clips[0].Time = card.Clips[0].Length;
        else
            NextCard();
    }

    void NextCard()
    {
        cardIndex++;
        if (GetReward() is not { } reward)
        {
            JumpShow();
            return;
        }

        var face = card.SceneObject;
        var look = RewardLook.Of(reward.typ, reward.ID);
        face.Active = true;
        new ItemNewWidget(face.Child("Icon")).SetData(reward, needTips: false, needCount: reward.typ != "formasoldier");
        face.Get<Text>("Name").Value = look.Name;
        face.Get<Text>("Desc").Value = look.Description;
        SetRewardCount(Rewards.Count - cardIndex - 1);
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_UI_RECEIVE_CARD);
        card.Play();
        if (cardIndex == 0) return;

        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_UI_CHEST_OPEN1);
        chest.SceneObject.Get<Animation>().Play("baoxiang02");
    }

    void ShowChest(bool open) =>
        UIHelper.SetImage(chest, $"item/chest_{Chests[Math.Clamp(drawCardData.boxType, 1, Chests.Length) - 1]}{(open ? "_open" : "")}", asyncMode: false);

    /// <summary>Only to who can pay for it.</summary>
    void OfferAgain(DrawCardBtnData? again)
    {
        againBtn.SetDesc(LocalizationMgr.Get("Common_draw_again"));
        againBtn.SetRootVisible(again?.vmData is { } price ? againBtn.SetData(price, useCounter: false) : againBtn.SetData(again?.itemData));
    }

    void DrawAgain()
    {
        if (drawCardData.drawCardBtnData is not { } again) return;

        TreasureMgr.I.passDrawCard = true;
        if (again.clickCallBack != null)
            again.clickCallBack();
        else
            TreasureMgr.I.ShopBuy(again);
    }
}
