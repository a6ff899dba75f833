namespace LocalServer;

/// <summary>How far the player has come: what opens features and research. The features of the stages and of the eras move it.</summary>
sealed class Progress
{
    /// <summary>The stage about to be played.</summary>
    public int Stage { get; set; } = 1;

    public int Era { get; set; }

    /// <summary>The fights lost for this stage since the last victory.</summary>
    public int LostInARow { get; set; }

    /// <summary>The player has been in a fight in which he could choose automatic ones.</summary>
    public bool KnowsAutoFights { get; set; }
}

static class ProgressSection
{
    extension(Player player)
    {
        public Progress Progress => player.Section<Progress>();

        /// <summary>Whether stage, castle and era open the feature with this unlock key. A key without a rule is closed.</summary>
        public bool IsOpen(string key) => player.Tables.UnlockRule(key) switch
        {
            null => false,
            { ChapterId: > 0 } rule => player.Progress.Era >= rule.ChapterId,
            var rule => player.Progress.Stage > rule.Level && player.Techs.CastleLevel >= rule.Hq,
        };
    }
}
