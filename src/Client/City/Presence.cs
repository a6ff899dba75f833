namespace Logic;

/// <summary>Notes until when the player was here. He is while he moves the mouse: with the game left open he was away, too.</summary>
/// <param name="onMoved">Called when the mouse moves, with the newest note: the time since then may have been long.</param>
sealed class Presence(Action<Farewell> onMoved)
{
    /// <summary>In server milliseconds.</summary>
    const long BetweenNotes = TimeSpan.MillisecondsPerMinute;

    Farewell? newest;
    Vector2 pointer = Input.Pointer;

    /// <summary>In server milliseconds: when the mouse was moved last.</summary>
    long movedAt = GameTime.Time;

    /// <summary>Called each second.</summary>
    public void Look()
    {
        if (Input.Pointer != pointer)
        {
            pointer = Input.Pointer;
            movedAt = GameTime.Time;
            if (newest != null) onMoved(newest);
        }

        if (GameTime.Time - movedAt < BetweenNotes) Note();
    }

    void Note()
    {
        if (newest is { IsUpToDate: true } && GameTime.Time - newest.Time < BetweenNotes) return;

        newest = Farewell.Now;
        newest.Keep();
    }
}
