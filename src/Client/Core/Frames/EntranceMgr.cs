using Skeln.Helper;
using Skeln.Pool;

namespace Skeln;

/// <summary>The framework's root: it drives the timed asset pool and the <see cref="FrameUpdateRegistry"/> for the whole process.</summary>
public sealed class EntranceMgr : Component
{
    static EntranceMgr? instance;

    /// <summary>Null until the root is made.</summary>
    public static PoolManager? poolManager { get; private set; }

    /// <summary>Called at the program's start, once the first scene stands.</summary>
    public static void CreateEntrance()
    {
        if (instance == null) new SceneObject("EntranceMgr").Add<EntranceMgr>();
    }

    protected override void OnCreate()
    {
        instance = this;
        SceneObject.KeepOnLoad();
        poolManager = new PoolManager(new FrameContainers(SceneObject));
    }

    protected override void OnUpdate()
    {
        poolManager?.Update();
        FrameUpdateRegistry.Update(Clock.Delta);
    }

    protected override void OnLateUpdate() => FrameUpdateRegistry.LateUpdate(Clock.Delta);

    protected override void OnDestroy() => poolManager = null;
}
