using static Script.Logo.MemoryUsage;

namespace Script.Logo;

/// <summary>Logs named checkpoints, each with its time and memory use.</summary>
sealed class CheckpointLog
{
    int count;
    string last = "";
    DateTime lastPassTime;

    /// <summary>Logged times are relative to this one.</summary>
    DateTime start = Clock.UtcNow;

    /// <summary>Time when play began, or of the last call of <see cref="PassFromLast"/>.</summary>
    DateTime end;

    public static void Open()
    {
        LogFileManager.Path = Logger.LogManager.Folder;
        LogFileManager.CleanOldFiles(TimeSpan.FromHours(1));
        LogFileManager.StartNewFile();
    }

    public void Pass(string name)
    {
        last = name;
        lastPassTime = Clock.UtcNow;
        count++;
    }

    /// <summary>
    /// Marks a checkpoint. From now on, logged times are relative to the previous checkpoint of this kind, or the beginning of play.
    /// </summary>
    public void PassFromLast(string name)
    {
        last = name;
        start = end;
        end = Clock.UtcNow;
    }

    public void BeginPlay() => end = Clock.UtcNow;

    public void Write(string from, long framesPerSecond) => LogFileManager.LogFile(newLine: true, flush: true, s: $"""
        {from} Host已分配的字节数 = {FormatMegabytes(Heap)}M
         Host中池中已使用的内存量 = {FormatMegabytes(WorkingSet)}M
         活动对象和未收集对象的所有对象的已分配托管内存量 = {FormatMegabytes(Objects)}M
         Managed memory in use = {FormatMegabytes(HeapAfterCollection)}M
        FPS = {framesPerSecond}
        ({count}){last}记录性能打点和游戏开始的启动时间差 = {SinceStart(lastPassTime)}s
        启动延时 = {SinceStart(end)}s

        """);

    TimeSpan SinceStart(DateTime time) => time > start ? time - start : TimeSpan.Zero;
}
