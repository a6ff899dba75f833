/*
 * Loads the saved games kept beside the tests with the current classes, and checks that each name
 * in them is still known and that the games play on as expected. Each folder directly under Saves
 * is one saved game and one case of the theories. Tests open a game through TestPlayer.Of, while
 * the search for missing names reads the JSON itself. For that, FilesIn finds the files,
 * SectionsIn parses one, and ClassOf turns a section's name into its class, which ReadAll uses to
 * load the section.
 */
using System.Text.Json.Nodes;
using System.Text.Json.Serialization.Metadata;
using Cfg;
using Game.Config;

namespace LocalServer.Tests;

/// <summary>
/// Saved games of earlier versions. If one fails after you have renamed something, put [Formerly("…")] on it; never change the files.
/// </summary>
public class EarlierSavesTests
{
    static readonly Type[] Classes = [.. typeof(World).Assembly.GetTypes(), .. typeof(IMessage).Assembly.GetTypes()];

    static string Saves => Path.Combine(Repo.Root, "tests", "LocalServer.Tests", "Saves");

    /// <summary>
    /// Only the folder's name is the test argument, so a new folder under Saves becomes a case of
    /// both theories without a change here.
    /// </summary>
    public static TheoryData<string> Names => [.. Directory.GetDirectories(Saves).Select(folder => Path.GetFileName(folder))];

    [Theory]
    [MemberData(nameof(Names))]
    public void An_earlier_saved_game_continues_and_contains_nothing_unknown(string name)
    {
        List<string> warnings = [];
        int thread = Environment.CurrentManagedThreadId;
        void Keep(LogLevel level, string text, string stack)
        {
            // Log.Written is shared by the whole process, and xUnit may run other test classes at
            // the same time. Comparing threads keeps their warnings out of this list.
            if (level == LogLevel.Warning && Environment.CurrentManagedThreadId == thread) warnings.Add(text);
        }

        // Must come before the world is made, or warnings raised while the files are opened would
        // be missed.
        Log.Written += Keep;
        var world = TestPlayer.Of(Path.Combine(Saves, name)).World;
        // Asks for each section by name, so that even one that nothing has used so far is turned
        // into its class and can report unknown members.
        foreach (string file in FilesIn(Path.Combine(Saves, name))) ReadAll(SectionsOf(world, file), file);
        Log.Written -= Keep;

        Assert.Empty(warnings);
    }

    /// <summary>A rename without <see cref="FormerlyAttribute"/> only fails a test if a saved game contains the old name.</summary>
    [Fact]
    public void Every_name_that_can_be_saved_appears_in_a_saved_game()
    {
        HashSet<string> names = [], found = [];
        var player = TestPlayer.New();
        player.SavedState();
        var (own, world) = (player.Player.Sections, player.World);
        // These are the player's own file, the letters kept apart from it, and the world's three
        // shared files.
        foreach (var sections in (Sections[])[own, own.Apart!, world.Shared, world.Alliances, world.Chats])
        {
            // With null as the value only "names" grows: this pass gathers what the current
            // classes can save, not what a file holds.
            foreach (var (name, _) in SectionsIn(sections.ToText())) CollectNames(ClassOf(name), null);
        }

        foreach (string file in FilesIn(Saves))
        {
            // A section under a former name leads to the same class, so its members count under
            // the current class name.
            foreach (var (name, section) in SectionsIn(File.ReadAllText(file))) CollectNames(ClassOf(name), section);
        }

        string[] missing = [.. names.Except(found).Order()];
        Assert.True(missing is [], $"""
            No saved game contains {string.Join(", ", missing)}.
            If you have renamed something, put [Formerly("…")] on it. If it is new, add a saved game: see docs/local-server.md.
            """);

        // Adds all names with which the type is saved to "names", and those that the value contains to "found".
        void CollectNames(Type type, JsonNode? value)
        {
            // The serializer's own description of the type, so the names compared are those
            // written to JSON, not those in the C# source.
            var info = SaveFormat.Json.GetTypeInfo(type);
            if (info.ElementType != null)
            {
                // An empty or absent collection still yields one null here. Without it, the names
                // of the element type would never be collected.
                foreach (var item in ItemsOf(value).DefaultIfEmpty()) CollectNames(info.ElementType, item);
                return;
            }

            // The names in messages are defined by the protocol.
            if (info.Kind != JsonTypeInfoKind.Object || type.IsAssignableTo(typeof(IMessage))) return;

            string name = "";
            foreach (var member in info.Properties.Where(member => !member.IsExtensionData))
            {
                // The former names of a member follow it. They have no getter, and count as the current name.
                if (member.Get != null) name = $"{type.Name}.{member.Name}";
                // False if an earlier value, or a former name of the same member, has already
                // added the name.
                bool isFirstVisit = names.Add(name);
                JsonNode? child = null;
                // A member saved as null counts as found, although child stays null.
                if (value?.AsObject().TryGetPropertyValue(member.Name, out child) == true) found.Add(name);
                // Ends the recursion for types that contain themselves: without a value, a member
                // is followed only on its first visit, and with one, the depth of the JSON is the
                // limit.
                if (isFirstVisit || child != null) CollectNames(member.PropertyType, child);
            }
        }

        // A dictionary is saved as a JSON object, whose keys are data and not names, so only its
        // values are followed.
        static IEnumerable<JsonNode?> ItemsOf(JsonNode? value) =>
            value is JsonObject map ? map.Select(item => item.Value) : value as JsonArray ?? [];
    }

