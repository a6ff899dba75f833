/*
 * Turns the words of a console command into changes to a player's stage, chapter, offers, skills
 * or technology levels. Run matches the word and the argument count, skips the second element, and
 * parses numbers in the guards, so a malformed number falls through to null just as an unknown
 * word does. The helpers below it change the player or call a feature, and then answer with the
 * new value.
 */
using Cfg;
using static LocalServer.ConsoleFeature;

namespace LocalServer;

/// <summary>Console commands for stages, chapters and technologies, and for the merge field with its offers and skills.</summary>
sealed class GrowthCommandsFeature(
    TableSet tables, TechFeature techs, FieldOfferFeature offers, FieldHeroFeature heroes, EraFeature eras, LineupFeature lineups)
{
    /// <returns>Null if it isn't one of these commands.</returns>
    public GMAck? Run(Player player, List<string> args) => args switch
    {
        ["stage", _, var text] when ushort.TryParse(text, out ushort stage) && stage > 0 => GoTo(player, stage),
        ["hundredStage", _] => GoTo(player, player.Progress.Stage + 100),
        ["firstchapter", _] => BeginChapter(player, 1),
        ["tochapter", _, var text] when ushort.TryParse(text, out ushort chapter) && chapter > 0 => BeginChapter(player, chapter),
        ["adevent", _, var text] when int.TryParse(text, out int offer) && tables.Find<CEvents>(offer) != null => Offer(player, offer),
        ["heroskills", _] => ResetSkills(player),
        ["heroevent", _] => heroes.OfferTrial(player) ? Done("trial") : Refusal("All heroes are yours."),
        ["newtechLvl", _, var type, var level] when int.TryParse(type, out int tech) && ushort.TryParse(level, out ushort targetLevel) =>
            Research(player, (kind, now) => kind == tech ? targetLevel : now),
        ["techLvlAll", _, var text] when ushort.TryParse(text, out ushort steps) => Research(player, (_, now) => now + steps),
        ["techunlockall", _] => Research(player, (kind, now) => kind == TechType.Castle ? int.MaxValue : now),
        ["getTech" or "techallfulllvl", _] => Research(player, (_, _) => int.MaxValue),
        _ => null,
    };

    GMAck GoTo(Player player, int stage)
    {
        player.Progress.Stage = stage;
        player.Board().SendCells();
        lineups.Notify(player);
        player.Send(new AdventureInfoChangeNtf());
        return Done($"stage {stage}");
    }

    /// <summary>Starts a chapter, at most the last one. If necessary, this moves the player on to the first stage of its era.</summary>
    GMAck BeginChapter(Player player, int requested)
    {
        // A request beyond the end falls back to the last chapter: with 10 chapters, 99 becomes
        // 10. The list is indexed from 0, hence the - 1 below.
        var chapters = tables.All<CChapterReward>();
        int chapter = Math.Min(requested, chapters.Count);
        // Eras count one lower than chapters here, so chapter 3 looks for the first stage of era
        // 2.
        int firstStage = tables.All<CLevel>().First(stage => tables.EraOfStage(stage.Id) == chapter - 1).Id;
        if (player.Progress.Stage < firstStage) GoTo(player, firstStage);

        // This comes after the stage change because the restart recalculates the era's tasks, and
        // some of them read the stage. A player who is already further on keeps their stage.
        eras.RestartAtChapter(player, chapters[chapter - 1]);
        return Done($"chapter {chapter}");
    }

    GMAck Offer(Player player, int offer)
    {
        offers.OfferNow(player, offer);
        return Done($"offer {offer}");
    }

    static GMAck ResetSkills(Player player)
    {
        player.FieldHeroes.LastUses.Clear();
        return Done("skills");
    }

    /// <summary>
    /// levelOf gets a technology's type and its present level, and returns the level to set.
    /// Returning the present level leaves that technology as it is.
    /// </summary>
    GMAck Research(Player player, Func<int, int, int> levelOf)
    {
        techs.SetLevels(player, levelOf);
        return Done($"castle {player.Techs.CastleLevel}");
    }
}
