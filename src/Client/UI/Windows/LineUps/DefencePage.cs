namespace UI;

/// <summary>Lists all line-ups with heroes, and shows the strength of the one that would defend the city now.</summary>
sealed class DefencePage(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Facts")] SceneObject facts;
    [PopupField("Facts/Power")] Text power;
    [PopupField("List")] UIGrid cards;

    static LineUpGameData LineUps => LineUpGameData.I;

    public void Refresh()
    {
        var manned = LineUps.LineUpDataList.FindAll(lineup => LineUps.GetLineUpHeroData(lineup.index) != null);
        long strength = LineUps.StrongestAtHome?.combatPower ?? 0;
        facts.Active = manned is not [];
        power.Value = LocalizationMgr.Format("UNION_power", PublicFunc.FormatNumberThousands(strength));

        cards.Clear();
        foreach (var lineup in manned) ShowDefender(cards.AddItem<UIGridItem>().SceneObject, lineup);
    }

    static void ShowDefender(SceneObject card, Lineup lineup)
    {
        var leader = LineUps.GetLineUpHeroData(lineup.index)!;
        UIHeroNewUtils.SetHeroItemData(card.Child("HeroItem"), leader);
        card.Get<Text>("Attack/Text").Value = $"{leader.Power}";
        card.Get<FormationState>("State").SetState(lineup);
        card.Child("HeroItem/Item/Icon/Mask").Active = LineUpGameData.IsAway(lineup);
    }
}
