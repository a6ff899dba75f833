namespace Logic;

/// <summary>
/// Records when the player was last active. Only moving the mouse counts, so a player who leaves the game open can be away as well.
/// </summary>
/// <param name="onMoved">Called when the mouse moves, with the latest note, which may be old by then.</param>
sealed class PresenceTracker(Action<Farewell> onMoved)
{
    /// <summary>Time between two notes, in server milliseconds. If the research changes, the next note comes earlier.</summary>
    const long NoteInterval = TimeSpan.MillisecondsPerMinute;

    Farewell? newest;
    Vector2 pointer = Input.Pointer;

    /// <summary>Server time in milliseconds at which the mouse was last moved.</summary>
    long lastMoveTime = GameTime.Time;

    /// <summary>Called each second.</summary>
    public void Look()
    {
        if (Input.Pointer != pointer)
        {
            pointer = Input.Pointer;
            lastMoveTime = GameTime.Time;
            if (newest != null) onMoved(newest);
        }

        if (GameTime.Time - lastMoveTime < NoteInterval) Note();
    }

    void Note()
    {
        if (newest is { IsUpToDate: true } && GameTime.Time - newest.Time < NoteInterval) return;

        newest = Farewell.Now;
        newest.Keep();
    }
}
