using Dizi.UIComponent;
using Game.Data;
using UI.Utils;
using UIComponent;

namespace Dizi.UI;

public partial class FormationBag
{
    protected readonly List<int> soldiers = [];
    readonly List<HeroData> heroes = [];

    /// <summary>The armies that a hero on the board leads: no second hero of them may be placed.</summary>
    readonly HashSet<int> ledArmies = [];
    readonly UICircularScrollView soldierList, heroList;
    bool hasHeroPage, soldiersByRarity = true, heroesByRarity = true;

    protected bool IsHeroPage { get; private set; }

    UICircularScrollView OpenList => IsHeroPage ? heroList : soldierList;

    public void RefreshBag()
    {
        if (!IsOpen) return;

        bool byRarity = IsHeroPage ? heroesByRarity : soldiersByRarity;
        panel.Child("Tittle_Shadow/Quality_Sort_Button").Active = byRarity;
        panel.Child("Tittle_Shadow/Level_Sort_Button").Active = !byRarity;
        panel.Child("BG_Head").Active = hasHeroPage;
        panel.Child("Soldier_Page_Button").Active = panel.Child("Hero_Page_Button_Choose").Active = IsHeroPage;
        panel.Child("Hero_Page_Button").Active = panel.Child("Soldier_Page_Button_Choose").Active = hasHeroPage && !IsHeroPage;
        panel.Child("Buttons").Active = panel.Child("HorizontalScroll").Active = !IsHeroPage;
        panel.Child("HorizontalScrollHero").Active = IsHeroPage;
        if (IsHeroPage)
            RefreshBagHero();
        else
            RefreshBagSoldier();
    }

    /// <summary>Scrolls just far enough to show the soldier at this place of the list.</summary>
    protected void LocateArmy(int index)
    {
        if (index >= 0 && index < soldiers.Count && IsOpen && !IsHeroPage) soldierList.Reveal(index);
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
        soldierList.Init(FormationCallBack);
        heroList.Init(FormationHeroCallBack);
        panel.Child("Soldier_Page_Button").OnClick(() => TurnTo(heroPage: false));
        panel.Child("Hero_Page_Button").OnClick(() => TurnTo(heroPage: true));
        panel.Child("Tittle_Shadow/Level_Sort_Button").OnClick(ClickBagSort);
        panel.Child("Tittle_Shadow/Quality_Sort_Button").OnClick(ClickBagSort);
    }

    void TurnTo(bool heroPage)
    {
        IsHeroPage = heroPage;
        RefreshBag();
    }

    void ClickBagSort()
    {
        if (IsHeroPage)
            heroesByRarity = !heroesByRarity;
        else
            soldiersByRarity = !soldiersByRarity;
        RefreshBag();
    }

    void RefreshBagSoldier()
    {
        Formation.GetFormationBagSoldiers(soldiers);
        soldiers.RemoveAll(id => CH<CArmy>.I(id) == null);
        soldiers.Sort((a, b) => Rank(b).CompareTo(Rank(a)));
        ShowPage(soldiers.Count, soldiers.Count, Formation.BagCapacity);

        (int, int) Rank(int id) => (soldiersByRarity ? CH<CArmy>.I(id)!.Rarity : CH<CArmy>.I(id)!.Quality, id);
    }

    void RefreshBagHero()
    {
        var placed = Formation.GetHeroIdListFormation();
        var all = GameData.I.HeroData.GetHaveHeroList();
        ledArmies.Clear();
        ledArmies.UnionWith(all.Where(hero => placed.Contains(hero.HeroId)).Select(hero => hero.ArmyId));
        heroes.Clear();
        heroes.AddRange(all.Where(hero => !placed.Contains(hero.HeroId)).OrderByDescending(Rank));
        ShowPage(heroes.Count, placed.Count, MenuOepnUtils.GetFormationUnlockHeroCount());

        (bool, int, int) Rank(HeroData hero) => (!ledArmies.Contains(hero.ArmyId), heroesByRarity ? hero.Quality : hero.Level, hero.ModelId);
    }

    void ShowPage(int cards, int count, int limit)
    {
        OpenList.ShowList(cards, keepPlace: true);
        OpenList.SceneObject.Parent!.Child("Empty").Active = cards == 0;
        panel.Get<Text>("Tittle_Shadow/FormationTitle").Value = $"{UIHelper.Colored($"{count}", "good")}/{limit}";
    }

    void FormationCallBack(SceneObject card, int number)
    {
        int armyId = soldiers[number - 1];
        ShowArmyCell(card, armyId, number - 1);
        card.Child("mask").Active = number - 1 == Lifted?.Index;
        card.Get<UIDrag>().Init(this, armyId, armyId);
    }

    void FormationHeroCallBack(SceneObject card, int number)
    {
        var hero = heroes[number - 1];
        bool isLed = ledArmies.Contains(hero.ArmyId), masked = isLed || number - 1 == Lifted?.Index;
        ShowHeroCell(card, hero, masked, locked: !masked && IsPartnerPlaced(hero));
        card.Get<UIDrag>().Init(this, hero.ArmyId, hero.HeroId, isLed ? hero.ArmyId : null);
    }
}
