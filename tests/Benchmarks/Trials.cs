using Cfg.G;
using Cfg.H;
using LocalServer;
using Testing;

namespace Benchmarks;

/// <summary>
/// Looks for questions and answers: <c>SEEDS=4 dotnet run -c Release --project tests/Benchmarks -- trials FILE</c> plays each formation of a
/// file against each way of placing, with the armies that <c>campaign come keep</c> has left, and says what the way is worth over leaving all
/// as they come. Before that it makes the enemies so strong that the fight is nearly a draw. The file has lines of three kinds:
/// <code>
/// f NAME STAGE DIFFICULTY ROW:CARDS;ROW:CARDS    f riders 32 0 0:. . R11 R11;1:. . R11 R11     (0 and - stand for the stage's own)
/// f wing 17 x1.1 -                               its own and a tenth more, without looking for a draw
/// f special 11 x1 =1002                          a level beside the stages, with the army that stands at this one
/// p NAME GROUPS                                  p shooters b*8@1,0,.1 a*@1,0,.1               (see ScriptedPlayer.Place)
/// a TEXT MOVES                                   a Guide_lost_wing 4                           (what the game advises by that text)
/// </code>
/// </summary>
static class Trials
{
    static readonly Dictionary<char, int> kinds = new() { ['S'] = 101, ['B'] = 102, ['R'] = 107, ['H'] = 111, ['F'] = 105, ['C'] = 106 };

    public static void Run(string file)
    {
        string[] lines = File.ReadAllLines(file);
        var ways = lines.Where(line => line.StartsWith("p ")).Select(line => line.Split(' ', 3)).ToList();
        string[] texts = [.. lines.Where(line => line.StartsWith("a ")).Select(line => line[2..])];
        foreach (string[] land in lines.Where(line => line.StartsWith("f ")).Select(line => line.Split(' ', 5)))
        {
            int stage = int.Parse(land[2]);
            foreach (string army in Directory.GetDirectories(SingleStages.ArmiesOf("come", stage)).Order())
            {
                using var copy = new TempFolder();
                SingleStages.Copy(army, copy.Path);
                Stage.Run(() => Try(stage, land[1], land[3], land[4], ways, texts), data: copy.Path);
            }
        }
    }

    static void Try(int stage, string name, string difficulty, string rows, List<string[]> ways, string[] texts)
    {
        using var game = new PlayDriver();
        game.StartSeeded();
        var player = new ScriptedPlayer(game);
        var row = TableSet.Current.Stage(stage);
        var lines = row.Formation;
        if (rows[0] == '=')
        {
            TakeFrom(TableSet.Current.Get<CLevelSpecialCustom>(int.Parse(rows[1..])), row);
        }
        else if (rows != "-")
        {
            // The leader stays.
            long[][] points = [.. lines.Select(line => line.Split(',').Select(long.Parse).Select(id => Board.IsHero(id) ? id : 0).ToArray())];
            foreach (string[] part in rows.Split(';').Select(part => part.Split(':')))
            {
                string[] cards = part[1].Split(' ', StringSplitOptions.RemoveEmptyEntries);
                for (int column = 0; column < cards.Length; column++)
                {
                    if (cards[column] == ".") continue;
                    int card = kinds[cards[column][0]] * 1000 + int.Parse(cards[column][1..]);
                    int[] across = TableSet.Current.Get<CArmy>(card).ArmyCount == 1 ? [1] : [0, 1, 2];
                    foreach (int place in across) points[column * 3 + place][int.Parse(part[0]) * 3 + 1] = card;
                }
            }

            for (int i = 0; i < 21; i++) lines[i] = string.Join(',', points[i]);
        }

        bool isFixed = difficulty[0] == 'x';
        float asked = float.Parse(difficulty.TrimStart('x'));
        Difficulty(isFixed ? row.DifficultyNum * asked : asked > 0 ? asked : row.DifficultyNum);
        long[] come = [.. game.Player.Camp.Cells];
        float now = 0;
        float low = 0, high = 0;
        for (int i = 0; i < 9; i++)
        {
            now = Average();
            if (isFixed || now is > -.1f and < .15f || i == 8) break;
            if (now > 0) low = row.DifficultyNum;
            else high = row.DifficultyNum;
            Difficulty(low == 0 ? high * .8f : high == 0 ? low * (now > .5f ? 1.4f : 1.15f) : (low + high) / 2);
        }

        Console.WriteLine($"{name} stage {stage} difficulty {row.DifficultyNum:0.00} people {come.Count(unit => unit > 0)} of "
            + $"{Enumerable.Range(0, Camp.CellCount).Count(game.Player.Board().IsOpen)} heroes {come.Count(Board.IsHero)}  come {now * 100:0}");
        Report("answer", player.FaceTheEnemy);
        player.Heeds = null;
        Report("ranks", player.StandInRanks);
        foreach (string[] way in ways) Report(way[1], () => player.Place(way[2]));
        foreach (string text in texts)
        {
            player.StandAs(come);
            string[] words = text.Split(' ');
            Report(text, () => (player.Heeds, player.Patience) = (words[0], words is [_, var moves] ? int.Parse(moves) : Dizi.UI.LevelPlacingGuide.MostMoves));
        }

        void Difficulty(float value) => SingleStages.SetDifficulty(row, value);

        void Report(string way, Action place)
        {
            place();
            int moves = player.MovesHeeded;
            float worth = Average();
            moves = player.MovesHeeded - moves;
            Console.WriteLine($"  {name,-12} {way,-14} {(worth - now) * 100,4:0}   {worth * 100:0}{(moves > 0 ? $"   {moves} moves" : "")}");
        }

        static void TakeFrom(CLevelSpecialCustom special, CLevel row)
        {
            foreach (var own in typeof(CLevelSpecialCustom).GetProperties().Where(own => own.Name != nameof(CLevel.Id)))
                if (typeof(CLevel).GetProperty(own.Name) is { CanWrite: true } same) same.SetValue(row, own.GetValue(special));
        }

        float Average() => SingleStages.FightWithAllDice(player, stage).Average(fight => fight.Margin);
    }
}
