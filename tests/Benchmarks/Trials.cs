using Cfg;
using Cfg.G;
using Cfg.H;
using LocalServer;
using Testing;

namespace Benchmarks;

/// <summary>
/// Looks for formations and ways of placing that counter them:
/// <c>SEEDS=4 dotnet run -c Release --project tests/Benchmarks -- trials FILE</c> tests each formation of a file against each way of
/// placing, with the armies saved by <c>campaign come keep</c>, and prints how much better the way is than leaving all soldiers where they
/// arrived. First it adjusts the difficulty until the fight is nearly a draw. The file has lines of three kinds:
/// <code>
/// f NAME STAGE DIFFICULTY ROW:CARDS;ROW:CARDS    f riders 32 0 0:. . R11 R11;1:. . R11 R11     (0 and - mean the stage's own)
/// f wing 17 x1.1 -                               its own plus a tenth, without looking for a draw
/// f special 11 x1 =1002                          a level besides the stages, with the army saved at this stage
/// p NAME GROUPS                                  p shooters b*8@1,0,.1 a*@1,0,.1               (see ScriptedPlayer.Place)
/// a TEXT MOVES                                   a Guide_lost_wing 4                           (what the game advises with that text)
/// </code>
/// </summary>
static class Trials
{
    static readonly Dictionary<char, int> kinds = new()
    {
        ['S'] = ArmyKind.Shield, ['B'] = ArmyKind.Archer, ['R'] = ArmyKind.Rider,
        ['H'] = ArmyKind.Surgeon, ['F'] = ArmyKind.Fire, ['C'] = ArmyKind.Catapult,
    };

    public static void Run(string file)
    {
        string[] lines = File.ReadAllLines(file);
        string[][] ways = [.. lines.Where(line => line.StartsWith("p ")).Select(line => line.Split(' ', 3))];
        string[] texts = [.. lines.Where(line => line.StartsWith("a ")).Select(line => line[2..])];
        foreach (string[] words in lines.Where(line => line.StartsWith("f ")).Select(line => line.Split(' ', 5)))
        {
            int stage = int.Parse(words[2]);
            foreach (string army in Directory.GetDirectories(SingleStages.ArmyFolderOf("come", stage)).Order())
            {
                using var copy = new TempFolder();
                SingleStages.Copy(army, copy.Path);
                Stage.Run(() => Try(stage, words[1], difficulty: words[3], rows: words[4], ways, texts), data: copy.Path);
            }
        }
    }

    static void Try(int stage, string name, string difficulty, string rows, string[][] ways, string[] texts)
    {
        using var game = new PlayDriver();
        game.StartSeeded();
        var trial = new Trial(game, stage, name);
        trial.Form(rows);
        trial.Balance(difficulty);

        trial.Report("answer", player => player.AdaptToEnemy());
        trial.Report("ranks", player => player.ArrangeInRanks());
        foreach (string[] way in ways) trial.Report(way[1], player => player.Place(way[2]));
        foreach (string text in texts) trial.Report(text, player => trial.FollowAdvice(text.Split(' ')));
    }

    /// <summary>One formation against one army.</summary>
    sealed class Trial(PlayDriver game, int stage, string name)
    {
        const int MaxFights = 9;

        readonly ScriptedPlayer player = new(game);
        readonly CLevel row = TableSet.Current.Stage(stage);
        readonly long[] cells = [.. game.Player.Camp.Cells];

        /// <summary>The result when all soldiers stay where they arrived.</summary>
        float usual;

        float Worth => SingleStages.FightWithAllSeeds(player, stage).Average(fight => fight.Margin);

        public void Form(string rows)
        {
            if (rows[0] == '=')
                CopyFrom(TableSet.Current.Get<CLevelSpecialCustom>(int.Parse(rows[1..])));
            else if (rows != "-")
                Place(rows.Split(';'));
        }

