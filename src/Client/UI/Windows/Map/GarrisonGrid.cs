namespace UI;

/// <summary>Three slots for troops that help to defend a city.</summary>
sealed class GarrisonGrid(SceneObject root)
{
    const int Places = 3;

    /// <param name="mayLeave">Whether a troop gets a button that sends it home.</param>
    public void Show(IReadOnlyList<RallyTroopDetail> troops, Predicate<RallyTroopDetail> mayLeave, Action<RallyTroopDetail> onLeave)
    {
        root.Active = troops.Count > 0;

        // If there are more than three, prefer those with a button.
        troops = [.. troops.OrderByDescending(troop => mayLeave(troop))];
        for (int place = 0; place < Places; place++)
        {
            var cell = root.Child($"BG/Item{place + 1}");
            bool isTaken = place < troops.Count;
            cell.Child("None").Active = !isTaken;
            cell.Child("Item").Active = isTaken;
            if (isTaken) Fill(cell.Child("Item"), troops[place], mayLeave(troops[place]), onLeave);
        }
    }

    static void Fill(SceneObject cell, RallyTroopDetail troop, bool mayLeave, Action<RallyTroopDetail> onLeave)
    {
        cell.Get<Text>("Attack/Text").Value = PublicFunc.FormatNumberThousands(troop.combatPower);
        if (troop.heros is [var leader, ..])
            UIHeroNewUtils.SetData(cell.Child("Icon/HeroItemNew"), leader.cfgID, leader.level, leader.star);

        var leave = cell.Child("Close");
        leave.Active = mayLeave;
        leave.OnClick(() => onLeave(troop));
    }
}
