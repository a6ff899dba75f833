namespace UI;

/// <summary>A reminder for the progress banner. One from the pool still has its old text and numbers.</summary>
public sealed class PlayerProgressData
{
    static readonly Stack<PlayerProgressData> pool = new(30);

    /// <summary>The row of <see cref="CReminderTips"/>; -1 while the record is in the pool.</summary>
    public int id;

    /// <summary>Reminders with a lower rank are shown first.</summary>
    public int rank;

    public string des = "";

    /// <summary>The place on the map that the reminder is about.</summary>
    public int x, y;

    /// <summary>The count that the reminder is about.</summary>
    public int num;

    /// <summary>Assets that a line-up has gained.</summary>
    public IReadOnlyList<TypIDVal> gains = [];

    public static PlayerProgressData CreateData() => pool.TryPop(out var data) ? data : new();

    public void Release()
    {
        id = -1;
        pool.Push(this);
    }
}
