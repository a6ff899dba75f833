using Cfg.G;
using cspb;
using LocalServer;
using FormationGameData = Dizi.Game.Data.FormationGameData;

namespace Testing;

sealed partial class ScriptedPlayer
{
    /// <summary>From front to back: shieldbearers, riders, surgeons, fire throwers, bowmen, catapults.</summary>
    static readonly int[] KindsFrontToBack = [101, 107, 111, 105, 102, 106];

    void DrawSoldiers()
    {
        while (Me.Progress.Stage > 1 && Me.Assets.Gold >= Tables.DrawPrice(Me.Draws.Count))
        {
            if (Me.Board().Room < 5) MergeAll();
            if (Me.Board().Room < 5) return;

            Send(new RandomSoliderReq { id = 1 });
            if (Me.Draws.IsChoosing)
                Send(new RandomSoliderGetLuckReq { pos = Me.Draws.Offer.Index().MaxBy(card => LevelOf(card.Item)).Index });
        }
    }

    void MergeAll()
    {
        Send(new CampAutoComposeReq());

        // Recycle cards far below the level of the draws, which will never find a match.
        int lowest = Tables.DrawKinds(Me.Progress.Stage).Card1.Min(card => LevelOf(card));
        foreach (int card in Me.Camp.Cards.Keys.Where(card => LevelOf(card) < lowest - 2).ToList())
            Send(new CampRecycleReq { ID = card });
    }

    /// <summary>Merges everything that matches, and puts the best soldiers on the board with the shields in front.</summary>
    void FormUp()
    {
        if (PlacementStyle == PlacementStyle.Unchanged)
        {
            MergeAndDeployHeroes();
            return;
        }

        // The server returns all units to their cells after the merge, so recall them again. One unit always stays on the board.
        Send(new FormationRecallReq());
        MergeAll();
        Send(new FormationRecallReq());
        int last = Array.FindIndex(Me.Camp.Cells, unit => unit > 0);

        var board = FormationGameData.I;
        var cells = board.GetFormation();
        int[] open = [.. Enumerable.Range(0, cells.Length).Where(Me.Board().IsOpen)];
        long[] heroes = [.. Team().Select(hero => hero.heroId)];
        var cards = Me.Camp.Cards.SelectMany(card => Enumerable.Repeat((long)card.Key, card.Value))
            .Concat(Me.Camp.Cells.Where(Board.IsSoldier));
        long[] army = [.. cards.OrderByDescending(LevelOf).Take(open.Length - heroes.Length).Concat(heroes).OrderBy(RankOf)];
        var places = open.OrderByDescending(pos => MathF.Round(cells[pos].CenterPosition.X, 1))
            .ThenBy(pos => Math.Abs(pos % Camp.BoardSide - Camp.BoardSide / 2));

        foreach (var (unit, pos) in army.Zip(places))
        {
            if (Me.Camp.Cells[pos] == unit) continue;

            if (Me.Camp.Cells[last] == unit && (Board.IsHero(unit) || Me.Board().Count(unit) == 0))
                board.ExchangeMatrixByPosId(last, pos);
            else
                Send(new FormationDeployReq { ID = unit, pos = pos });
            game.Frames(2);
        }
    }

    static int LevelOf(long card) => Tables.Get<CArmy>((int)card).Quality;

    /// <summary>Heroes stand directly behind the shields.</summary>
    static float RankOf(long unit) => Board.IsHero(unit) ? .5f : Array.IndexOf(KindsFrontToBack, Tables.Get<CArmy>((int)unit).ArmyType);
}
