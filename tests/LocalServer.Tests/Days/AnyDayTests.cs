using Cfg;

namespace LocalServer.Tests;

/// <summary>
/// Somebody who does sensible things in any order, while time passes. After each of them his client knows what a new one would be told, and
/// what he was told he got is what he has.
/// </summary>
public sealed class AnyDayTests
{
    /// <summary>What a client asks at each login, beside what it is told unasked.</summary>
    static readonly IMessage[] questions =
    [
        new AssetReq(), new GetHeroListReq(), new SlgCampProduceInfoReq(), new PropReq(), new VipInfoReq(), new GetTechInfoReq(), new BuffListReq(),
        new GetOnlineRewardInfoReq(), new UnionGiftInfoReq(), new UnionHelpListReq(), new HeroAltarInfoReq(), new ActvListReq(), new ItemStoreReq(), new GetGiftsInfoReq(),
    ];

    const int DrillWhistle = 21113012;

    /// <summary>What it asks when only the connection has come back.</summary>
    static readonly IMessage[] askedAgain = [new AssetReq(), new PropReq(), new VipInfoReq(), new GetTechInfoReq(), new BuffListReq(), new UnionHelpListReq()];

    readonly List<string> diary = [];
    Knowledge known = new();
    TestPlayer player = null!;
    Random dice = null!;

    Player Me => player.Player;

    [Theory]
    [InlineData(9, 1)]
    [InlineData(15, 2)]
    [InlineData(19, 3)]
    [InlineData(24, 4)]
    [InlineData(35, 5)]
    [InlineData(50, 6)]
    public void What_he_was_told_is_how_things_are(int stage, int seed)
    {
        dice = new Random(seed);
        player = TestPlayer.AtStage(stage, seed);
        Me.Assets[AssetType.Vm, CfgConst.FoodId] = 20_000;
        Begin();

        for (int step = 0; step < 60; step++)
        {
            var (name, deed) = Deeds[dice.Next(Deeds.Length)];
            diary.Add(name);
            deed();
            Pass(1);
            Compare();
        }
    }

