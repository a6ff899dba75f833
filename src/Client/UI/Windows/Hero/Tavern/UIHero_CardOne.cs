namespace UI;

public sealed class UIHero_CardOne_ObjWidget : UIWidget
{
    public SceneObject Content, BtnSure;
}

/// <summary>Result of a single draw: a card that the player reveals.</summary>
[Popup("Hero/UIHero_card_1")]
public sealed class UIHero_CardOne : HistoricPopup
{
    [PopupField("Root/Content/Card")] DrawnHero card;
    [PopupField("Root/ShowCard_BG")] SceneObject background;
    [PopupField("Root/Hint")] SceneObject hint;
    [PopupField("Root/Buttom/Button_skip")] SceneObject skipButton;
    [PopupField("Root/Buttom/BtnSure")] SceneObject closeButton;

    /// <summary>True until the hero has been revealed, or the player would never see them.</summary>
    public override bool IgnoresBackKey => !card.IsFaceUp;

    HeroCardData Draw => (HeroCardData)Data!;

    protected override void OnLoad()
    {
        card.OnClickBack(Turn);
        card.OnClickFace(() => ShowHero(card.Hero));
        background.OnClick(TurnOrClose);
        skipButton.OnClick(Skip);
        closeButton.OnClick(Hide);
    }

    protected override void OnShown()
    {
        UIHero_Upgrade_RecruitHero.StopLandlady();
        card.PlaceFaceDown(Draw.data.rewards[0].ID);
        hint.Active = true;
        closeButton.Active = false;
        skipButton.Active = false;
    }

    protected override void OnHidden()
    {
        card.Clear();
        EventMgr.FireEvent(TEventType.OnDrawCardShowOver);
    }

    /// <summary>Opens a hero's full card.</summary>
    public static void ShowHero(CR8Hero hero) =>
        PopupManager.I.ShowPanel<UIChapterAwardPopHero>(new UIChapterAwardDataHero { heroId = hero.Id, isHeroCard = true });

    void Turn()
    {
        if (!card.IsFaceDown) return;

        hint.Active = false;
        skipButton.Active = true;
        card.Turn(Finish, () => UIHero_RareCard_ShowPop.Show(card.Hero, place: 0));
    }

    void TurnOrClose()
    {
        Turn();
        if (card.IsFaceUp) Hide();
    }

    void Skip()
    {
        card.TurnInstantly();
        Finish();
    }

    void Finish()
    {
        skipButton.Active = false;
        closeButton.Active = true;
    }

    [PopupEvent(TEventType.ShowNextCardEffect)]
    void OnShowcaseClosed() => card.Settle();
}
