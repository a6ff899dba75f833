using Skeln.Helper;
using Skeln.Pool;

namespace Skeln;

/// <summary>Root object of the framework. Drives the timed asset pool and the <see cref="FrameUpdateRegistry"/>.</summary>
public sealed class EntranceMgr : Component
{
    static EntranceMgr? instance;

    /// <summary>Null before the root is created and after it is destroyed.</summary>
    public static PoolManager? poolManager { get; private set; }

    /// <summary>Creates the root if there is none.</summary>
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
