namespace Client.Tests;

/// <summary>Runs a test with fresh core services, driven in the order of the game's main loop.</summary>
sealed class Modules : Component
{
    public static void Run(Action test) => Stage.Run(() =>
    {
        EventMgr.Initialize();
        MessageMgr.Init();
        NTimer.DeInit();
        FrameUpdateMgr.Init();
        NTimer.Init();
        LocalizationMgr.Realse();
        LocalizationMgr.CurrentLanguage = "en";
        new SceneObject("Modules").Add<Modules>().SceneObject.KeepOnLoad();
        try
        {
            test();
        }
        finally
        {
            LocalizationMgr.Realse();
            LocalizationMgr.CurrentLanguage = "en";
        }
    });

    protected override void OnUpdate()
    {
        NetMsgMgr.Update();
        ThreadMgr.FixedUpdate();
        FrameUpdateMgr.RenderingUpdate(Clock.Delta);
        FrameUpdateMgr.FixedUpdate(Clock.Delta);
    }

    protected override void OnLateUpdate() => FrameUpdateMgr.LateUpdate(Clock.Delta);
}
