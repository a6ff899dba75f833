using Dizi.Game.Data;
using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;

namespace Dizi.UI;

/// <summary>The three soldiers of a lucky draw. The first that the player takes is free, the others cost diamonds.</summary>
sealed class UILotteryPop_LuckyChoose : LotteryPage
{
    const float SoundGap = .1f;
    const float DealtAfter = .58f;

    /// <summary>Where the cards lie, for each number of cards on offer.</summary>
    static readonly Vector2[][] places =
    [
        [], [new(0, 200)], [new(-237, 200), new(237, 200)], [new(-237, 447), new(237, 447), new(0, -211)],
    ];

    readonly SceneObject[] objCardList;
    readonly HashSet<int> usedCardList = [];
    List<int> cardList = [];
    Tween? soundSeq;
    float movedAt;
    bool isChosen;

    public UILotteryPop_LuckyChoose(SceneObject root) : base(root)
    {
        objCardList = [.. root.Child("Soldier_icon").Children];
        foreach (var (index, card) in objCardList.Index())
        {
            card.Child("Img").OnClick(() => OnClickHero(index));
            card.Child("Button").OnClick(() => OnClickHero(index));
        }
    }

    /// <summary>The free card must be taken first.</summary>
    public bool CanClose => IsFreeCardTaken;

    /// <summary>The free card has been chosen, and the answer hasn't come.</summary>
    public bool AwaitsFreeCard => !IsFreeCardTaken && isChosen;

    bool IsFreeCardTaken => usedCardList.Count > 0;

    IEnumerable<int> OnOffer => Enumerable.Range(0, cardList.Count).Except(usedCardList);

    public void Show(IEnumerable<int> soldierList)
    {
        cardList = [.. soldierList.Take(objCardList.Length)];
        usedCardList.Clear();
        isChosen = false;
        movedAt = Clock.RealTime;
        m_Root.Active = true;
        foreach (var (soldier, card) in cardList.Zip(objCardList))
            UILotteryPopNew.SetSoldierUI(card, soldier);
        OnUpdateBtn();

        PlayDealing();
    }

    public override void Stop() => soundSeq?.Kill();

    void PlayDealing()
    {
        const int deal = AudioID.UiCardLuckyDeal, flip = AudioID.UiCardLuckyFlip;
        int[] sounds = [deal, deal, deal, flip, flip, flip];
        soundSeq = Tween.Chain([.. sounds.Select(After)]);

        static Tween After(int sound, int place) =>
            Tween.Pause(place == 0 ? 0 : SoundGap).OnEnd(() => GameAudio.PlayAudioInQ5R8(sound));
    }

    /// <summary>Called when the server has granted a pick. False when that was the last card.</summary>
    public bool Take(int index)
    {
        usedCardList.Add(index);
        movedAt = Clock.RealTime;
        OnUpdateBtn();
        return OnOffer.Any();
    }

    public override void OnUpdateBtn()
    {
        int[] offered = [.. OnOffer];
        m_Root.Child("Close_Text").Active = CanClose;
        foreach (var (index, card) in objCardList.Index()) card.Active = offered.Contains(index);
        foreach (var (index, place) in offered.Zip(places[offered.Length]))
        {
            var card = objCardList[index];
            card.Get<Text>("Owned/Text").Value = WhatHeAddsTo(cardList[index]);
            card.RectTransform.AnchoredPosition = place;
            card.Child("Button/Free").Active = !IsFreeCardTaken;
            card.Child("Button/Text").Active = IsFreeCardTaken;
            ShowPrice(card.Get<Text>("Button/Text"), PriceOf(index), CurrencyGameData.I.ResDiamond);
        }
    }

    /// <summary>Says what the soldier would find on the board, which is out of sight: a partner, or how many of his kind.</summary>
    static string WhatHeAddsTo(int soldier) => FormationGameData.I.HasPartnerFor(soldier)
        ? LocalizationMgr.Get("Lottery_partner")
        : LocalizationMgr.Format("Lottery_owned", FormationGameData.I.CountOfKind(TableSet.Current.Get<CArmy>(soldier)));

    int PriceOf(int index) => TableSet.Current.Get<CArmy>(cardList[index]).LuckPrice;

    void OnClickHero(int index)
    {
        // Until the cards lie open a quick hand still means the button of the last draw, which one of them covers. The second half of a
        // double click means the card that has just been taken, and not the one that has moved there.
        if (Clock.RealTime < movedAt + DealtAfter) return;

        // Once the server has heard of the free card, it takes diamonds for any other.
        if (MessageMgr.Owes(typeof(RandomSoliderGetLuckAck))) return;

        if (IsFreeCardTaken)
        {
            UIHelper.CostGoldToDo(() => Pick(index), PriceOf(index), openComfirmBtn: true);
        }
        else
        {
            isChosen = true;
            Pick(index);
        }
    }

    static void Pick(int index) => MessageMgr.Send(new RandomSoliderGetLuckReq { pos = index });
}
