using Dizi.Game.Data;
using Dizi.UIComponent;
using HeroGameData = Dizi.Game.Data.HeroGameData;
using MainHeroData = Game.Data.HeroGameData;

namespace Dizi.UI;

/// <summary>
/// The camp of a screen with a board. Shows the soldiers and heroes that aren't placed, and handles drags between them and the board.
/// Uses the nodes of Level/Bag.xml. Merging is only supported by <see cref="LevelBag"/>.
/// </summary>
public partial class FormationBag : IFormationOperateBag, ICardDragTarget
{
    const float NewCardScale = 1.3f;
    const float MergeEffectSeconds = 3;

    protected readonly SceneObject root, _barracksInfoObj;
    readonly SceneObject barrackRedPoint, soldierTabRedPoint, heroTabRedPoint;

    readonly SceneObject composeEffect;
    int composeEffectTimer;

    readonly Slider heroSlider;
    readonly Text heroSliderTxt;

    readonly FormationPower shownPower;

    ClickGuard opened;

    /// <param name="power">The path of the text that shows the formation's power.</param>
    public FormationBag(SceneObject window, string power)
    {
        root = window;
        _barracksInfoObj = root.Child("Root/BarracksInfo");
        barrackRedPoint = root.Child("Root/Battle/Barracks/Red_node");
        heroSlider = root.Get<Slider>("Root/Battle/Barracks/DrawSlider");
        heroSliderTxt = root.Get<Text>("Root/Battle/Barracks/DrawSlider/Curr");
        shownPower = new FormationPower(root.Get<Text>(power));
        soldierTabRedPoint = Node("Soldier_Page_Button/Red_node");
        heroTabRedPoint = Node("Hero_Page_Button/Red_node");
        composeEffect = Node("composeEffect");
        cloneIconRoot = Node("CloneIcon");
        _catchingFormationCell = new FormationCellUI(root.Child("Root/CloneRoot/LevelIcon"));
        soldierList = Node("HorizontalScroll/ScrollView").Get<UICircularScrollView>();
        heroList = Node("HorizontalScrollHero/ScrollView").Get<UICircularScrollView>();

        root.Child("Root/Battle/Barracks").OnClick(StartFormation);
        Node("Buttons/Content/Button2").OnClick(ClickRecallSoldiers);
        Node("Close").OnClick(CloseFormation);
        BindPages();
        _barracksInfoObj.Active = false;
    }

    /// <summary>Fired by <see cref="StartFormation"/> with true, and by <see cref="CloseFormation"/> with false.</summary>
    public event Action<bool>? Toggled;

    /// <summary>False as soon as the bag starts to close, while it may still be visible.</summary>
    public bool IsOpen
    {
        get;
        private set
        {
            field = value;
            _barracksInfoObj.Get<CanvasGroup>().Touchable = value;
        }
    }

    public virtual bool AcceptsFreeCells => !IsOpen;

    protected static FormationGameData Formation => FormationGameData.I;

    static bool OwnsHeroes => MainHeroData.I.GetHaveHeroList().Count > 0;

    /// <summary>Reacts to changes of the board and the camp until <see cref="Detach"/> is called.</summary>
    public virtual void Attach()
    {
        Detach();
        InputMgr.I.SynthesisCtrl.OperateBag = this;
        Formation.OnFormationChanged += RefreshFormationChanged;
        Formation.OnFormationChanged += RefreshRedPoint;
        Formation.OnBagChanged += RefreshBag;
        Formation.OnBagChanged += RefreshRedPoint;
        Formation.OnBagComposed += OnComposeArmyInBag;
        Formation.OnFormationDeploy += OnFormationDeploy;
        Formation.OnFormationDismiss += OnFormationDismiss;
        EventMgr.RegisterEvent(TEventType.PlayerBattleFormationNtf, OnBattleFormationNtf, this);
        EventMgr.RegisterEvent(TEventType.RefreshHeroData, OnHeroesChanged, this);
        EventMgr.RegisterEvent(TEventType.ScreenLayoutChanged, FitScreen, this);
    }

    public virtual void Detach()
    {
        if (InputMgr.I.SynthesisCtrl.OperateBag == this) InputMgr.I.SynthesisCtrl.OperateBag = null;
        Formation.OnFormationChanged -= RefreshFormationChanged;
        Formation.OnFormationChanged -= RefreshRedPoint;
        Formation.OnBagChanged -= RefreshBag;
        Formation.OnBagChanged -= RefreshRedPoint;
        Formation.OnBagComposed -= OnComposeArmyInBag;
        Formation.OnFormationDeploy -= OnFormationDeploy;
        Formation.OnFormationDismiss -= OnFormationDismiss;
        EventMgr.UnregisterEvent(this);
    }

    /// <summary>Closes the bag without an animation. Its page and sort order stay as the player left them.</summary>
    public void ShowFormationBag()
    {
        _barracksInfoObj.Active = false;
        IsOpen = false;
        OnCatchCanceled();
        OnBattleFormationNtf();
    }

