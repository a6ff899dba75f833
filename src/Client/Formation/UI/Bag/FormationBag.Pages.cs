using Dizi.UIComponent;
using Game.Data;
using UI.Utils;
using UIComponent;

namespace Dizi.UI;

public partial class FormationBag
{
    protected readonly List<int> _soldiers = [];
    readonly List<HeroData> _heroDataList = [];

    /// <summary>The armies that a hero on the board leads: no second hero of them may be placed.</summary>
    readonly HashSet<int> _heroFormationArmyIdList = [];
    readonly UICircularScrollView _horizontalScroll, _horizontalScrollHero;
    bool _bOpenHeroSystem, _bSoldierQualitySort = true, _bHeroQualitySort = true;

    protected bool IsHeroPage { get; private set; }

    UICircularScrollView OpenList => IsHeroPage ? _horizontalScrollHero : _horizontalScroll;

    public void RefreshBag()
    {
        if (!IsOpen) return;

        bool byRarity = IsHeroPage ? _bHeroQualitySort : _bSoldierQualitySort;
        _barracksInfoObj.Child("Tittle_Shadow/Quality_Sort_Button").Active = byRarity;
        _barracksInfoObj.Child("Tittle_Shadow/Level_Sort_Button").Active = !byRarity;
        _barracksInfoObj.Child("BG_Head").Active = _bOpenHeroSystem;
        _barracksInfoObj.Child("Soldier_Page_Button").Active = _barracksInfoObj.Child("Hero_Page_Button_Choose").Active = IsHeroPage;
        _barracksInfoObj.Child("Hero_Page_Button").Active = _barracksInfoObj.Child("Soldier_Page_Button_Choose").Active = _bOpenHeroSystem && !IsHeroPage;
        _barracksInfoObj.Child("Buttons").Active = _barracksInfoObj.Child("HorizontalScroll").Active = !IsHeroPage;
        _barracksInfoObj.Child("HorizontalScrollHero").Active = IsHeroPage;
        if (IsHeroPage)
            RefreshBagHero();
        else
            RefreshBagSoldier();
    }

    /// <summary>Scrolls just far enough to show the soldier at this place of the list.</summary>
    protected void LocateArmy(int index)
    {
        if (index >= 0 && index < _soldiers.Count && IsOpen && !IsHeroPage) _horizontalScroll.Reveal(index);
    }

    /// <summary>Fills the cards in view again.</summary>
    protected void UpdateList()
    {
        if (IsOpen) OpenList.UpdateList();
    }

    /// <param name="index">Its place in the list; -1 for the card that follows the pointer.</param>
    protected virtual void ShowArmyCell(SceneObject card, int armyId, int index) => UIItemUtils.SetArmy(card, armyId, false);

    static void ShowHeroCell(SceneObject card, HeroData hero, bool masked = false, bool locked = false)
    {
        UIHeroNewUtils.SetHeroItemData(card, hero, "");
        card.Child("Item/mask").Active = masked;
        card.Child("Item/Lock").Active = locked;
    }

    static bool IsPartnerPlaced(HeroData hero) =>
        GameData.I.HeroData.GetHeroById(hero.IsSymbiont ? hero.SymbiontMajor : hero.SymbiontMinor)?.isInGameChapterFormation() == true;

    void BindPages()
    {
        _horizontalScroll.Init(FormationCallBack);
        _horizontalScrollHero.Init(FormationHeroCallBack);
        _barracksInfoObj.Child("Soldier_Page_Button").OnClick(() => TurnTo(heroPage: false));
        _barracksInfoObj.Child("Hero_Page_Button").OnClick(() => TurnTo(heroPage: true));
        _barracksInfoObj.Child("Tittle_Shadow/Level_Sort_Button").OnClick(ClickBagSort);
        _barracksInfoObj.Child("Tittle_Shadow/Quality_Sort_Button").OnClick(ClickBagSort);
    }

    void TurnTo(bool heroPage)
    {
        IsHeroPage = heroPage;
        RefreshBag();
    }

    void ClickBagSort()
    {
        if (IsHeroPage)
            _bHeroQualitySort = !_bHeroQualitySort;
        else
            _bSoldierQualitySort = !_bSoldierQualitySort;
        RefreshBag();
    }

    void RefreshBagSoldier()
    {
        Formation.GetFormationBagSoldiers(_soldiers);
        _soldiers.RemoveAll(id => CH<CArmy>.I(id) == null);
        _soldiers.Sort((a, b) => Rank(b).CompareTo(Rank(a)));
        ShowPage(_soldiers.Count, _soldiers.Count, Formation.BagCapacity);

        (int, int) Rank(int id) => (_bSoldierQualitySort ? CH<CArmy>.I(id)!.Rarity : CH<CArmy>.I(id)!.Quality, id);
    }

    void RefreshBagHero()
    {
        var placed = Formation.GetHeroIdListFormation();
        var all = GameData.I.HeroData.GetHaveHeroList();
        _heroFormationArmyIdList.Clear();
        _heroFormationArmyIdList.UnionWith(all.Where(hero => placed.Contains(hero.HeroId)).Select(hero => hero.ArmyId));
        _heroDataList.Clear();
        _heroDataList.AddRange(all.Where(hero => !placed.Contains(hero.HeroId)).OrderByDescending(Rank));
        ShowPage(_heroDataList.Count, placed.Count, MenuOepnUtils.GetFormationUnlockHeroCount());

        (bool, int, int) Rank(HeroData hero) => (!_heroFormationArmyIdList.Contains(hero.ArmyId), _bHeroQualitySort ? hero.Quality : hero.Level, hero.ModelId);
    }

    void ShowPage(int cards, int count, int limit)
    {
        OpenList.ShowList(cards, keepPlace: true);
        OpenList.SceneObject.Parent!.Child("Empty").Active = cards == 0;
        _barracksInfoObj.Get<Text>("Tittle_Shadow/FormationTitle").Value = $"{UIHelper.Colored($"{count}", "good")}/{limit}";
    }

    void FormationCallBack(SceneObject card, int number)
    {
        int armyId = _soldiers[number - 1];
        ShowArmyCell(card, armyId, number - 1);
        card.Child("mask").Active = number - 1 == Lifted?.Index;
        card.Get<UIDrag>().Init(this, armyId, armyId);
    }

    void FormationHeroCallBack(SceneObject card, int number)
    {
        var hero = _heroDataList[number - 1];
        bool isLed = _heroFormationArmyIdList.Contains(hero.ArmyId), masked = isLed || number - 1 == Lifted?.Index;
        ShowHeroCell(card, hero, masked, locked: !masked && IsPartnerPlaced(hero));
        card.Get<UIDrag>().Init(this, hero.ArmyId, hero.HeroId, isLed ? hero.ArmyId : null);
    }
}
