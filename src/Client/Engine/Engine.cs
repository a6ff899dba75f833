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
/// The root of the logic engine, which keeps objects with numbered properties and the rules that watch them.
/// Making it makes all its managers. It reports errors to its log and goes on; everything is for the main thread.
/// </summary>
public sealed class Engine : Singleton<Engine>
{
    readonly Timer mTimer = new();
    readonly LogManager mLogMgr = new();
    readonly Schedule mSchedule = new();
    readonly MessageManager mMessageMgr = new();
    readonly DataManager mDataMgr = new();
    readonly EventManager mEventMgr = new();
    readonly TriggerManager mTriggerMgr = new();
    readonly PoolUtil mPoolUtil = new();
    readonly RedPointManager mRedPointMgr = new();
    readonly World mWorld = new();
    readonly List<IFrame> mListeners;

    IPlatform mPlatform = new HostPlatform();
    DllPlatform mDll;
    Character? mOwnerPlayer;
    bool mIsServer, mIsInitialised = true;

    public Engine()
    {
        mLogMgr.createLog("game.log", defaultLog: true, debuggerOutput: true, suppressFileOutput: false);
        mListeners = [mSchedule, mWorld];
    }

    /// <summary>Builds the red dots; their table must be filled by now.</summary>
    public void start() => mRedPointMgr.init();

    /// <summary>One frame. False while the timer is paused.</summary>
    public bool update()
    {
        if (!mTimer.update()) return false;

        var evt = new FrameEvent(0, mTimer.getTimeSinceLastFrame());
        for (int i = 0; i < mListeners.Count; i++) mListeners[i].frameStarted(evt);
        mRedPointMgr.update(evt.timeSinceLastFrame);
        for (int i = 0; i < mListeners.Count; i++) mListeners[i].frameRenderingQueued(evt);
        for (int i = 0; i < mListeners.Count; i++) mListeners[i].frameEnded(evt);
        return true;
    }

    public void shutdown()
    {
        mIsInitialised = false;
        mLogMgr.log("*-*-* KRESH Shutdown");
    }

    public override void destroy()
    {
        // Whoever gives objects back goes before the managers that take them.
        mRedPointMgr.destroy();
        mTriggerMgr.destroy();
        mEventMgr.destroy();
        mWorld.destroy();
        mOwnerPlayer = null;
        shutdown();
        mDataMgr.destroy();
        mPoolUtil.destroy();
        mMessageMgr.destroy();
        mSchedule.destroy();
        mLogMgr.destroy();
        mTimer.destroy();
        base.destroy();
    }

    public void addListener(IFrame listener) => mListeners.Add(listener);
    public void removeListener(IFrame listener) => mListeners.Remove(listener);

    public bool isInitialised() => mIsInitialised;
    public IWorld getWorld() => mWorld;
    public Timer getTimer() => mTimer;
    public IPlatform getPlatform() => mPlatform;
    public void setPlatform(IPlatform platform) => mPlatform = platform;
    public DllPlatform getDllPlatform() => mDll;
    public void setDllPlatform(DllPlatform dll) => mDll = dll;
    public bool isServer() => mIsServer;
    public void setServer(bool server) => mIsServer = server;

    /// <summary>The local player; null until login.</summary>
    public Character? getOwnerPlayer() => mOwnerPlayer;
    public void setOwnerPlayer(Character? player) => mOwnerPlayer = player;

    internal static IWorld world => getSingletonPtr().mWorld;
    internal static Timer timer => getSingletonPtr().mTimer;
    internal static IPlatform platform => getSingletonPtr().mPlatform;
}
