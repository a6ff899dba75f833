namespace Plorn;

/// <summary>Calls back on the main thread at a fixed interval of real time, first one interval after its start.</summary>
sealed class Repeater(int milliseconds, Action tick)
{
    object? run;

    /// <summary>If it runs already, it keeps its pace.</summary>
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
