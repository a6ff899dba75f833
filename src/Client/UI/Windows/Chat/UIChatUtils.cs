namespace UI;

/// <summary>The ranks of an alliance, from 1 to 5, and the rows of <see cref="CUnionClass"/> by which rooms name them.</summary>
public static class UIChatUtils
{
    public const int Highest = CUnionClass.Highest;

    public static int RankOf(int row) => CUnionClass.RankOf(row);

    public static int RowOf(int rank) => CUnionClass.IdOf(rank);
}
