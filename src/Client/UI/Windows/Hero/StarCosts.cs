using Choice = Game.Data.HeroGameData.awakeData;

namespace UI;

/// <summary>The hero who gets the star, and the slots for those who are spent on it.</summary>
sealed class StarCosts(SceneObject root) : UIWidgetBase(root)
{
    const int MaxCosts = 3;

    /// <summary>Called with a hero's id when the player clicks them in a slot to take them back.</summary>
    public Action<long>? onRemoved;

    public SceneObject Rising => rootObj.Child("CostItems/tarItem");

    /// <param name="number">Number of the slot, from 1.</param>
    public SceneObject SlotOf(int number) => rootObj.Child($"CostItems/costItem{number}");

    public void Show(HeroData hero, CR8Hero row, Choice choice)
    {
        UIHeroNewUtils.SetHeroItemData(Rising.Child("HeroItemNew"), hero);

        var costs = TableSet.Current.StarCosts(row, hero.AwakeLv);
        for (int number = 1; number <= MaxCosts; number++)
        {
            SlotOf(number).Active = number <= costs.Count;
            if (number <= costs.Count)
                ShowCost(SlotOf(number), costs[number - 1], row, choice.costArr[number - 1]);
        }
    }

    void ShowCost(SceneObject place, StarCost cost, CR8Hero rising, long givenId)
    {
        var card = place.Child("HeroItemNew");
        var given = HeroGameData.I.GetHeroById(givenId);
        place.Child("addBG").Active = given == null;
        if (given == null)
        {
            StarCostCard.Show(card, cost, rising);
            place.OnClick(() => GotoCostItemAccess(cost, rising));
        }
        else
        {
            UIHeroNewUtils.SetHeroItemData(card, given);
            place.OnClick(() => onRemoved?.Invoke(givenId));
        }
    }

    static void GotoCostItemAccess(StarCost cost, CR8Hero rising)
    {
        const string tavern = "1";
        List<ComplementPopData> ways = [];
        if (cost.Kind != StarCostKind.SameFamily)
            HeroGameData.I.GetComplementPopDataByTypeId(tavern, ref ways);
        else if (CH<CR8Hero>.I(StarCostCard.RequiredHeroId(cost, rising)) is { } relative)
            ways = HeroSupply.SourcesOf(relative);

        if (ways is not [])
            PopupManager.I.ShowPanel<UIComplementPop>(new UIComplementPopData { popShowEnum = UIComplementPopEnum.Hero, datas = ways });
    }
}