    public void StartFormation()
    {
        AudioMgr.Instance.PlaySound(GameAudioID.ui_panel_common_open);
        opened = ClickGuard.Now;
        composeEffect.Active = false;

        // The sheet slides up whenever it is activated. Deactivate it first, since it may still be sliding down.
        _barracksInfoObj.Active = false;
        _barracksInfoObj.Active = true;
        IsOpen = true;
        if (Screen.IsWide) _barracksInfoObj.Get<Animation>().Play("slide_in");
        Toggled?.Invoke(true);
        FormationViews.SwitchToBagPerspective();

        // The guide may point at something on the soldiers' page.
        if (WndMgr.IsPointing) IsHeroPage = false;
        RefreshBag();
        RefreshFormationPower();
        shownPower.HideChange();
    }

    public virtual void OnFreeCellClicked() => StartFormation();

    public void CloseFormation()
    {
        if (!IsOpen) return;

        if (Lifted != null) FormationBagExitDragMode();
        IsOpen = false;
        GameAudio.PlayAudioInQ5R8(AudioID.SearchClose);
        _barracksInfoObj.Get<Animation>().Play(Screen.IsWide ? "slide_out" : "slide_down");
        Toggled?.Invoke(false);
        FormationViews.SwitchBackOriginPerspective();
    }

    public void RefreshRedPoint()
    {
        var (soldier, hero) = GetRedDots();
        barrackRedPoint.Active = soldier || hero;
        soldierTabRedPoint.Active = soldier;
        heroTabRedPoint.Active = hero;
    }

    public void RefreshFormationPower() => shownPower.Refresh(tellsChange: false);

    /// <summary>Returns which pages have a red dot.</summary>
    protected virtual (bool Soldier, bool Hero) GetRedDots() =>
        (false, GameLevelMgr.I.CheckHaveHeroCanPutOnTeam());

    protected virtual void RefreshFormationChanged()
    {
        UpdateHeroSlider();
        shownPower.Refresh(tellsChange: IsOpen);
    }

    protected virtual void OnFormationDeploy(int posId) => BoardFeedback.Land(posId);

    protected SceneObject Node(string path) => _barracksInfoObj.Child(path);

    /// <summary>Asks for confirmation. Only use this if the player has nothing to lose, since Enter confirms it.</summary>
    protected static void Confirm(string question, Action action) => UIMsgBox.Push(
        EMsgBoxType.one, LocalizationMgr.Get("Army_Warehouse_text7"), question,
        new(LocalizationMgr.Get("MENU_confirm_cap"), action) { AcceptsEnter = true });

    /// <summary>Plays the burst of a merge over that node.</summary>
    protected void ShowComposeEffect(Transform over)
    {
        composeEffect.Transform.Position = UIHelper.CenterOf(over);
        composeEffect.Active = false;
        composeEffect.Active = true;
        NTimer.Destroy(composeEffectTimer);
        composeEffectTimer = NTimer.CountDown(MergeEffectSeconds, () => composeEffect.Alive?.Active = false);
    }

    static void ClickRecallSoldiers() => Confirm(LocalizationMgr.Get("Army_Warehouse_text13"), () =>
    {
        var result = Formation.RecallFormationSoldiers();
        if (result == RecallResult.NothingToRecall)
            BoardFeedback.ShowRefusal(LocalizationMgr.Get("Army_Warehouse_text10"));
        if (result == RecallResult.BagFull)
            BoardFeedback.ShowRefusal(LocalizationMgr.Get("Army_Warehouse_text11"));
    });

    /// <summary>The player can also get and improve heroes in windows on top of this screen.</summary>
    void OnHeroesChanged()
    {
        OnBattleFormationNtf();
        RefreshFormationPower();
        RefreshBag();
    }

    void OnBattleFormationNtf()
    {
        UpdateHeroSlider();
        RefreshRedPoint();
    }

    void FitScreen()
    {
        if (!IsOpen) return;

        RefreshBag();
        FormationViews.FitBagPerspective();
    }

    void UpdateHeroSlider()
    {
        int places = MenuOepnUtils.GetFormationUnlockHeroCount();
        int placed = Formation.GetHeroCountFormation();
        heroSlider.SceneObject.Active = OwnsHeroes;
        heroSlider.Max = places;
        heroSlider.Value = placed;
        heroSliderTxt.Value = $"{placed} / {places}";
    }

    void OnFormationDismiss(int posId, long unitId) => PresentCard(HeroGameData.SeverArmyId2ArmyId(unitId));

    void OnComposeArmyInBag(int armyId)
    {
        AudioMgr.Instance.PlaySound(GameAudioID.compound_succeend);
        if (PresentCard(armyId).Alive is { } card) ShowComposeEffect(card.Transform);
    }

    /// <summary>Scrolls to a soldier that has just arrived, and returns the card. Returns null if it isn't visible.</summary>
    SceneObject? PresentCard(int armyId)
    {
        int index = _soldiers.IndexOf(armyId);
        LocateArmy(index);
        if (!IsOpen || IsHeroPage || soldierList.GetCellGO(index).Alive is not { } card) return null;

        BoardFeedback.Pop(card.Child("Head").Transform, NewCardScale);
        return card;
    }
}
