namespace Skeln.Map;

/// <summary>Helpers for lists.</summary>
public static partial class Utils
{
    public static void Shuffle<T>(IList<T> values)
    {
        for (int i = 0; i < values.Count; i++)
        {
            int other = Dice.Between(i, values.Count);
            (values[i], values[other]) = (values[other], values[i]);
        }
    }

    /// <summary>Returns all items of the first list that aren't in the second.</summary>
    public static List<T> Substract<T>(List<T> a, List<T> b) => a.FindAll(item => !b.Contains(item));

    /// <summary>Returns the cells row by row. Values that are too large lose their upper bits.</summary>
    public static short[] ConvertToShortGrids(int[,] grids) => [.. grids.Cast<int>().Select(cell => unchecked((short)cell))];

    /// <inheritdoc cref="ConvertToShortGrids"/>
    public static byte[] ConvertToByteGrids(int[,] grids) => [.. grids.Cast<int>().Select(cell => unchecked((byte)cell))];
}