    (string Name, Action Do)[] Deeds => field ??=
    [
        ("waits 7 s", () => Pass(7)),
        ("waits 50 s", () => Pass(50)),
        ("waits 10 min", () => Pass(600)),
        ("waits 3 h", () => Pass(3 * 3600)),
        ("wins a stage", () => Do(new AdventureStageFinishReq
        {
            process = new() { pass = true, curStage = Me.Progress.Stage, killNum = { [1] = int.MaxValue, [2] = int.MaxValue } },
        })),
        ("draws a soldier", () => Do(new RandomSoliderReq { id = 1 })),
        ("merges", () => Do(new CampAutoComposeReq())),
        ("trains soldiers", () => Do(new SlgCampProduceReq { Count = 40 })),
        ("fills all line-ups", () => Do(new LineupQuickEditSoldiersReq())),
        ("raises a hero", () => Do(new HeroLvlUpReq { heroID = Any(Me.Heroes.All)?.heroId ?? 0 })),
        ("draws a hero", () => Do(new HeroLotteryReq { lotteryId = 2, Times = 1, costType = 1 })),
        ("researches", () => Do(new ResearchCityTechReq { techTypeId = Any(Me.Tables.All<CR8Tech>().Select(row => row.Type).Distinct()) })),
        ("uses a drill whistle", () => Do(new ItemStoreBuyUseReq { cfgID = 28, count = 1, item = new() { CfgID = DrillWhistle, count = 1 } })),
        ("uses an item", UseItem),
        ("goes hunting", () => March(MarchAct.MarchActAttack)),
        ("gathers", () => March(MarchAct.MarchActGather)),
        ("calls somebody home", () => Do(new RecallMarchReq { entityID = Any(Me.Marches.All)?.Id ?? 0 })),
        ("uses up his reserve", UseUpReserve),
        ("loses the connection", Reconnect),
        ("takes the VIP gift", () => Claim(new VipFreeRewardReq())),
        ("empties the depots", () => Claim(new DepotGetResReq())),
        ("takes the dragon's gift", () => Claim(new TakeOnlineRewardReq { id = Me.Dragon.GiftsTaken % Me.Tables.All<COnlineReward>().Count + 1 })),
        ("helps others", () => Do(new UnionHelpReq
        {
            IDs = [.. player.Feature<HelpFeature>().List(Me, new UnionHelpListReq()).infos.Select(ask => ask.ID)],
        })),
        ("asks for help", () => Do(new UnionHelpApplyReq())),
        ("donates", () => Do(new UnionTechDonateR8Req { groupId = Me.Tables.All<CUnionTechList>()[0].Id, dTyp = DonateType.DonateTypeCoin })),
        ("buys something", () => Do(new ItemStoreBuyReq { cfgID = dice.Next(1, 9), count = 1 })),
        ("buys a pack", BuyPack),
        ("scouts", () => Do(new NewScoutReq { targetID = MapIds.CityOf(NeighbourFeature.FirstId + dice.Next(300)) })),
        ("raids a neighbour", () => Do(new NewTroopReq
        {
            action = MarchAct.MarchActAttack, targetID = MapIds.CityOf(NeighbourFeature.FirstId + dice.Next(300)),
        })),
        ("starts a rally", () => March(MarchAct.MarchActRally)),
        ("joins a rally", () => Do(new NewTroopReq
        {
            action = MarchAct.MarchActJoinRally, targetID = player.Feature<RallyFeature>().OpenFor(Me).FirstOrDefault()?.Id ?? 0,
        })),
        ("feeds the dragon", () => Do(new DragonUpgradeReq { quality = 1, times = 1 })),
        ("raises a kind of soldier", () => Do(new SoldierUpgradesReq { soldierType = dice.Next(1, 5), times = 5 })),
        ("puts on what he has", () => Do(new HeroEquipWearQuicklyReq { ID = Any(Me.Heroes.All)?.heroId ?? 0, isWear = true })),
        ("takes the alliance's gifts", () => Claim(new ReceiveGiftReq
        {
            giftIDs = [.. player.Feature<AllianceGiftFeature>().List(Me, new()).unionGifts.Select(gift => gift.giftID)],
        })),
        ("claims a task", () => Do(new GetQuestRewardReq
        {
            cfgID = Me.DayTasks.Tasks.Find(task => task.state == QuestState.QuestStateFinish)?.cfgID ?? 0,
        })),
        ("opens his letters", () => Do(new GetAttachmentAllReq { boxID = Any(Me.Mailbox.Letters)?.boxID ?? 0 })),
    ];

    void Begin()
    {
        known = new();
        player.LogIn();
        known.Hear(player.Received, Me.NowMilliseconds);
        Ask(player, known, questions);
    }

    static void Ask(TestPlayer player, Knowledge knowledge, IMessage[] questions)
    {
        foreach (var question in questions)
        {
            player.Send(question);
            knowledge.Hear(player.Received, player.Player.NowMilliseconds);
        }
    }

    void Do(IMessage request)
    {
        player.Send(request);
        known.Hear(player.Received, Me.NowMilliseconds);
        foreach (var answer in player.Received.OfType<IResultMessage>().Where(answer => answer.Result != ErrCodeSuccess)) diary[^1] += $" ({answer.Result})";
    }

    void Pass(int seconds)
    {
        player.Pass(seconds);
        known.Hear(player.Received, Me.NowMilliseconds);
    }

    /// <summary>Free of charge: he has what the answer says.</summary>
    void Claim(IMessage request)
    {
        var before = Purse();
        Do(request);

        var told = player.Received.OfType<IResultMessage>().SelectMany(answer => answer.GetType().GetProperties())
            .Where(part => part.PropertyType == typeof(List<TypIDVal>))
            .SelectMany(part => (List<TypIDVal>)part.GetValue(player.Received.OfType<IResultMessage>().Single())!);
        Expect(told, Since(before));
    }

    Dictionary<(string, int), long> Purse() =>
        Me.Assets.Kept.Where(own => own.Typ is AssetType.Vm or AssetType.Item).Distinct().ToDictionary(own => own, own => Me.Assets[own.Typ, own.Id]);

