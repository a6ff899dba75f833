namespace UI;

/// <summary>Converts between an alliance's ranks (1 to 5) and the <see cref="CUnionClass"/> rows that rooms use for them.</summary>
public static class UIChatUtils
{
    public const int Highest = CUnionClass.Highest;

    public static int RankOf(int row) => CUnionClass.RankOf(row);

    public static int RowOf(int rank) => CUnionClass.IdOf(rank);
}
