using Game.Config;

namespace LocalServer;

/// <summary>What won rallies against monsters bring. It comes by letter, and nobody needs to be there.</summary>
sealed class RallyPrizeFeature(TableSet tables, MailFeature mail)
{
    const int RankingModule = 17132026;

    /// <summary>For so many rallies, as far as the day still pays. The best of it comes with the first ones of a day.</summary>
    public List<Amount> Pay(Player player, int row, int level, int times = 1)
    {
        var gains = player.RallyGains;
        if (gains.Day != player.Day) (gains.Day, gains.Paid) = (player.Day, 0);

        gains.Won += times;
        times = Math.Min(times, (int)MetaConfig.RallyJoinMaxTimes - gains.Paid);
        if (times <= 0) return [];

        int golden = Math.Clamp(TableSet.GoldenRallies - gains.Paid, 0, times);
        gains.Paid += times;
        player.Send(new RallyJoinCountNtf { count = gains.Paid });

        var drops = tables.MonsterRow(row, level)!.DropDisplay.Index().Select(drop => (drop.Item, Times: drop.Index == 0 ? times : golden));
        List<Amount> prizes =
        [
            .. drops.Where(drop => drop.Times > 0).Select(drop => new Amount(drop.Item.Typ, drop.Item.Id, drop.Item.Num * drop.Times)),
        ];
        mail.Send(player, ReportTemplate.RallyChests, [NameOf(row)], prizes);
        return prizes;
    }

    /// <summary>A monster that somebody has summoned brings more the later the era. All read what each of them has got.</summary>
    public List<Amount> PaySummoned(IReadOnlyList<Player> winners, WildThing monster, Player reader)
    {
        var ranking = new MailContentSummonMonsterRewardShow
        {
            npcCfgID = monster.Row,
            playerShowList =
            [
                .. winners.Select(winner => new SummonMonsterPlayerShow
                {
                    playerID = winner.Id,
                    brief = winner.Head.Copy(),
                    eraID = winner.Progress.Era,
                    attachment = [.. PrizesFor(winner)],
                }),
            ],
        };
        var prizes = PrizesFor(reader);
        reader.RallyGains.Won++;
        mail.Send(
            reader, ReportTemplate.SummonedMonster, [NameOf(monster.Row), monster.Place], prizes,
            report: new MailModule { mailModuleCfgID = RankingModule, summonMonsterRewardShow = ranking });
        return prizes;

        List<Amount> PrizesFor(Player winner) =>
            [.. tables.SummonedPrizes(monster.Row, winner.Progress.Era)];
    }

    LetterArg NameOf(int row) => LetterArg.Text(tables.Get<CR8NpcTroopClass>(row).LcName.Txt);
}