    [Fact]
    public void The_first_saved_game_still_has_all_its_data()
    {
        var player = TestPlayer.Of(Path.Combine(Saves, "2026-12")).Player;

        Assert.Equal(("Marigold", 37, 1, 12), (player.Head.name, player.Progress.Stage, player.Progress.Era, player.Techs.CastleLevel));
    }

    [Fact]
    public void Letters_move_into_a_file_of_their_own_and_none_is_lost()
    {
        var player = TestPlayer.Of(Path.Combine(Saves, "2026-12-map"));
        string[] files = [player.Player.Sections.Path, player.Player.Sections.Apart!.Path];
        long[] letters = [.. player.Player.Mailbox.Letters.Select(letter => letter.mailID)];
        // Without any letters, the comparison below would pass without proving anything.
        Assert.NotEmpty(letters);

        player.World.Save();

        // A second world reads the folder anew, so the letters come from the disk and not from
        // memory.
        Assert.Equal(letters, new World(player.World.Options).FindPlayer(player.Id)!.Mailbox.Letters.Select(letter => letter.mailID));
        Assert.Equal([false, true], files.Select(file => File.ReadAllText(file).Contains("\"Mailbox\"")));
    }

    [Fact]
    public void Line_ups_marching_in_the_first_saved_game_with_a_map_return_home()
    {
        var player = TestPlayer.Of(Path.Combine(Saves, "2026-12-map"));
        Assert.Equal([MarchStage.Gathering, MarchStage.Fighting], player.Player.Marches.All.Select(march => march.Stage));
        long gold = player.Player.Assets.Gold;
        long crystal = player.Player.Assets[Cfg.AssetType.Vm, Cfg.CfgConst.CrystalId];

        player.Pass(1000);

        Assert.Empty(player.Player.Marches.All);
        Assert.Equal(
            (gold + 19, crystal + 390), (player.Player.Assets.Gold, player.Player.Assets[Cfg.AssetType.Vm, Cfg.CfgConst.CrystalId]));
    }

    [Fact]
    public void A_higher_power_formula_after_an_update_doesnt_count_as_growth()
    {
        var player = TestPlayer.Of(Path.Combine(Saves, "2026-12-arena"));
        var power = player.Feature<PowerFeature>();
        long earlier = player.Player.Section<PowerRecords>().Highest[PowerConst.TOTAL_POWER];
        long grown = GetPowerGained();
        // Makes sure that today's formula gives more than the saved record; otherwise the refresh
        // below would have nothing to ignore.
        Assert.True(power.Total(player.Player) > earlier);

        power.Refresh(player.Player);
        Assert.Equal(grown, GetPowerGained());

        // Three more castle levels are real growth, so the same refresh must now change the tally.
        player.Player.Techs.Levels[TechType.Castle] = player.Player.Techs.CastleLevel + 3;
        power.Refresh(player.Player);
        Assert.NotEqual(grown, GetPowerGained());

        long GetPowerGained() => player.Player.Eras.Tallies.GetValueOrDefault(Deed.PowerGained);
    }

