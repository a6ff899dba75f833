namespace GameEngine;

public enum DllPlatform { Dll_Client, Dll_Editor, Dll_Server }

public readonly record struct FrameEvent(float timeSinceLastEvent, float timeSinceLastFrame);

public interface IFrame
{
    bool frameStarted(FrameEvent evt);
    bool frameRenderingQueued(FrameEvent evt) => true;
    bool frameEnded(FrameEvent evt) => true;
}

/// <summary>
/// Root of the logic engine, which manages objects with numbered properties and the rules that respond to changes. Most errors are only
/// logged, not thrown. For the main thread only.
/// </summary>
public sealed class Engine : Singleton<Engine>
{
    readonly Timer clock = new();
    readonly LogManager logMgr = new();
    readonly Schedule schedule = new();
    readonly MessageManager messageMgr = new();
    readonly DataManager dataMgr = new();
    readonly EventManager eventMgr = new();
    readonly TriggerManager triggerMgr = new();
    readonly PoolUtil poolUtil = new();
    readonly RedPointManager redPointMgr = new();
    readonly World gameWorld = new();
    readonly List<IFrame> listeners;

    IPlatform host = new HostPlatform();
    DllPlatform dll;
    Character? ownerPlayer;
    bool server;
    bool initialised = true;

    public Engine()
    {
        logMgr.createLog("game.log", defaultLog: true, debuggerOutput: true, suppressFileOutput: false);
        listeners = [schedule, gameWorld];
    }

    /// <summary>Creates the red dots. Their table must have been filled before.</summary>
    public void start() => redPointMgr.init();

    /// <summary>Runs one frame. False while the timer is paused.</summary>
    public bool update()
    {
        if (!clock.update()) return false;

        var evt = new FrameEvent(0, clock.getTimeSinceLastFrame());
        for (int i = 0; i < listeners.Count; i++) listeners[i].frameStarted(evt);
        redPointMgr.update(evt.timeSinceLastFrame);
        for (int i = 0; i < listeners.Count; i++) listeners[i].frameRenderingQueued(evt);
        for (int i = 0; i < listeners.Count; i++) listeners[i].frameEnded(evt);
        return true;
    }

    public void shutdown()
    {
        initialised = false;
        logMgr.log("*-*-* KRESH Shutdown");
    }

    public override void destroy()
    {
        // Managers that return objects to the pools must be destroyed before the pools.
        redPointMgr.destroy();
        triggerMgr.destroy();
        eventMgr.destroy();
        gameWorld.destroy();
        ownerPlayer = null;
        shutdown();
        dataMgr.destroy();
        poolUtil.destroy();
        messageMgr.destroy();
        schedule.destroy();
        logMgr.destroy();
        clock.destroy();
        base.destroy();
    }

    public void addListener(IFrame listener) => listeners.Add(listener);
    public void removeListener(IFrame listener) => listeners.Remove(listener);

    public bool isInitialised() => initialised;
    public IWorld getWorld() => gameWorld;
    public Timer getTimer() => clock;
    public IPlatform getPlatform() => host;
    public void setPlatform(IPlatform platform) => host = platform;
    public DllPlatform getDllPlatform() => dll;
    public void setDllPlatform(DllPlatform dll) => this.dll = dll;
    public bool isServer() => server;
    public void setServer(bool server) => this.server = server;

    /// <summary>The local player; null while nobody is logged in.</summary>
    public Character? getOwnerPlayer() => ownerPlayer;
    public void setOwnerPlayer(Character? player) => ownerPlayer = player;

    internal static IWorld world => getSingletonPtr().gameWorld;
    internal static Timer timer => getSingletonPtr().clock;
    internal static IPlatform platform => getSingletonPtr().host;
}