    /// <summary>What has come and gone.</summary>
    IEnumerable<TypIDVal> Since(Dictionary<(string, int), long> before) => Purse()
        .Select(own => new TypIDVal { typ = own.Key.Item1, ID = own.Key.Item2, val = own.Value - before.GetValueOrDefault(own.Key) });

    void Expect(IEnumerable<TypIDVal> told, IEnumerable<TypIDVal> real)
    {
        string said = Sum(told), was = Sum(real);
        Assert.True(said == was, $"{string.Join(", ", diary)}:\nHe was told {said}\nand has got {was}");

        static string Sum(IEnumerable<TypIDVal> things) => string.Join(", ", things.Where(thing => thing.typ is AssetType.Vm or AssetType.Item)
            .GroupBy(thing => thing.ID, thing => thing.val).Where(thing => thing.Sum() != 0).OrderBy(thing => thing.Key)
            .Select(thing => $"{thing.Key} x {thing.Sum()}"));
    }

    /// <summary>What the strip shows can be used.</summary>
    void UseUpReserve()
    {
        int index = Me.Lineups.All.FindIndex(troop => troop.IsAtHome && troop.HeroIds is [_, ..]);
        if (index < 0) return;

        var troop = Me.Lineups.All[index];
        int kind = Me.Tables.RowOf(Me.Heroes.Find(troop.HeroIds[0])!).SoldiersType;
        long room = Me.Heroes.Find(troop.HeroIds[0])!.soldierLimit, most = known.Reserve(Me.NowMilliseconds) + troop.SoldierCount;
        Do(new LineupEditSoldiersReq { index = index, soldiers = new() { [kind] = Math.Min(room, most) } });
        Assert.True(player.Got<LineupEditSoldiersAck>().err == ErrCodeSuccess, string.Join(", ", diary));
    }

    void BuyPack()
    {
        player.Received.Clear();
        player.Feature<GiftFeature>().Deliver(Me, Any(Me.Tables.All<CR8Gift>())!.Id);
        known.Hear(player.Received, Me.NowMilliseconds);
    }

    void Reconnect()
    {
        player.Reconnect(dice.Next(20, 800));
        known.Hear(player.Received, Me.NowMilliseconds);
        Ask(player, known, askedAgain);
    }

    void UseItem()
    {
        var owned = Me.Assets.Kept.Where(own => own.Typ == AssetType.Item && Me.Assets[own.Typ, own.Id] > 0
            && Me.Tables.Find<CItem>(own.Id) is { Use: > 0 }).ToList();
        if (owned is [_, ..]) Do(new UseItemReq { items = [new() { CfgID = Any(owned).Id, count = 1 }] });
    }

    void March(MarchAct action)
    {
        const int nearby = 60;
        if (Me.City.Place is not { } home) return;

        bool gathers = action == MarchAct.MarchActGather;
        var target = player.Feature<WildFeature>().Near(home, nearby, thing =>
            thing.IsPoint == gathers && (!gathers || WildFeature.CanUse(Me, Me.Tables.Get<CR8Gather>(thing.Row)))).FirstOrDefault();
        int lineup = Math.Max(0, Me.Lineups.All.FindIndex(troop => troop.IsAtHome && troop.HeroIds is [_, ..]));
        if (target != null) Do(new NewTroopReq { action = action, targetID = target.Id, lineupIndex = lineup });
    }

    T? Any<T>(IEnumerable<T> things) => things.ToArray() is [_, ..] all ? all[dice.Next(all.Length)] : default;

    void Compare()
    {
        var another = player.Copy();
        var fresh = new Knowledge();
        fresh.Hear(another.Received, Me.NowMilliseconds);
        Ask(another, fresh, questions);

        string[] mistakes = [.. known.Mistakes(fresh, Me.NowMilliseconds)];
        Assert.True(mistakes is [], $"{string.Join(", ", diary)}:\n{string.Join('\n', mistakes)}");
    }
}
