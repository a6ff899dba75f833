/*
 * Checks how the world's state reaches the disk and comes back: complete sections, saves
 * interrupted between files, locked files, renamed or unknown names, files of a later version, and
 * timed events. Chest and Barn are sections made for these tests. The usual path is to change a
 * section, save or restart, and compare what a newly loaded world or the JSON contains.
 * Interruptions are imitated by arranging the files by hand, with ".new" for the next content and
 * ".old" for the previous one.
 */
using System.Text.Json.Nodes;

namespace LocalServer.Tests;

public class SavingTests
{
    /// <summary>
    /// Being a record, it is compared by value, so a restored job can equal the one that was saved.
    /// </summary>
    sealed record Job(int Kind, long End);

    /// <summary>
    /// Combines the kinds of members that a section may have, among them a private field, a list
    /// without a setter, a tuple and a list of messages.
    /// </summary>
    sealed class Chest : IPlayerInitialized
    {
        readonly Dictionary<int, long> cards = [];

        /// <summary>
        /// Starts filled, so that loading has to replace the content: appending the saved [1, 2, 3]
        /// would give five slots.
        /// </summary>
        public List<int> Slots { get; } = [1, 2];
        public int Keys { get; set; } = 3;
        public Job? Job { get; set; }
        public (int Row, string Name) Place { get; set; }
        public List<MailTextArg> Arguments { get; } = [];
        public long Total => cards.Values.Sum();

        public void Add(int id, long count) => cards[id] = cards.GetValueOrDefault(id) + count;

        /// <summary>
        /// Runs when the section is first made. Running again after a restart would add another
        /// 100, and Total would be 205 instead of 105.
        /// </summary>
        public void Start(Player player) => Add(1, 100);
    }

    static TestPlayer NewPlayer() => TestPlayer.New(TestTables.Of());

    static string FileOf(TestPlayer player) => Path.Combine(player.World.Options.DataFolder, "characters", $"{player.Id}.json");

    [Fact]
    public void A_section_is_initialized_once_and_restored_completely()
    {
        var player = NewPlayer();
        var chest = player.Player.Section<Chest>();
        chest.Add(2, 5);
        chest.Slots.Add(3);
        // Zero differs from the initial 3, so the value comes back as 3 if it is left out of the
        // file.
        chest.Keys = 0;
        chest.Job = new Job(4, 99);
        chest.Place = (6, "six");
        chest.Arguments.Add(new MailTextArg { i32v = -7 });

        var again = player.Restart().Player.Section<Chest>();

        Assert.NotSame(chest, again);
        Assert.Equal((105, 0, new Job(4, 99), (6, "six"), -7), (again.Total, again.Keys, again.Job, again.Place, again.Arguments[0].i32v));
        Assert.Equal([1, 2, 3], again.Slots);
    }

    [Fact]
    public void Nothing_is_sent_before_its_change_is_on_the_disk()
    {
        var player = TestPlayer.New();
        var world = player.World;
        player.Grant(Amount.Gold(1_000_000));
        List<int> drawsOnDisk = [];
        // Opens the folder as a second world and counts the draws on the disk at the very moment
        // something is sent.
        void Look() => drawsOnDisk.Add(new World(world.Options).FindPlayer(player.Id)!.Draws.Count);
        var session = new Session(world, _ => Look(), Look);
        session.Enter(player.Player);

        // All three are posted before the single Step, so the draw, the web answer and the closing
        // fall into one step. Anything sent before the save would see no draw.
        world.Post(() => world.Handle(session, new RandomSoliderReq { id = 1 }));
        world.Post(() => world.Handle(new WebCall(LocalHost.EntrancePath), _ => Look()));
        world.Post(session.Close);
        world.Step();

        // Keeps the check below from passing on too few looks.
        Assert.True(drawsOnDisk.Count > 3);
        Assert.All(drawsOnDisk, count => Assert.Equal(1, count));
    }

    [Fact]
    public void A_character_whose_first_save_was_interrupted_is_created_again()
    {
        var player = NewPlayer();
        // Leaves only the ".new" file, without a "saving" note, so its content must not be taken
        // for a finished save.
        File.Move(FileOf(player), FileOf(player) + ".new");

        Assert.StartsWith("player", player.Restart().Player.Head.name);
    }

