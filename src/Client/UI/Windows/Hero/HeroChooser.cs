namespace UI;

/// <summary>Lets the player choose one of the suitable heroes. The best come first.</summary>
public abstract class HeroChooser<TItem> : HistoricPopupLayer where TItem : HeroChoiceItem
{
    const int ONE_ROW_COUNT = 4;

    [PopupField("Root/Content/ListBG/Scroll")] ExpandCircularScrollView heroScrollViewPro;
    [PopupField("Root/Content/ListBG/None")] SceneObject emptyHint;
    [PopupField("Root/OkBtn")] SceneObject okButton;

    long chosen;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool PopBackEnabled => true;

    protected List<HeroData> Choices { get; private set; } = [];

    protected abstract IEnumerable<HeroData> Candidates { get; }

    /// <summary>Id of the hero selected when the window opens; 0 for none.</summary>
    protected abstract long InitialChoice { get; }

    /// <summary>Whether closing the window also confirms the choice.</summary>
    protected virtual bool ConfirmsOnClose => false;

    /// <summary>Whether a second click deselects the hero.</summary>
    protected virtual bool CanDeselect => true;

    protected abstract void OnChosen(long heroId);

    protected override void OnLoad()
    {
        okButton.OnClick(Confirm, unless: () => chosen == 0 && !CanDeselect ? "Hero_choose" : null);
        sceneObject.Child("Root/Title/CloseBtn").OnClick(OnBack);
    }

    protected internal override void OnBack()
    {
        if (ConfirmsOnClose)
            Confirm();
        else
            Close();
    }

    protected override void OnShown()
    {
        chosen = 0;
        ShowChoices();
    }

    /// <summary>Lists the suitable heroes. The selected hero stays selected if they are still suitable.</summary>
    protected void ShowChoices()
    {
        Choices = [.. Candidates.OrderByDescending(hero => (hero.StarLv, hero.Level, hero.HeroCfg?.SoldiersType, hero.Power))];
        if (!Choices.Exists(hero => hero.HeroId == chosen)) chosen = InitialChoice;
        emptyHint.Active = Choices is [];
        heroScrollViewPro.ShowCells<TItem>(
            Choices.Count, ONE_ROW_COUNT, (item, index) => item.InitItem(Choices[index], chosen, Choose));
        heroScrollViewPro.ShowRow(Choices.FindIndex(hero => hero.HeroId == chosen) / ONE_ROW_COUNT);
    }

    void Choose(long heroId)
    {
        chosen = chosen == heroId && CanDeselect ? 0 : heroId;
        foreach (var item in heroScrollViewPro.SceneObject.AllBelow<TItem>()) item.updateMarks(chosen);
    }

    void Confirm()
    {
        OnChosen(chosen);
        Close();
    }
}
