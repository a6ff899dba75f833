namespace UI;

public sealed class RareCardData : PopupData
{
    public int HeroID;

    /// <summary>Index of the card in the window with the draw's result.</summary>
    public int Index;
}

public sealed class UIHero_RareCard_Show : UIWidget
{
    public SceneObject BtnClose, CloseText, Card_Obj;
}

/// <summary>Shows a rare drawn hero alone on a stage.</summary>
[Popup("Hero/UIHero_RareCard_Show")]
public sealed class UIHero_RareCard_ShowPop : HistoricPopup
{
    const float EntranceSeconds = 1;

    [PopupField("")] UIHero_RareCard_Show view;
    [PopupField("Root/Content/Card")] DrawnHero card;

    NTimer.Timer? entrance;

    RareCardData Drawn => (RareCardData)Data!;

    public static void Show(CR8Hero hero, int place) =>
        PopupManager.I.ShowPanel<UIHero_RareCard_ShowPop>(new RareCardData { HeroID = hero.Id, Index = place });

    protected override void OnLoad()
    {
        card.OnClickFace(() => UIHero_CardOne.ShowHero(card.Hero));
        view.BtnClose.OnClick(Hide);
    }

    protected override void OnShown()
    {
        ShowCloseButton(false);
        card.PlaceFaceDown(Drawn.HeroID);
        NTimer.CountDownNoPool(ref entrance, EntranceSeconds / DrawnHero.BackSpeed, () => card.Turn(() => ShowCloseButton(true)));
    }

    protected override void OnHidden()
    {
        NTimer.SafeDestroy(ref entrance);
        card.Clear();
        EventMgr.FireEvent(TEventType.ShowNextCardEffect, Drawn.Index);
    }

    void ShowCloseButton(bool shown)
    {
        view.BtnClose.Active = shown;
        view.CloseText.Active = shown;
    }
}
