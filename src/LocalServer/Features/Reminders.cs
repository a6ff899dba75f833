namespace LocalServer;

/// <summary>
/// One line on what has just happened to a player, worded by the rows of <see cref="CReminderTips"/>. If he is away, he misses it; letters
/// and reports wait for him.
/// </summary>
static class Reminders
{
    extension(Player player)
    {
        public void Remind(SelfProcessTp kind, params string[] args) => player.Send(new SelfProcessNtf { tp = kind, args = [.. args] });

        /// <summary>Writes one line about one of the player's line-ups, with what it brings.</summary>
        public void Remind(SelfProcessTp kind, March march, params IEnumerable<Amount> gains) =>
            player.Remind(kind, [$"{march.Lineup + 1}", .. gains.Select(gain => $"{gain.Typ}-{gain.Id}-{gain.Val}")]);
    }
}
