using static LocalServer.ConsoleFeature;

namespace LocalServer;

/// <summary>Console commands for tasks: those of the chapter, the day, the alliances' mobilization and events.</summary>
sealed class TaskCommandsFeature(World world, EraFeature eras, DayTaskFeature dayTasks, MobilizationFeature mobilization)
{
    const int EnoughForAnyTask = 10_000;

    /// <inheritdoc cref="GrowthCommandsFeature.Run"/>
    public GMAck? Run(Player player, List<string> args) => args switch
    {
        ["finishall", _] => FinishChapter(player),
        ["finishalldaily", _] => FinishAll(player),
        ["createQuest", _] => dayTasks.Exchange(player) ? Done("task") : Refusal("There is no task that could be replaced."),
        ["movenextday", _] => ResetTasks(player),
        ["nexteventday", _] => AdvanceEvents(),
        ["resetmobilizequest", _] => Mobilize(() => BeginMobilization(player)),
        ["finishallmobilizequest", _] => Mobilize(() => mobilization.FinishAll(player)),
        ["updateplayerscore", _, var text] when int.TryParse(text, out int points) =>
            Mobilize(() => mobilization.SetPoints(player, points)),
        ["mobilizesettlement", _] => Mobilize(mobilization.Settle),
        _ => null,
    };

    GMAck FinishChapter(Player player)
    {
        eras.MakeAllClaimable(player);
        return Done("tasks");
    }

    /// <summary>Counts every deed often enough to finish the daily tasks.</summary>
    static GMAck FinishAll(Player player)
    {
        foreach (var deed in Enum.GetValues<Deed>()) player.Raise(new DeedDone(deed, EnoughForAnyTask));
        return Done("tasks");
    }

    /// <summary>Starts a new day of tasks, and a new week of the alliance's tasks.</summary>
    GMAck ResetTasks(Player player)
    {
        player.AllianceTasks.Periods.Clear();
        dayTasks.EndDay(player);
        return Done("day");
    }

    /// <summary>Moves the start of all events back by a day, so that they advance, end and close without a wait.</summary>
    GMAck AdvanceEvents()
    {
        world.Shared.Get<Opening>().Milliseconds -= TimeSpan.MillisecondsPerDay;
        foreach (var player in world.Players)
        {
            foreach (int row in player.Events.Opened.Keys) player.Events.Opened[row]--;
            foreach (var run in player.Events.Runs.Values) run.StartDay--;
            player.Raise(new DayOfEventsBegun());
        }

        return Done("day");
    }

    /// <summary>Starts a round for everyone. If one is already running, the player gets new tasks instead.</summary>
    void BeginMobilization(Player player)
    {
        if (mobilization.IsRunning)
            mobilization.Renew(player);
        else
            mobilization.Begin();
    }

    static GMAck Mobilize(Action step)
    {
        step();
        return Done("");
    }
}