    /// <summary>Two characters change in one step, and the server is killed after the given number of file moves.</summary>
    [Theory]
    [InlineData(false, 0, false)]
    [InlineData(true, 0, true)]
    [InlineData(true, 1, true)]
    [InlineData(true, 2, true)]
    [InlineData(true, 3, true)]
    [InlineData(true, 4, true)]
    public void An_interrupted_save_of_several_files_is_applied_completely_or_not_at_all(bool isNoted, int moves, bool isDone)
    {
        var player = NewPlayer();
        var other = player.Another().LogIn();
        string[] files = [FileOf(player), FileOf(other)];
        // Each call saves for real and returns the text of both files, giving a matching pair with
        // 1 key and another with 2.
        var before = Change(1);
        var after = Change(2);

        foreach (var (file, old, next) in files.Zip(before, after))
        {
            File.WriteAllText(file, old);
            File.WriteAllText($"{file}.new", next);
        }

        if (isNoted)
        {
            // The note lists the files of one save, relative to the data folder. With it, the new
            // contents count and must be put in place; without it, the old ones stay.
            File.WriteAllText(
                Path.Combine(player.World.Options.DataFolder, "saving"), $"characters/{player.Id}.json\ncharacters/{other.Id}.json");
        }

        (string From, string To)[] swaps =
        [
            .. files.SelectMany(file => ((string, string)[])[(file, $"{file}.old"), ($"{file}.new", file)]),
        ];
        // Each file takes two moves, current to ".old" and then ".new" to current. After one move
        // the first file is missing altogether, and after three the second; after four both are
        // replaced.
        foreach (var (from, to) in swaps.Take(moves)) File.Move(from, to, overwrite: true);

        // Starting a world finishes the interrupted save or discards it.
        var world = new World(player.World.Options);

        Assert.Equal(isDone ? [2, 2] : [1, 1], new[] { player.Id, other.Id }.Select(id => world.FindPlayer(id)!.Section<Chest>().Keys));

        string[] Change(int keys)
        {
            foreach (var one in (TestPlayer[])[player, other]) one.Player.Section<Chest>().Keys = keys;
            player.World.Save();
            return [.. files.Select(File.ReadAllText)];
        }
    }

    [Fact]
    public void A_file_locked_by_another_program_is_replaced_later()
    {
        var player = NewPlayer();
        var other = player.Another().LogIn();
        File.Delete($"{FileOf(other)}.old");
        // A folder in the place of the ".old" file makes the move fail, much as a lock would.
        Directory.CreateDirectory($"{FileOf(other)}.old");
        Give(1);
        Assert.Equal((1, 1), Keys(player.World));

        // Nothing else is written until then, so that neither file gets ahead of the other.
        Give(2);
        // Read from memory: the posted change itself has to wait while the earlier save is
        // unfinished.
        Assert.Equal((1, 1), Keys(player.World));

        Directory.Delete($"{FileOf(other)}.old");
        // A new world finds 1 in both files, so the save that got stuck wasn't lost.
        Assert.Equal((1, 1), Keys(new World(player.World.Options)));
        Give(3);
        Assert.Equal((3, 3), Keys(new World(player.World.Options)));

        void Give(int keys)
        {
            // Both characters change in one posted action, so their files belong to the same save.
            player.World.Post(() => player.Player.Section<Chest>().Keys = other.Player.Section<Chest>().Keys = keys);
            player.World.Step();
        }

        (int, int) Keys(World world) =>
            (world.FindPlayer(player.Id)!.Section<Chest>().Keys, world.FindPlayer(other.Id)!.Section<Chest>().Keys);
    }

    [Fact]
    public void A_section_that_this_program_does_not_know_is_kept()
    {
        var player = NewPlayer();
        player.World.Save();
        var file = JsonNode.Parse(File.ReadAllText(FileOf(player)))!;
        file["Sections"]!["Dragon"] = new JsonObject { ["Age"] = 300 };
        File.WriteAllText(FileOf(player), $"{file}");

        // Changes a known section, so that the file is written anew and "Dragon" has to survive
        // that.
        player.Restart().Player.Head.name = "Marigold";
        player.World.Save();

        var sections = JsonNode.Parse(File.ReadAllText(FileOf(player)))!["Sections"]!;
        Assert.Equal(300, (int)sections["Dragon"]!["Age"]!);
        Assert.Equal("Marigold", $"{sections["UnifyPlayerHead"]!["name"]}");
    }

    [Formerly("Shed")]
    sealed class Barn
    {
        [Formerly("cows"), Formerly("oxen")]
        readonly Dictionary<Beast, int> beasts = [];

