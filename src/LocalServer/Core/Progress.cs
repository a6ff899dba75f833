namespace LocalServer;

/// <summary>The player's progress, which unlocks features and research.</summary>
sealed class Progress
{
    /// <summary>The stage to be played next.</summary>
    public int Stage { get; set; } = 1;

    public int Era { get; set; }

    /// <summary>Number of fights lost at this stage.</summary>
    public int LostInARow { get; set; }

    /// <summary>Whether the player has been in a fight that offered auto-fights.</summary>
    public bool KnowsAutoFights { get; set; }
}

static class ProgressSection
{
    extension(Player player)
    {
        public Progress Progress => player.Section<Progress>();

        /// <summary>
        /// Whether the player's era, or their stage and castle, unlock the feature with this key. A key without a rule stays locked.
        /// </summary>
        public bool IsOpen(string key) => player.Tables.UnlockRule(key) switch
        {
            null => false,
            { ChapterId: > 0 } rule => player.Progress.Era >= rule.ChapterId,
            var rule => player.Progress.Stage > rule.Level && player.Techs.CastleLevel >= rule.Hq,
        };
    }
}
