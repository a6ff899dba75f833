using Dizi.Game.Data;
using Dizi.UIComponent;
using UI.Utils;
using UIComponent;
using MainData = Game.Data.GameData;

namespace Dizi.UI;

/// <summary>
/// The camp of a screen with a board: the soldiers and heroes that are not placed, and the drags between them and the board.
/// Its nodes are those of Level/Bag.xml. This plain bag merges nothing; <see cref="LevelBag"/> adds that.
/// </summary>
public partial class FormationBag : IFormationOperateBag, ICardDragTarget
{
    const float EffectSeconds = 3;

    protected readonly SceneObject root, _barracksInfoObj;
    readonly SceneObject _barracksBtn, _composeEffect;
    readonly Text _powerText;
    int _composeEffectTimer;

    /// <param name="power">The path of the text that shows the formation's power.</param>
    public FormationBag(SceneObject window, string power)
    {
        root = window;
        _barracksInfoObj = root.Child("Root/BarracksInfo");
        _barracksBtn = root.Child("Root/Battle/Barracks");
        _powerText = root.Get<Text>(power);
        _composeEffect = _barracksInfoObj.Child("composeEffect");
        cloneIconRoot = _barracksInfoObj.Child("CloneIcon");
        _catchingFormationCell = new FormationCellUI(root.Child("Root/CloneRoot/LevelIcon"));
        _horizontalScroll = _barracksInfoObj.Get<UICircularScrollView>("HorizontalScroll/ScrollView");
        _horizontalScrollHero = _barracksInfoObj.Get<UICircularScrollView>("HorizontalScrollHero/ScrollView");

        _barracksBtn.OnClick(StartFormation);
        _barracksInfoObj.Child("Buttons/Content/Button2").OnClick(ClickRecallSoldiers);
        BindPages();
        _barracksInfoObj.Child("Close").OnClick(CloseFormation);
        _barracksInfoObj.Active = false;
    }

    /// <summary>The bag has opened (true) or closed: the screen swaps its own panels.</summary>
    public event Action<bool>? Toggled;

    public bool IsOpen => _barracksInfoObj.Active;

    protected static FormationGameData Formation => GameData.FormationData;

    static bool OwnsHeroes => MainData.I.HeroData.GetHaveHeroList().Count > 0;

    /// <summary>Follows the board and the camp until <see cref="Detach"/>.</summary>
    public virtual void Attach()
    {
        Detach();
        InputMgr.I.SynthesisCtrl?.OperateBag = this;
        Formation.OnFormationChanged += RefreshFormationChanged;
        Formation.OnBagChanged += RefreshBag;
        Formation.OnBagComposed += OnComposeArmyInBag;
        Formation.OnFormationDismiss += OnFormationDismiss;
        EventMgr.RegisterEvent(TEventType.PlayerBattleFormationNtf, UpdateBagButton, this);
    }

    public virtual void Detach()
    {
        if (InputMgr.I.SynthesisCtrl is { } board && board.OperateBag == this) board.OperateBag = null;
        Formation.OnFormationChanged -= RefreshFormationChanged;
        Formation.OnBagChanged -= RefreshBag;
        Formation.OnBagComposed -= OnComposeArmyInBag;
        Formation.OnFormationDismiss -= OnFormationDismiss;
        EventMgr.UnregisterEvent(this);
    }

    /// <summary>Begins a showing of the screen with the bag closed. Page and order stay as the player left them.</summary>
    public virtual void ShowFormationBag()
    {
        _bOpenHeroSystem = OwnsHeroes || MenuOepnUtils.CheckFuncOpenState("Hero_System_OpenLevel");
        _barracksInfoObj.Active = false;
        OnCatchCanceled();
        UpdateBagButton();
    }

    public void StartFormation()
    {
        AudioMgr.Instance.PlaySound(GameAudioID.ui_panel_common_open);
        _barracksInfoObj.Active = true;
        _composeEffect.Active = false;
        Toggled?.Invoke(true);
        FormationViews.SwitchToBagPerspective();
        RefreshBag();
        RefreshFormationPower();
    }

    public void CloseFormation()
    {
        _barracksInfoObj.Active = false;
        Toggled?.Invoke(false);
        FormationViews.SwitchBackOriginPerspective();
    }

    /// <summary>The gauge of hero places and the red dots.</summary>
    public void UpdateBagButton()
    {
        int places = MenuOepnUtils.GetFormationUnlockHeroCount(), placed = Formation.GetHeroCountFormation();
        var gauge = _barracksBtn.Get<Slider>("DrawSlider");
        gauge.SceneObject.Active = OwnsHeroes;
        (gauge.Max, gauge.Value) = (places, placed);
        _barracksBtn.Get<Text>("DrawSlider/Curr").Value = $"{placed} / {places}";
        RefreshRedPoint();
    }

    public void RefreshRedPoint()
    {
        var (soldier, hero) = WaitingForPlace();
        _barracksBtn.Child("Red_node").Active = soldier || hero;
        _barracksInfoObj.Child("Soldier_Page_Button/Red_node").Active = soldier;
        _barracksInfoObj.Child("Hero_Page_Button/Red_node").Active = hero;
    }

    public void RefreshFormationPower() => _powerText.Value = UIStringUtils.ExchangeValue(Formation.GetFormationSoldiersPower(), 1);

    /// <summary>The pages that wear a red dot.</summary>
    protected virtual (bool Soldier, bool Hero) WaitingForPlace() => (false, GameLevelMgr.I.CheckHaveHeroCanPutOnTeam());

    protected virtual void RefreshFormationChanged() => RefreshFormationPower();

    protected static void Confirm(string question, Action action) => UIMsgBox.Push(
        EMsgBoxType.one, LocalizationMgr.Get("Army_Warehouse_text7"), question, new(LocalizationMgr.Get("MENU_confirm_cap"), action));

    static void ClickRecallSoldiers() => Confirm(LocalizationMgr.Get("Army_Warehouse_text13"), () =>
    {
        var result = Formation.RecallFormationSoldiers();
        if (result == RecallResult.NothingToRecall) FloatTips.FloatMsg(LocalizationMgr.Get("Army_Warehouse_text10"));
        if (result == RecallResult.BagFull) FloatTips.FloatMsg(LocalizationMgr.Get("Army_Warehouse_text11"));
    });

    void OnFormationDismiss(int posId, long unitId) => LocateArmy(_soldiers.IndexOf(HeroGameData.SeverArmyId2ArmyId(unitId)));

    void OnComposeArmyInBag(int armyId)
    {
        AudioMgr.Instance.PlaySound(GameAudioID.compound_succeend);
        int index = _soldiers.IndexOf(armyId);
        LocateArmy(index);
        if (_horizontalScroll.GetCellGO(index).Alive is not { } card) return;

        _composeEffect.Transform.Position = UIHelper.CenterOf(card.Transform);
        _composeEffect.Active = false;
        _composeEffect.Active = true;
        NTimer.Destroy(_composeEffectTimer);
        _composeEffectTimer = NTimer.CountDown(EffectSeconds, () => _composeEffect.Alive?.Active = false);
    }
}
