/*
 * Makes single files unwritable and compares what clients receive with what is on the disk and in
 * memory. Fill blocks the character file of one player and MakeRoom frees it again, while
 * ReadSavedFile and ResultOf supply the two sides of the comparison. The first test moves the
 * failure through a whole session. The others check that a failure for one player leaves the
 * other's answers and notices intact, and that a new character is refused when the accounts can't
 * be written.
 */
namespace LocalServer.Tests;

/// <summary>Everything the client was told is on the disk, and changes that couldn't be saved are undone.</summary>
public class DiskTests
{
    /// <summary>
    /// Sent in this order by one player, so later requests meet the state left by earlier ones. The
    /// position in this array is the theory's argument, and a new entry adds a case by itself.
    /// </summary>
    static readonly IMessage[] Play =
    [
        new FormationComposeReq { srcPos = 1, destPos = 2 },
        new AdventureStageFinishReq { process = new() { pass = true, curStage = 1 } },
        new RandomSoliderReq { id = 1 },
        new PlayerNewGuidReq { id = "7" },
        new ChangeBiographyReq { biography = "Here I am." },
        new HeroLockReq { @lock = true },
        new ChangeNameReq { name = "Marigold" },
        new AutoCollectGetReq(),
    ];

    public static TheoryData<int> Places => [.. Enumerable.Range(0, Play.Length)];

    /// <summary>During one request of a short session, the disk is full.</summary>
    [Theory]
    [MemberData(nameof(Places))]
    public void If_any_write_fails_the_answers_still_match_what_is_on_disk(int failing)
    {
        var player = TestPlayer.New();
        player.Grant(Amount.Gold(100_000));
        player.World.Save();
        for (int i = 0; i < Play.Length; i++)
        {
            // Read anew for each request, since earlier ones may have changed the file.
            string before = ReadSavedFile(player);
            if (i == failing) Fill(player);
            player.Send(Play[i]);
            bool changes = before != ReadSavedFile(player);
            bool isRefused = player.Names.Contains(nameof(ErrCodeNtf));

            // Holds after a failed write only if the change in memory was undone.
            Assert.Equal(ReadSavedFile(player), player.Player.Sections.ToText());
            Assert.False(changes && isRefused);
            // Messages without a result code are left out. The others must carry the server data
            // error exactly when the request was refused.
            Assert.All(player.Received.Where(message => ResultOf(message) != null), answer =>
                Assert.Equal(isRefused, ResultOf(answer) == ErrCodeServerData));
            if (i != failing) continue;

            // Once there is room, the same request works.
            MakeRoom(player);
            player.Send(Play[i]);
            // A request refused for lack of room must change the file now. One that wasn't refused
            // had nothing to write, so its repetition must leave the file as it was.
            Assert.Equal(isRefused, before != ReadSavedFile(player));
            Assert.DoesNotContain(nameof(ErrCodeNtf), player.Names);
        }
    }

    [Fact]
    public void One_file_that_cant_be_written_doesnt_stop_others_from_being_saved()
    {
        var player = TestPlayer.New();
        var other = player.Another().LogIn();
        // Saved before the folder is blocked, so the only change at stake for this player is the
        // new name.
        player.World.Save();
        Fill(player);

        player.World.Post(() => player.Player.Head.name = "Marigold");
        other.Send(new ChangeBiographyReq { biography = "Here I am." });

        Assert.Equal(ErrCodeSuccess, other.Got<ChangeBiographyAck>().errCode);
        Assert.Contains("Here I am.", ReadSavedFile(other));
        // The name was set in memory and couldn't be written, so it must have been taken back.
        Assert.NotEqual("Marigold", player.Player.Head.name);
    }

    [Fact]
    public void A_notice_withheld_by_a_failed_save_is_sent_again()
    {
        var player = TestPlayer.New();
        var other = player.Another().LogIn().Reach(9);
        other.Grant(Amount.Hero(1005001));
        other.Send(new NewMapCityReq());
        player.World.Save();
        Fill(player);

        player.World.Post(() => player.Player.Head.name = "Marigold");
        // The destination is relative to the city, so the test doesn't depend on where the city
        // was placed.
        other.Send(new NewTroopReq { action = MarchActMove, endCoord = other.Player.City.Place!.Moved(20, 0) });

        Assert.Equal(ErrCodeSuccess, other.Got<NewTroopAck>().errCode);
        // A successful answer alone isn't enough. The notice that shows the troop must arrive too,
        // although the save of the other player's file failed.
        Assert.Contains(other.Got<EntitiesNtf>().entities, entity => entity.PlayerTroop != null);
    }

    [Fact]
    public void A_character_that_cant_be_saved_isnt_created_and_the_player_is_told_why()
    {
        var player = TestPlayer.New();
        // Blocks the accounts file instead of a character file, so it is the new account that
        // can't be stored.
        string accounts = Path.Combine(player.World.Options.DataFolder, "accounts.json.new");
        Directory.CreateDirectory(accounts);
        var other = player.Another();
        var auth = other.Ask(new AuthReq { userType = "anonymous", userName = "other device" });
        var create = new CharacterCreateReq { accountID = auth.accountID, accessToken = auth.accessToken, serverID = 1, name = "Marigold" };

        Assert.Equal(ErrCodeServerData, other.Ask<LoginAck>(create).errCode);
        Assert.Equal(ErrCodeServerData, other.Got<ErrCodeNtf>().err);
        // Only the first player's account may remain, or memory would hold one that the disk
        // lacks.
        Assert.Single(player.World.Accounts.All);

        Directory.Delete(accounts);
        Assert.NotEqual(player.Id, other.LogIn().Id);
    }

    /// <summary>
    /// Relies on the current id, so the path follows the player if the id changes.
    /// </summary>
    static string FileOf(TestPlayer player) => Path.Combine(player.World.Options.DataFolder, "characters", $"{player.Id}.json");

    static string ReadSavedFile(TestPlayer player) => File.ReadAllText(FileOf(player));

    // A folder with the name of the temporary file makes it impossible to write.
    static void Fill(TestPlayer player) => Directory.CreateDirectory($"{FileOf(player)}.new");

    static void MakeRoom(TestPlayer player) => Directory.Delete($"{FileOf(player)}.new");

    /// <summary>
    /// Finds the first property of type ErrCode by reflection, so new answer types need no entry
    /// here. The result is null for an answer without such a property and for names that don't end
    /// in Ack, which is why ErrCodeNtf is not counted as an answer.
    /// </summary>
    static ErrCode? ResultOf(IMessage message) => message.GetType().Name.EndsWith("Ack")
        ? (ErrCode?)Array.Find(message.GetType().GetProperties(), property => property.PropertyType == typeof(ErrCode))?.GetValue(message)
        : null;
}
