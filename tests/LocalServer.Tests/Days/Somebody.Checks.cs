using Cfg;

namespace LocalServer.Tests;

// Compares what the player was told with the server's state.
sealed partial class Somebody
{
    /// <summary>Requests that a client sends at each login, in addition to the notices it gets.</summary>
    static readonly IMessage[] questions =
    [
        new AssetReq(), new GetHeroListReq(), new SlgCampProduceInfoReq(), new PropReq(), new VipInfoReq(), new GetTechInfoReq(),
        new BuffListReq(), new GetOnlineRewardInfoReq(), new UnionGiftInfoReq(), new UnionHelpListReq(), new HeroAltarInfoReq(),
        new ActvListReq(), new ItemStoreReq(), new GetGiftsInfoReq(), new UnionPropReq(),
    ];

    /// <summary>Requests that it sends after a mere reconnect.</summary>
    static readonly IMessage[] reconnectQuestions =
    [
        new AssetReq(), new PropReq(), new VipInfoReq(), new GetTechInfoReq(), new BuffListReq(), new UnionHelpListReq(),
        new UnionPropReq(),
    ];

    readonly ClientModel known = new();

    /// <summary>Marches since all line-ups were last at home.</summary>
    readonly HashSet<March> marches = [];

    /// <summary>Number of soldiers at that time, number ordered since then, and the time of the last letter check.</summary>
    long soldiers, ordered, read;

    void Begin()
    {
        player.LogIn();
        known.Hear(player.Received, Me.NowMilliseconds);
        Ask(player, known, questions);
        soldiers = Soldiers;
        read = Me.NowMilliseconds;
    }

    static void Ask(TestPlayer player, ClientModel knowledge, IMessage[] questions)
    {
        foreach (var question in questions)
        {
            player.Send(question);
            knowledge.Hear(player.Received, player.Player.NowMilliseconds);
        }
    }

    /// <summary>Checks that the client has exactly the data that a new one would receive.</summary>
    public void Compare()
    {
        var another = player.Copy();
        var fresh = new ClientModel();
        fresh.Hear(another.Received, Me.NowMilliseconds);
        Ask(another, fresh, questions);

        string[] mistakes = [.. known.DifferencesFrom(fresh, Me.NowMilliseconds)];
        Assert.True(mistakes is [], $"{string.Join(", ", diary)}:\n{string.Join('\n', mistakes)}");
    }

    /// <summary>Once all line-ups are at home, checks that the letters have listed all spoils and all fallen soldiers.</summary>
    public void CheckLetters()
    {
        marches.UnionWith(Me.Marches.All);
        var letters = Me.Mailbox.Letters.Where(letter => letter.createdAt > read).ToList();
        Assert.All(letters, letter => Assert.InRange(letter.createdAt, read, Me.NowMilliseconds));
        if (Me.Marches.All is [_, ..] || Me.Barracks.IsRunning) return;

        var modules = letters.SelectMany(letter => letter.content.items).ToList();
        var chests = letters.Where(letter => letter.title.mailCfgID is ReportTemplate.RallyChests or ReportTemplate.SummonedMonster)
            .SelectMany(letter => letter.content.items).SelectMany(module => module.reward?.attachment ?? []);
        var won = letters.Where(letter => !letter.content.items.Exists(IsOwnDefence)).SelectMany(letter => letter.content.items);
        Expect(won.SelectMany(LootIn), marches.SelectMany(march => march.Load).Select(load => (TypIDVal)load).Concat(chests));
        long fallen = modules.Where(module => module.battleLossInfo != null).Sum(LossesIn);
        Assert.True(
            soldiers + ordered - fallen == Soldiers,
            $"{string.Join(", ", diary)}:\n{soldiers} + {ordered} - {fallen} are {Soldiers} soldiers");

        (soldiers, ordered, read) = (Soldiers, 0, Me.NowMilliseconds);
        marches.Clear();
    }

    static IEnumerable<TypIDVal> LootIn(MailModule module) =>
        [.. module.gather?.got ?? [], .. module.battleReward?.AttackerRss ?? [], .. module.plunder?.AttackerRss ?? []];

    /// <summary>Whether the player was attacked. The letter then lists what the attackers have taken from them.</summary>
    bool IsOwnDefence(MailModule module) => module.battleInfo?.defTroops.Exists(troop => troop.owner.playerID == Me.Id) == true;

    long LossesIn(MailModule module) => module.battleLossInfo.battleLossDetail.atkPlayersLose
        .Concat(module.battleLossInfo.battleLossDetail.defPlayersLose)
        .Where(side => side.player.playerID == Me.Id).Sum(side => side.soldiers.Sum(kind => (long)kind.dead));

    long Soldiers => Me.Lineups.Reserve + Me.Lineups.All.Sum(troop => troop.SoldierCount);

    Dictionary<(string, int), long> Purse() =>
        Me.Assets.Kept.Where(own => own.Typ is AssetType.Vm or AssetType.Item).Distinct()
            .ToDictionary(own => own, own => Me.Assets[own.Typ, own.Id]);

    /// <summary>Returns the changes to the player's assets.</summary>
    IEnumerable<TypIDVal> Since(Dictionary<(string, int), long> before) => Purse()
        .Select(own => new TypIDVal { typ = own.Key.Item1, ID = own.Key.Item2, val = own.Value - before.GetValueOrDefault(own.Key) });

    void Expect(IEnumerable<TypIDVal> told, IEnumerable<TypIDVal> real)
    {
        string said = Sum(told), was = Sum(real);
        Assert.True(said == was, $"{string.Join(", ", diary)}:\nThey were told {said}\nbut have {was}");

        static string Sum(IEnumerable<TypIDVal> things) => string.Join(", ", things
            .Where(thing => thing.typ is AssetType.Vm or AssetType.Item)
            .GroupBy(thing => thing.ID, thing => thing.val).Where(thing => thing.Sum() != 0).OrderBy(thing => thing.Key)
            .Select(thing => $"{thing.Key} x {thing.Sum()}"));
    }
}
