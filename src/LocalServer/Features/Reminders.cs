namespace LocalServer;

/// <summary>
/// One-line messages about what has just happened to a player, with texts from <see cref="CReminderTips"/>. Players who are offline miss
/// them, unlike letters and reports.
/// </summary>
static class Reminders
{
    extension(Player player)
    {
        public void Remind(SelfProcessTp kind, params string[] args) => player.Send(new SelfProcessNtf { tp = kind, args = [.. args] });

        /// <summary>Sends a message about one of the player's line-ups, and what it has gained.</summary>
        public void Remind(SelfProcessTp kind, March march, params IEnumerable<Amount> gains) =>
            player.Remind(kind, [$"{march.Lineup + 1}", .. gains.Select(gain => $"{gain.Typ}-{gain.Id}-{gain.Val}")]);
    }
}
