namespace UI;

/// <summary>Shows what pays for the next fight: today's remaining free fights, then tickets.</summary>
sealed class ArenaFightCost
{
    readonly SceneObject free, paid;
    readonly Text freeCount, freeTime, tickets;

    /// <param name="countPath">Path of the number of fights or tickets, below both "cont1" and "cont2".</param>
    /// <param name="buyPath">Path of the button that buys tickets, below "cont2".</param>
    public ArenaFightCost(SceneObject root, string countPath, string buyPath)
    {
        free = root.Child("cont1");
        freeCount = free.Get<Text>(countPath);
        freeTime = free.Get<Text>("time");

        paid = root.Child("cont2");
        tickets = paid.Get<Text>(countPath);
        paid.Child(buyPath).OnClick(ArenaTickets.Offer);
    }

    public void Show()
    {
        free.Active = ArenaTickets.IsNextFree;
        paid.Active = !free.Active;
        freeCount.Value = $"{ArenaTickets.FreeFights - ArenaGameData.I.ChallengeTimes}/{ArenaTickets.FreeFights}";
        tickets.Value = $"{ArenaTickets.Count}";
    }

    public void ShowTime() => freeTime.Value = ArenaClock.UntilFreeFights;
}
