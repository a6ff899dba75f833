using Skeln.Map;

namespace GameState;

/// <summary>Completes the loading, behind the loading bar: the last modules, the scenes and the data holders.</summary>
public sealed class GSFTE() : GSBase<HLFTE>(needloading: true)
{
    public override IYieldObject Prepare()
    {
        LoginTrail.Note("GSFTE Prepare");
        FPS.CheckGameCaton("start load scene=====133");
        LoadingModuleMgr.I.UpdateMapModule(null);
        LoadingModuleMgr.I.LoadScene(PrepareAfterSceneLoaded);
        return base.Prepare();
    }

    void PrepareAfterSceneLoaded()
    {
        if (Prepared) return;

        BILog.Stage("loading_7");
        InitManager();
        GSSwitchMgr.AddStage(new GSGamePlay());
        Prepared = true;
    }

    static void InitManager()
    {
        if (!Q5R8Config.I.Map_Delay_Init) MapModules.InitEngine();
        SessionManagers.InitDataHolders();

        var tabs = SceneManager.I;
        tabs.RegistrySceneCameraHandler("Train", GameInstance.CityMainCameraEnable);
        tabs.RegistrySceneCameraHandler("World", MapMgr.SetCameraEnable);
        tabs.RegistrySceneUI<UIMainCity>("Skill");
        tabs.RegistrySceneUI<UIHeroListNew>("Hero");
        tabs.RegistrySceneUI<UIChat>("Alliance");
    }
}

public sealed class HLFTE : ConnectedHandler;