        /// <summary>Adjusts the difficulty until the fight is nearly a draw, unless the difficulty is fixed.</summary>
        public void Balance(string difficulty)
        {
            float asked = float.Parse(difficulty.TrimStart('x'));
            float tooEasy = 0;
            float tooHard = 0;
            bool isFixed = difficulty[0] == 'x';
            Set(isFixed ? row.DifficultyNum * asked : asked > 0 ? asked : row.DifficultyNum);
            usual = Worth;
            for (int fights = 1; fights < MaxFights && !isFixed && usual is <= -.1f or >= .15f; fights++)
            {
                if (usual > 0) tooEasy = row.DifficultyNum;
                else tooHard = row.DifficultyNum;
                Set(Between(tooEasy, tooHard));
                usual = Worth;
            }

            Console.WriteLine($"{name} stage {stage} difficulty {row.DifficultyNum:0.00} people {cells.Count(unit => unit > 0)} of "
                + $"{Enumerable.Range(0, Camp.CellCount).Count(game.Player.Board().IsOpen)} "
                + $"heroes {cells.Count(Board.IsHero)}  come {usual * 100:0}");

            void Set(float value) => SingleStages.SetDifficulty(row, value);
        }

        /// <summary>Returns the next difficulty to try. If one of the limits is unknown (0), goes beyond the other one.</summary>
        float Between(float tooEasy, float tooHard)
        {
            if (tooEasy == 0) return tooHard * .8f;
            if (tooHard == 0) return tooEasy * (usual > .5f ? 1.4f : 1.15f);
            return (tooEasy + tooHard) / 2;
        }

        public void Report(string way, Action<ScriptedPlayer> place)
        {
            place(player);
            int moves = player.AdvisedMoves;
            float worth = Worth;
            moves = player.AdvisedMoves - moves;
            Console.WriteLine(
                $"  {name,-12} {way,-14} {(worth - usual) * 100,4:0}   {worth * 100:0}{(moves > 0 ? $"   {moves} moves" : "")}");
            player.AdviceToFollow = null;
        }

        /// <summary>Puts all soldiers back where they arrived, and lets the player follow the game's advice.</summary>
        /// <param name="words">The key of the advice, and the number of moves that the player makes.</param>
        public void FollowAdvice(string[] words)
        {
            player.RestoreFormation(cells);
            player.AdviceToFollow = words[0];
            player.MaxAdvisedMoves = words is [_, var moves] ? int.Parse(moves) : Dizi.UI.LevelPlacementGuide.MaxMoves;
        }

        /// <summary>Changes the stage's formation, in which each cell is three points wide. The leader stays.</summary>
        void Place(string[] ranks)
        {
            var lines = row.Formation;
            long[][] points =
                [.. lines.Select(line => line.Split(',').Select(long.Parse).Select(id => Board.IsHero(id) ? id : 0).ToArray())];
            foreach (string[] rank in ranks.Select(rank => rank.Split(':')))
            {
                string[] words = rank[1].Split(' ', StringSplitOptions.RemoveEmptyEntries);
                foreach (var (column, word) in words.Index().Where(cell => cell.Item != "."))
                {
                    int card = kinds[word[0]] * 1000 + int.Parse(word[1..]);
                    int[] across = TableSet.Current.Get<CArmy>(card).ArmyCount == 1 ? [1] : [0, 1, 2];
                    foreach (int place in across)
                        points[column * 3 + place][int.Parse(rank[0]) * 3 + 1] = card;
                }
            }

            for (int i = 0; i < points.Length; i++) lines[i] = string.Join(',', points[i]);
        }

        void CopyFrom(CLevelSpecialCustom special)
        {
            foreach (var own in typeof(CLevelSpecialCustom).GetProperties().Where(own => own.Name != nameof(CLevel.Id)))
            {
                if (typeof(CLevel).GetProperty(own.Name) is { CanWrite: true } same)
                    same.SetValue(row, own.GetValue(special));
            }
        }
    }
}
