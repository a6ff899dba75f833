namespace UI;

/// <summary>The ranks of an alliance, from 1 to 5, and the rows of <see cref="CUnionClass"/> by which rooms name them.</summary>
public static class UIChatUtils
{
    public const int Highest = 5;

    public static int RankOf(int row) => row - LAllianceMain.FirstClassId;

    public static int RowOf(int rank) => LAllianceMain.FirstClassId + rank;
}