    /// <summary>In old saves, a hero's power doesn't include their soldiers yet.</summary>
    [Theory]
    [MemberData(nameof(Names))]
    public void A_player_with_heroes_of_an_earlier_game_keeps_their_rank_among_the_neighbours(string name)
    {
        var player = TestPlayer.Of(Path.Combine(Saves, name));
        var heroes = player.Player.Heroes.All.ToList();
        Assert.All(heroes, hero => Assert.True(hero.power > hero.advPower));

        long now = player.Feature<PowerFeature>().Total(player.Player);
        // Takes the soldiers' share out again. With a total of 1000 and one hero with power 300
        // and advPower 200, the earlier total is 900.
        long earlier = now - heroes.Sum(hero => hero.power - hero.advPower);
        // A rank is the number of stronger neighbours, so more power can only lower it. From rank
        // 10, the player may end up anywhere from 7 to 10.
        Assert.InRange(RankOf(now), RankOf(earlier) - 3, RankOf(earlier));

        int RankOf(long power) => player.Feature<NeighbourFeature>().All.Count(other => other.PowerAt(player.World.Now).Total > power);
    }

    [Fact]
    public void Rallies_of_an_earlier_game_keep_their_targets()
    {
        var player = TestPlayer.Of(Path.Combine(Saves, "2026-12-rallies"));
        var running = player.World.Alliances.Peek<Rallies>().Running.Values;
        // Evaluated only in the assertion below, which therefore has to come before time passes
        // and the rallies end.
        var targets = running.Select(player.Feature<RallyTargetFeature>().Of);
        Assert.Equal([typeof(MonsterTarget), typeof(CityTarget), typeof(LineupTarget), typeof(BuildingTarget)],
            targets.Select(target => target.GetType()));

        for (int minute = 0; minute < 30; minute++) player.Pass(60);

        Assert.Empty(player.World.Alliances.Peek<Rallies>().Running);
        Assert.Equal(4, player.World.Alliances.Peek<Rallies>().History.Values.Sum(records => records.Count));
    }

    static string[] FilesIn(string folder) => Directory.GetFiles(folder, "*.json", SearchOption.AllDirectories);

    /// <summary>
    /// The file name tells whose sections it holds; any name but the three shared ones must be a
    /// player's ID, or parsing throws. Letters are asked for through the player's main sections
    /// too.
    /// </summary>
    static Sections SectionsOf(World world, string file) => Path.GetFileNameWithoutExtension(file) switch
    {
        "accounts" => world.Shared,
        "alliances" => world.Alliances,
        "chats" => world.Chats,
        var id => world.FindPlayer(long.Parse(id))!.Sections, // for the files in both characters/ and letters/
    };

    static JsonObject SectionsIn(string json) => JsonNode.Parse(json)!["Sections"]!.AsObject();

    /// <summary>
    /// Compares simple names without namespace, and the first match in Classes wins.
    /// </summary>
    static Type ClassOf(string section)
    {
        var found = Array.Find(Classes, type => type.Name == section || FormerlyAttribute.NamesOf(type).Contains(section));
        Assert.True(found != null, $"A saved game contains the section {section}, but no class has this current or former name.");
        return found;
    }

    static void ReadAll(Sections sections, string file)
    {
        // The class is known only at run time, so the generic Get is built by reflection. Looking
        // it up by name alone requires that Sections has a single public method called Get.
        foreach (var (name, _) in SectionsIn(File.ReadAllText(file)))
            typeof(Sections).GetMethod(nameof(Sections.Get))!.MakeGenericMethod(ClassOf(name)).Invoke(sections, [null]);
    }
}
