namespace UI;

public sealed class UIHero_CardTen_ObjWidget : UIWidget
{
    public SceneObject Content, BtnRoot, BtnClose, BtnSkip, BtnQuick;
}

/// <summary>Result of a ten-hero draw. The player can reveal the cards one by one or all at once.</summary>
[Popup("Hero/UIHero_card")]
public sealed class UIHero_CardTen : HistoricPopup
{
    const string PouringAgain = "touch_10_2";
    const float DealtBeforeEnd = .1f;
    const float CloseDelay = .2f;

    /// <summary>Indexes of the rare heroes waiting for the stage. The first one is on it.</summary>
    readonly Queue<int> waiting = [];

    [PopupField("")] UIHero_CardTen_ObjWidget view;

    List<DrawnHero> cards = [];
    NTimer.Timer? nextStep;

    /// <summary>Whether each revealed card also reveals the next one.</summary>
    bool isQuick;

    public override PopupOverlayType OverlayType => PopupOverlayType.None;

    /// <summary>True until every card has been revealed.</summary>
    public override bool IgnoresBackKey => !AreAllFaceUp;

    HeroCardData Draw => (HeroCardData)Data!;

    bool AreAllFaceUp => cards.TrueForAll(card => card.IsFaceUp);

    bool IsBuildingUp => cards.Exists(card => card.IsBuildingUp);

    protected override void OnLoad()
    {
        cards =
        [
            .. Enumerable.Range(0, UIHeroRecruitItem.MultiDrawCount)
                .Select(place => new DrawnHero(view.Content.Child($"Rows/{place}/Card")) { IsOneOfTen = true }),
        ];
        foreach (var card in cards)
        {
            card.OnClickBack(() => TurnManually(card));
            card.OnClickFace(() => ShowHero(card));
        }

        view.BtnQuick.OnClick(TurnSequentially);
        view.BtnSkip.OnClick(TurnAll);
        view.BtnClose.OnClick(Hide);
    }

    protected override void OnShown()
    {
        isQuick = false;
        waiting.Clear();
        foreach (var (card, reward) in cards.Zip(Draw.data.rewards)) card.PlaceFaceDown(reward.ID);
        ShowTable(false);

        var tavern = PopupManager.I.FindPopup<UIHero_Upgrade_RecruitHero>();
        if (tavern?.ChangeDrawCardAnim(isLoop: false, PouringAgain) is { } pouring)
            NTimer.CountDownNoPool(ref nextStep, pouring.Length - DealtBeforeEnd, Deal);
        else
            Deal();
    }

    protected override void OnHidden()
    {
        NTimer.SafeDestroy(ref nextStep);
        cards.ForEach(card => card.Clear());
        EventMgr.FireEvent(TEventType.OnDrawCardShowOver);
    }

    void Deal()
    {
        UIHero_Upgrade_RecruitHero.StopLandlady();
        ShowTable(true);
        ShowButton(view.BtnQuick);
    }

    /// <summary>Shows or hides the cards and the buttons below them.</summary>
    void ShowTable(bool shown)
    {
        view.Content.Active = shown;
        view.BtnRoot.Active = shown;
    }

    void ShowButton(SceneObject? shown)
    {
        foreach (var button in (SceneObject[])[view.BtnQuick, view.BtnSkip, view.BtnClose])
            button.Active = button == shown;
    }

    void ShowHero(DrawnHero card)
    {
        if (AreAllFaceUp) UIHero_CardOne.ShowHero(card.Hero);
    }

    void TurnManually(DrawnHero card)
    {
        if (!isQuick && !IsBuildingUp) Turn(card);
    }

    void TurnSequentially()
    {
        if (IsBuildingUp) return;

        isQuick = true;
        ShowButton(view.BtnSkip);
        TurnNext();
    }

    void TurnAll()
    {
        isQuick = false;
        ShowButton(null);
        cards.ForEach(Turn);
    }

    void TurnNext()
    {
        if (cards.Find(card => card.IsFaceDown) is { } next) Turn(next);
    }

    void Turn(DrawnHero card) => card.Turn(OnFaceUp, () => EnqueueShowcase(cards.IndexOf(card)));

    void OnFaceUp()
    {
        if (AreAllFaceUp)
            NTimer.CountDownNoPool(ref nextStep, CloseDelay, () => ShowButton(view.BtnClose));
        else if (isQuick)
            TurnNext();
    }

    void EnqueueShowcase(int place)
    {
        waiting.Enqueue(place);
        if (waiting.Count == 1) OpenShowcase();
    }

    void OpenShowcase() => UIHero_RareCard_ShowPop.Show(cards[waiting.Peek()].Hero, waiting.Peek());

    [PopupEvent(TEventType.ShowNextCardEffect)]
    void OnShowcaseClosed(int place)
    {
        cards[place].Settle();
        waiting.Dequeue();
        if (waiting.Count > 0) OpenShowcase();
    }
}
