namespace Cfg.H;

// The rules of the world map that client and server must answer alike.
public sealed partial class TableSet
{
    /// <summary>The combat power of a monster; 0 for a level that its band doesn't have.</summary>
    public int MonsterPower(int band, int level) => MonsterRow(band, level)?.BeginNum ?? 0;

    public CNpcTroopPower? MonsterRow(int band, int level) => Find<CNpcTroopPower>(100 * band + level);

    /// <summary>A row of <see cref="CSoldier"/>. What fights on the map gets no better than that of the last level.</summary>
    public static int SoldierRow(int kind, int level)
    {
        const int levels = 50;
        return 10_000 * kind + Math.Clamp(level, 1, levels);
    }
}
