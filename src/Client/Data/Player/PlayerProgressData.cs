namespace UI;

/// <summary>One progress notice. A record from the pool still has its old text and numbers.</summary>
public sealed class PlayerProgressData
{
    static readonly Stack<PlayerProgressData> pool = new(30);

    /// <summary>The row of <see cref="CReminderTips"/>; -1 while the record is in the pool.</summary>
    public int id;

    /// <summary>The smaller plays first.</summary>
    public int rank;

    public int x, y, num;
    public string des = "";

    /// <summary>What a line-up brings home.</summary>
    public IReadOnlyList<TypIDVal> gains = [];

    public static PlayerProgressData CreateData() => pool.TryPop(out var data) ? data : new();

    public void Release()
    {
        id = -1;
        pool.Push(this);
    }
}
