using Game.Config;

namespace LocalServer;

/// <summary>Sends the rewards for won rallies against monsters, except guards, by mail.</summary>
sealed class RallyPrizeFeature(TableSet tables, MailFeature mail)
{
    const int RankingModule = 17132026;

    /// <summary>Pays for this many rallies, within the daily limit. The first rallies of a day pay best.</summary>
    public List<Amount> Pay(Player player, int row, int level, int times = 1)
    {
        var gains = player.RallyGains;
        gains.Paid = gains.PaidOn(player.Day);
        gains.Day = player.Day;
        gains.Won += times;

        int paid = Math.Min(times, (int)MetaConfig.RallyJoinMaxTimes - gains.Paid);
        if (paid <= 0) return [];

        int golden = Math.Clamp(TableSet.FullRewardRallies - gains.Paid, 0, paid);
        gains.Paid += paid;
        player.Send(new RallyJoinCountNtf { count = gains.Paid });

        List<Amount> prizes = [];
        foreach (var (place, drop) in tables.MonsterRow(row, level)!.DropDisplay.Index())
        {
            // Every paid rally gives the first reward, but only the golden ones give the others.
            int count = place == 0 ? paid : golden;
            if (count > 0) prizes.Add(new(drop.Typ, drop.Id, drop.Num * count));
        }

        mail.Send(player, ReportTemplate.RallyChests, [NameOf(row)], prizes);
        return prizes;
    }

    /// <summary>
    /// Pays one player for beating a summoned monster. The rewards depend on the player's era, and the letter lists those of all winners.
    /// </summary>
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
