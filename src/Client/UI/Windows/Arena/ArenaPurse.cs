namespace UI;

/// <summary>What pays for the next fight: the free ones that the day has left, then tickets.</summary>
sealed class ArenaPurse
{
    readonly SceneObject free, paid;
    readonly Text freeCount, freeTime, tickets;

    /// <param name="countPath">The number of fights or tickets, below both "cont1" and "cont2".</param>
    /// <param name="buyPath">The button that buys tickets, below "cont2".</param>
    public ArenaPurse(SceneObject root, string countPath, string buyPath)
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
