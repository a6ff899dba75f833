using FormationGameData = Dizi.Game.Data.FormationGameData;
using Step = Game.Data.HeroGameData.oneKeyStarUpItemInfo;

namespace UI;

public sealed class UIHeroOneKeyUpStarData : PopupData
{
    /// <summary>Shared with the star page. The player's ticks are written into it.</summary>
    public List<Step> upStarList = [];

    /// <summary>Whether the plan only covers the lowest stars.</summary>
    public bool isOneKeyUpStar;
}

/// <summary>Buys stars for several heroes at once. Each can be excluded first.</summary>
[Popup("Hero/UIHeroEvolutionTips")]
public sealed class UIHeroOneKeyUpStar : HistoricPopupLayer
{
    [PopupField("Root/Scroll")] ExpandCircularScrollView list;
    [PopupField("Root/Btn")] SceneObject button;

    public override int PanelId { get; set; } = 70;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool PopBackEnabled => !IsWaiting;
    public override bool IgnoresBackKey => IsWaiting;

    static bool IsWaiting => MessageMgr.IsAnswerPending(typeof(HeroStepsQuickUpgradeAck));

    UIHeroOneKeyUpStarData Plan => (UIHeroOneKeyUpStarData)Data!;

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Title/CloseBtn").OnClick(() =>
        {
            if (!IsWaiting) Close();
        });
        button.OnClick(ConfirmUpgradeAll, unless: ReasonAgainst);
    }

    protected override void OnShown()
    {
        string key = Plan.isOneKeyUpStar ? "Hero_Starup_All" : "Hero_4Starup_All";
        sceneObject.Get<Text>("Root/Title/TitleText").Value = LocalizationMgr.Get(key);
        sceneObject.Get<Text>("Root/Dse_di/Text").Value = LocalizationMgr.Get($"{key}_Tips");
        list.ShowRows(Plan.upStarList.Count, (row, place) =>
            row.Get<UIHeroOneKeyUpStar_ScrollItem>().InitData(Plan.upStarList[place], place, UpdateItemSelect));
        list.ShowRow(0);

        // The confirmation needs to know who defends the arena, which may not have been requested yet.
        FormationGameData.I.RequestDefenseFormationInfo(openDefenseFormation: false);
    }

    Reason? ReasonAgainst()
    {
        if (IsWaiting) return "";
        return Plan.upStarList.Exists(step => step.isSelect) ? null : "Hero_choose";
    }

    void UpdateItemSelect(int childIndex, bool isSelect) =>
        Plan.upStarList[childIndex] = Plan.upStarList[childIndex] with { isSelect = isSelect };

    /// <summary>Buys the selected stars. Asks for confirmation if a hero to be spent is in use elsewhere.</summary>
    void ConfirmUpgradeAll()
    {
        var chosen = Plan.upStarList.FindAll(step => step.isSelect);
        var serving = chosen.SelectMany(step => step.costHeroList).Select(HeroGameData.I.GetHeroById).OfType<HeroData>()
            .Where(hero => hero.IsAssigned).Select(hero => LocalizationMgr.Get(hero.HeroCfg?.Name)).Distinct();
        string names = string.Join(LocalizationMgr.Get("Soldier_card_and"), serving);
        if (names == "")
            Raise(chosen);
        else
            UIMsgBox.Ask(
                LocalizationMgr.Get("PLAYER_settings_tips"), LocalizationMgr.Format("Hero_Starup_Serving", names), () => Raise(chosen));
    }

    static void Raise(List<Step> steps) => MessageMgr.Send(new HeroStepsQuickUpgradeReq
    {
        list = steps.ConvertAll(step => new QuickUpgradeItem { ID = step.mainHeroId, consumeID = [.. step.costHeroList] }),
    });
}

/// <summary>A row with the hero who gets the star, the heroes spent on it, and the result.</summary>
public sealed class UIHeroOneKeyUpStar_ScrollItem : Component
{
    const int MaxShown = 2;

    public SceneObject mainHeroItem, finalHeroItem, costHeroItem1, costHeroItem2;
    public Toggle markTab;

    public void InitData(Step info, int index, Action<int, bool> onTicked)
    {
        var heroes = HeroGameData.I;
        if (heroes.GetHeroById(info.mainHeroId) is not { HeroCfg: { } row } hero) return;

        int next = TableSet.Current.HeroAtStar(row, row.StarRating + 1);
        UIHeroNewUtils.SetHeroItemData(mainHeroItem, hero);
        UIHeroNewUtils.SetHeroItemData(finalHeroItem, heroes.GenVirtualHeroData(next, hero.Level));

        bool fits = info.costHeroList.Count <= MaxShown;
        foreach (var (place, card) in new[] { costHeroItem1, costHeroItem2 }.Index())
        {
            card.Active = fits && place < info.costHeroList.Count;
            if (card.Active)
                UIHeroNewUtils.SetHeroItemData(card, heroes.GetHeroById(info.costHeroList[place]));
        }

        markTab.Show(info.isSelect, isOn => onTicked(index, isOn));
    }
}
