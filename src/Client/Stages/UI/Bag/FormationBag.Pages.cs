using Dizi.UIComponent;

namespace Dizi.UI;

// The bag's two pages, of soldiers and of heroes, and the order of the cards on them.
public partial class FormationBag
{
    const float NewPageScale = .94f;

    /// <summary>Number of soldiers per row. On a wide screen, they are larger.</summary>
    const int Columns = 6, WideColumns = 5;

    protected readonly List<int> _soldiers = [];
    readonly List<HeroData> freeHeroes = [];

    /// <summary>Armies that are led by a hero on the board. No second hero with the same army can be placed.</summary>
    readonly HashSet<int> ledArmies = [];
    readonly UICircularScrollView soldierList, heroList;
    bool soldierQualitySort = true, heroQualitySort = true;

    protected bool IsHeroPage { get; private set; }

    UICircularScrollView OpenList => IsHeroPage ? heroList : soldierList;

    public void RefreshBag()
    {
        if (!IsOpen) return;

        if (Lifted == null) soldierList.SetColumns(Screen.IsWide ? WideColumns : Columns);

        ShowTabs();
        ShowSorting();
        Node("Buttons").Active = !IsHeroPage;
        Node("HorizontalScroll").Active = !IsHeroPage;
        Node("HorizontalScrollHero").Active = IsHeroPage;
        Node("Tittle_Shadow/Soldiers").Active = !IsHeroPage;
        Node("Tittle_Shadow/Heroes").Active = IsHeroPage;

        if (IsHeroPage)
            RefreshBagHero();
        else
            RefreshBagSoldier();
    }

    /// <summary>Scrolls just far enough to show the soldier at this place of the list.</summary>
    protected void LocateArmy(int index)
    {
        if (index >= 0 && index < _soldiers.Count && IsOpen && !IsHeroPage) soldierList.Reveal(index);
    }

    /// <summary>Refreshes the visible cards.</summary>
    protected void UpdateList()
    {
        if (IsOpen) OpenList.UpdateList();
    }

    /// <param name="index">Its place in the list; -1 for the card that follows the pointer.</param>
    protected virtual void ShowArmyCell(SceneObject card, int armyId, int index) => UIItemUtils.SetArmy(card, armyId);

    static void ShowHeroCell(SceneObject card, HeroData hero, bool masked = false, bool locked = false)
    {
        UIHeroNewUtils.SetHeroItemData(card, hero);
        card.Child("Item/mask").Active = masked;
        card.Child("Item/Lock").Active = locked;
    }

    static bool IsPartnerPlaced(HeroData hero)
    {
        var partner = hero.IsSymbiont ? hero.SymbiontMajor : hero.SymbiontMinor;
        return HeroGameData.I.GetHeroById(partner)?.isInGameChapterFormation() == true;
    }

    void BindPages()
    {
        soldierList.Init(FormationCallBack);
        heroList.Init(FormationHeroCallBack);
        Node("Soldier_Page_Button").OnClick(ClickSoldierPage);
        Node("Hero_Page_Button").OnClick(ClickHeroPage);
        Node("Tittle_Shadow/Level_Sort_Button").OnClick(ClickBagSort);
        Node("Tittle_Shadow/Quality_Sort_Button").OnClick(ClickBagSort);
    }

    void ClickSoldierPage() => SwitchTo(heroPage: false);

    void ClickHeroPage() => SwitchTo(heroPage: true);

    void SwitchTo(bool heroPage)
    {
        IsHeroPage = heroPage;
        RefreshBag();
        BoardFeedback.Pop(OpenList.Transform, NewPageScale);
    }

    void ClickBagSort()
    {
        if (IsHeroPage)
            heroQualitySort = !heroQualitySort;
        else
            soldierQualitySort = !soldierQualitySort;
        SwitchTo(IsHeroPage);
    }

    /// <summary>
    /// Shows the tabs once the player has heroes or has unlocked them. The tab of the current page is only a picture, the other one is a
    /// button.
    /// </summary>
    void ShowTabs()
    {
        bool hasHeroes = OwnsHeroes || MenuOepnUtils.CheckFuncOpenState("Hero_System_OpenLevel");
        Node("BG_Head").Active = hasHeroes;
        Node("Hero_Page_Button_Choose").Active = IsHeroPage;
        Node("Soldier_Page_Button").Active = IsHeroPage;
        Node("Soldier_Page_Button_Choose").Active = hasHeroes && !IsHeroPage;
        Node("Hero_Page_Button").Active = hasHeroes && !IsHeroPage;
    }

    void ShowSorting()
    {
        bool byRarity = IsHeroPage ? heroQualitySort : soldierQualitySort;
        Node("Tittle_Shadow/Quality_Sort_Button").Active = byRarity;
        Node("Tittle_Shadow/Level_Sort_Button").Active = !byRarity;
    }

    void RefreshBagSoldier()
    {
        Formation.GetFormationBagSoldiers(_soldiers);
        _soldiers.RemoveAll(id => CH<CArmy>.I(id) == null);
        _soldiers.Sort((a, b) => Rank(b).CompareTo(Rank(a)));
        ShowPage(_soldiers.Count, _soldiers.Count, Formation.BagCapacity);

        (int, int) Rank(int id) => (soldierQualitySort ? CH<CArmy>.I(id)!.Rarity : CH<CArmy>.I(id)!.Quality, id);
    }

    void RefreshBagHero()
    {
        var placed = Formation.GetHeroIdListFormation();
        var all = HeroGameData.I.GetHaveHeroList();
        ledArmies.Clear();
        ledArmies.UnionWith(all.Where(hero => placed.Contains(hero.HeroId)).Select(hero => hero.ArmyId));
        freeHeroes.Clear();
        freeHeroes.AddRange(all.Where(hero => !placed.Contains(hero.HeroId)).OrderByDescending(Rank));
        ShowPage(freeHeroes.Count, placed.Count, MenuOepnUtils.GetFormationUnlockHeroCount());

        // Heroes whose army is already on the board can't be placed, so they come last.
        (bool, int, int) Rank(HeroData hero) =>
            (!ledArmies.Contains(hero.ArmyId), heroQualitySort ? hero.Quality : hero.Level, hero.ModelId);
    }

    void ShowPage(int cards, int count, int limit)
    {
        OpenList.ShowList(cards, keepPlace: true);
        OpenList.SceneObject.Parent!.Child("Empty").Active = cards == 0;
        Node("Tittle_Shadow/FormationTitle").Get<Text>().Value = $"{UIHelper.Colored($"{count}", "good")}/{limit}";
    }

    void FormationCallBack(SceneObject card, int number)
    {
        int index = number - 1;
        int armyId = _soldiers[index];
        ShowArmyCell(card, armyId, index);
        card.Child("mask").Active = index == Lifted?.Index;
        card.Get<UIDrag>().Init(this, index, armyId, armyId);
    }

    void FormationHeroCallBack(SceneObject card, int number)
    {
        int index = number - 1;
        var hero = freeHeroes[index];
        bool masked = ledArmies.Contains(hero.ArmyId) || index == Lifted?.Index;
        ShowHeroCell(card, hero, masked, locked: !masked && IsPartnerPlaced(hero));
        card.Get<UIDrag>().Init(this, index, hero.ArmyId, hero.HeroId);
    }
}
