using Cfg;

namespace LocalServer;

/// <summary>
/// Prepares new characters for those who want to see the game beyond its first minutes: with <see cref="ServerOptions.FirstStage"/>,
/// the stages before it are won by the ordinary rules, half of the gold goes into soldiers, and each new land brings its era.
/// The castle is as high as the stage asks. When the camp is full, equal soldiers merge and the best go to the front. Offers of the day
/// that came meanwhile don't count.
/// </summary>
sealed class HeadStartFeature(
    TableSet tables, ServerOptions options, StageFeature stages, DrawFeature draws, CampFeature camp, TechFeature techs)
{
    public void OnCreated(Player player, CharacterCreated _)
    {
        while (player.Progress.Stage < options.FirstStage)
        {
            var report = new AdventureProcess
            {
                pass = true,
                curStage = player.Progress.Stage,
                killNum = { [1] = int.MaxValue, [2] = int.MaxValue },
            };
            stages.Finish(player, new AdventureStageFinishReq { process = report });
            player.Progress.Era = tables.Stage(player.Progress.Stage).MapShow - 1;
            DrawSoldiers(player, keep: player.Assets.Gold / 2);

            int castle = tables.Stage(player.Progress.Stage).MainCityLevel;
            if (castle > player.Techs.CastleLevel) techs.SetLevels(player, (type, level) => type == TechType.Castle ? castle : level);
        }

        player.FieldToday.Clear();
        player.Raise(new HeadStarted());
    }

    void DrawSoldiers(Player player, long keep)
    {
        while (player.Assets.Gold - tables.DrawPrice(player.Draws.Count) >= keep)
        {
            if (player.Board().Room < 1) MakeRoom(player);
            if (draws.Draw(player, new RandomSoliderReq { id = 1 }).err != ErrCodeSuccess) return;
            if (player.Draws.IsChoosing && draws.Pick(player, new RandomSoliderGetLuckReq()).err != ErrCodeSuccess) return;
        }
    }

    void MakeRoom(Player player)
    {
        foreach (int made in camp.MergePairs(player)) player.Camp.Meet(tables.Get<CArmy>(made));

        var board = player.Board();
        for (int pos = 0; pos < Camp.CellCount; pos++)
        {
            int best = board.Cards.Keys.MaxBy(LevelOf);
            if (!Board.IsSoldier(board.Cells[pos]) || LevelOf(best) <= LevelOf((int)board.Cells[pos])) continue;

            board.Add(best, -1);
            board.Place(pos, best);
        }
    }

    int LevelOf(int card) => tables.Find<CArmy>(card)?.Quality ?? 0;
}

/// <summary>A new character has won the stages before its first.</summary>
sealed record HeadStarted : PlayerEvent;
