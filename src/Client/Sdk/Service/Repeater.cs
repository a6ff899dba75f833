namespace Plorn;

/// <summary>Calls back on the main thread at a fixed interval in real time. The first call comes one interval after the start.</summary>
sealed class Repeater(int milliseconds, Action tick)
{
    object? run;

    /// <summary>Has no effect if it is already running.</summary>
    public async void Start()
    {
        if (run != null) return;

        object mine = new();
        run = mine;
        var interval = Wait.RealSeconds(milliseconds / 1000f);
        while (true)
        {
            await interval;
            if (run != mine) return;

            tick();
        }
    }

    public void Stop() => run = null;
}
