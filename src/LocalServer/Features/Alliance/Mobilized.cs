namespace LocalServer;

/// <summary>The player's tasks in the last round in which they took part.</summary>
sealed class Mobilized
{
    public int Round { get; set; }
    public List<MobilizedTask> Tasks { get; set; } = [];

    /// <summary>The milestones that the player has claimed.</summary>
    public HashSet<int> Milestones { get; set; } = [];

    public MobilizedTask? Find(int row) => Tasks.Find(task => task.Row == row);
}

sealed class MobilizedTask
{
    public int Row { get; set; }
    public long Progress { get; set; }
    public bool IsClaimed { get; set; }
}

static class MobilizationSection
{
    extension(Player player)
    {
        public Mobilized Mobilized => player.Section<Mobilized>();
    }
}
