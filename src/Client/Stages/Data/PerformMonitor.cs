namespace Dizi.Game.Data;

/// <summary>Counts the frames of each second.</summary>
public sealed class PerformMonitor : Component
{
    float nextSample;
    int frames;

    public int fps { get; private set; }

    /// <summary>The frame rate, with the managed memory in use, the managed heap and the whole process in MiB.</summary>
    public string GetFPS() =>
        $"fps:{fps} mus:{GC.GetTotalMemory(false) >> 20:000}M "
        + $"mhs:{GC.GetGCMemoryInfo().HeapSizeBytes >> 20:000}M uhs{Environment.WorkingSet >> 20:000}M";

    protected override void OnStart() => nextSample = Clock.RealTime + 1;

    protected override void OnUpdate()
    {
        frames++;
        if (Clock.RealTime > nextSample)
        {
            fps = frames;
            frames = 0;
            nextSample = Clock.RealTime + 1;
        }
    }
}