        [Formerly("Roof")]
        public List<Tile> Tiles { get; } = [];

        public int CountOf(Beast beast) => beasts[beast];
    }

    sealed class Tile
    {
        public int Row { get; set; }
    }

    enum Beast
    {
        /// <summary>
        /// Old files may call this value "Ox"; it is now saved as its number, 7.
        /// </summary>
        [Formerly("Ox")] Cow = 7,
    }

    [Fact]
    public void Renamed_members_are_found_and_unknown_ones_kept_at_any_depth()
    {
        var player = NewPlayer();
        player.World.Save();
        var file = JsonNode.Parse(File.ReadAllText(FileOf(player)))!;
        // Uses former names for the class, both members and the enum value, and adds unknown
        // members at two depths: "Moss" within a tile and "Owls" in the section.
        file["Sections"]!["Shed"] = JsonNode.Parse("""{ "oxen": { "Ox": 3 }, "Roof": [{ "Row": 1, "Moss": "green" }], "Owls": [2] }""");
        File.WriteAllText(FileOf(player), $"{file}");

        var barn = player.Restart().Player.Section<Barn>();
        Assert.Equal((3, 1), (barn.CountOf(Beast.Cow), barn.Tiles[0].Row));
        barn.Tiles[0].Row = 5;
        player.World.Save();

        var saved = JsonNode.Parse(File.ReadAllText(FileOf(player)))!["Sections"]!;
        Assert.Null(saved["Shed"]);
        // Current names replace the former ones, and unknown members follow the known ones of the
        // same object.
        Assert.Equal("""{"beasts":{"7":3},"Tiles":[{"Row":5,"Moss":"green"}],"Owls":[2]}""", saved["Barn"]!.ToJsonString());
    }

    [Fact]
    public void The_file_of_a_later_program_is_refused_and_left_alone()
    {
        // "Sections" is an array here and not the usual object, so the version has to be checked
        // before anything else is read.
        const string content = """{ "Version": 2, "Sections": ["written in another way"] }""";
        var player = NewPlayer();
        player.World.Save();
        File.WriteAllText(FileOf(player), content);

        Assert.Throws<NewerFileException>(() => new World(player.World.Options));

        Assert.Equal(content, File.ReadAllText(FileOf(player)));
    }

    [Fact]
    public void Timed_events_keep_their_order_and_values_and_an_equal_one_is_replaced()
    {
        Describing Named(int number) => new(new PlayerInfo { freeChangeNameTimes = number });
        var player = NewPlayer();
        var now = player.World.Now;
        player.Player.Schedule(Named(1), now.AddSeconds(10));
        player.Player.Schedule(Named(2), now.AddSeconds(20));
        player.Player.Schedule(Named(3), now.AddSeconds(25));
        // Equal to the first event although it is another object, so it replaces the one due after
        // 10 seconds. With the third cancelled, the second at 20 and this one at 30 remain.
        player.Player.Schedule(Named(1), now.AddSeconds(30));
        // Cancelling after the restart shows that events are still recognized by their content
        // once they have been loaded.
        player.Restart().Player.Cancel(Named(3));

        var agenda = player.Player.Section<Agenda>();

        Assert.Equal(now.AddSeconds(20).ToUnixTimeMilliseconds(), agenda.Next);
        Assert.Equal(
            [2, 1], [((Describing)agenda.Dequeue()).Info.freeChangeNameTimes, ((Describing)agenda.Dequeue()).Info.freeChangeNameTimes]);
        // Other events may be waiting, but none of these, the last of which was due after 30
        // seconds.
        Assert.InRange(agenda.Next, now.AddSeconds(31).ToUnixTimeMilliseconds(), long.MaxValue);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_timed_event_is_handled_when_it_is_due(bool whileDown)
    {
        var player = NewPlayer();
        var time = player.World.Now.AddSeconds(60);
        player.Player.Schedule(new LoggedIn(), time);
        player.Pass(59);
        // One second before its time, the event is still the next one waiting.
        Assert.Equal(time.ToUnixTimeMilliseconds(), player.Player.Section<Agenda>().Next);

        // Either way the last second passes. With the server down, the event has to be handled
        // when it starts again.
        if (whileDown)
            player.Restart(secondsDown: 1);
        else
            player.Pass(1);

        Assert.NotEqual(time.ToUnixTimeMilliseconds(), player.Player.Section<Agenda>().Next);
    }
}
