namespace UI;

/// <summary>A reminder for the progress banner. One from the pool still has its old text and numbers.</summary>
public sealed class PlayerProgressData
{
    static readonly Stack<PlayerProgressData> pool = new(30);

    /// <summary>The row of <see cref="CReminderTips"/>; -1 while the record is in the pool.</summary>
    public int id;

    /// <summary>The smaller plays first.</summary>
    public int rank;

    public string des = "";

    /// <summary>The place on the map that it tells of.</summary>
    public int x, y;

    /// <summary>The count that it tells of.</summary>
    public int num;

    /// <summary>What a line-up brings home.</summary>
    public IReadOnlyList<TypIDVal> gains = [];

    public static PlayerProgressData CreateData() => pool.TryPop(out var data) ? data : new();

    public void Release()
    {
        id = -1;
        pool.Push(this);
    }
}
