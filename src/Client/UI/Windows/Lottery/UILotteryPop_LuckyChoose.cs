using Dizi.Game.Data;
using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;

namespace Dizi.UI;

/// <summary>The three soldiers of a lucky draw. The first one taken is free, the others cost diamonds.</summary>
sealed class UILotteryPop_LuckyChoose : LotteryPage
{
    const float SoundInterval = .1f;
    const float DealDelay = .58f;

    /// <summary>Positions of the cards, by the number of cards left.</summary>
    static readonly Vector2[][] places =
    [
        [], [new(0, 200)], [new(-237, 200), new(237, 200)], [new(-237, 447), new(237, 447), new(0, -211)],
    ];

    readonly SceneObject[] objCardList;
    readonly HashSet<int> usedCardList = [];
    List<int> cardList = [];
    Tween? soundSeq;
    float lastMoveTime;
    bool hasPickedFreeCard;

    public UILotteryPop_LuckyChoose(SceneObject root) : base(root)
    {
        objCardList = [.. root.Child("Soldier_icon").Children];
        foreach (var (index, card) in objCardList.Index())
        {
            card.Child("Img").OnClick(() => OnClickHero(index));
            card.Child("Button").OnClick(() => OnClickHero(index));
        }
    }

    /// <summary>False until the free card has been taken.</summary>
    public bool CanClose => IsFreeCardTaken;

    /// <summary>Whether the player has chosen the free card, but hasn't received it yet.</summary>
    public bool IsAwaitingFreeCard => !IsFreeCardTaken && hasPickedFreeCard;

    bool IsFreeCardTaken => usedCardList.Count > 0;

    IEnumerable<int> AvailableCards => Enumerable.Range(0, cardList.Count).Except(usedCardList);

    public void Show(IEnumerable<int> soldierList)
    {
        cardList = [.. soldierList.Take(objCardList.Length)];
        usedCardList.Clear();
        hasPickedFreeCard = false;
        lastMoveTime = Clock.RealTime;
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
            Tween.Pause(place == 0 ? 0 : SoundInterval).OnEnd(() => GameAudio.PlayAudioInQ5R8(sound));
    }

    /// <summary>Called when the server has accepted a pick. Returns false if it was the last card.</summary>
    public bool Take(int index)
    {
        usedCardList.Add(index);
        lastMoveTime = Clock.RealTime;
        OnUpdateBtn();
        return AvailableCards.Any();
    }

    public override void OnUpdateBtn()
    {
        int[] offered = [.. AvailableCards];
        m_Root.Child("Close_Text").Active = CanClose;
        foreach (var (index, card) in objCardList.Index()) card.Active = offered.Contains(index);
        foreach (var (index, place) in offered.Zip(places[offered.Length]))
        {
            var card = objCardList[index];
            card.Get<Text>("Owned/Text").Value = GetBoardHint(cardList[index]);
            card.RectTransform.AnchoredPosition = place;
            card.Child("Button/Free").Active = !IsFreeCardTaken;
            card.Child("Button/Text").Active = IsFreeCardTaken;
            ShowPrice(card.Get<Text>("Button/Text"), PriceOf(index), CurrencyGameData.I.ResDiamond);
        }
    }

    /// <summary>Text that says that the soldier could be merged immediately or, if not, how many of the kind the player has.</summary>
    static string GetBoardHint(int soldier) => FormationGameData.I.HasPartnerFor(soldier)
        ? LocalizationMgr.Get("Lottery_partner")
        : LocalizationMgr.Format("Lottery_owned", FormationGameData.I.CountOfKind(TableSet.Current.Get<CArmy>(soldier)));

    int PriceOf(int index) => TableSet.Current.Get<CArmy>(cardList[index]).LuckPrice;

    void OnClickHero(int index)
    {
        // Ignore clicks until the cards have been dealt, since they may be meant for the previous draw's button below. After a pick, the
        // second click of a double click must not count for the card that has moved into its place.
        if (Clock.RealTime < lastMoveTime + DealDelay) return;

        // Once the server has received the free pick, any further one costs diamonds.
        if (MessageMgr.IsAnswerPending(typeof(RandomSoliderGetLuckAck))) return;

        if (IsFreeCardTaken)
        {
            UIHelper.CostGoldToDo(() => Pick(index), PriceOf(index), openComfirmBtn: true);
        }
        else
        {
            hasPickedFreeCard = true;
            Pick(index);
        }
    }

    static void Pick(int index) => MessageMgr.Send(new RandomSoliderGetLuckReq { pos = index });
}
