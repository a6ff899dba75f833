using Dizi.UI;

namespace q5;

/// <summary>While the login waits for the network, loads the modules that don't need the player's data, and the game's scenes.</summary>
public sealed class LoadingModuleMgr : ModuleRunner<LoadingModuleMgr>
{
    static readonly string[] sceneChain = ["Skeln_WorldMap", "Main", "Battle_Scene_02"];

    Action? onAllScenesLoaded;

    protected override IReadOnlyList<Action> Modules { get; } =
    [
        InitConfig,
        () => LPreLoadMgr.I.Init(),
        () => CloudEffectManager.I.Init(),
        () => GuideInstance.I.Init(),
        InitModuleMgr,
        InitUIPanel,
    ];

    public void Init() => Start();

    /// <summary>Calls the action when all scenes are loaded, possibly immediately. Replaces an action that is still waiting.</summary>
    public void LoadScene(Action? action)
    {
        onAllScenesLoaded = action;
        GameSceneMgr.onSceneLoaded -= OnSceneLoaded;
        GameSceneMgr.onSceneLoaded += OnSceneLoaded;
        LoadNextScene();
    }

    protected override void OnSessionEnd() => GameSceneMgr.onSceneLoaded -= OnSceneLoaded;

    static void InitConfig()
    {
        GameData.I.Init();
        CfgConfig.Init();
        NTimer.Init();
        GameAudio.Initialize();
        InterstitialAdGameData.I.Init();
    }

    static void InitModuleMgr()
    {
        StoreAssetsMgr.I.Init();
        MarqueeMgr.I.Init();
        PlayerProgressMgr.I.Init();
    }

    static void InitUIPanel()
    {
        FloatTips.I.Init();
        PowerFloatTips.I.Init();
        BuffActiveSuccTips.I.Init();
        WndMgr.AddProxy<UILevelBlood>();
        WndMgr.AddProxy<UIObjectFly>();
        WndMgr.PreLoadUI<UIAllianceShopTech>();
    }

    void OnSceneLoaded(string currentScene, string targetScene, float progress) => LoadNextScene();

    void LoadNextScene()
    {
        if (Array.Find(sceneChain, scene => !GameSceneMgr.IsSceneLoaded(scene)) is { } missing)
        {
            GameSceneMgr.LoadScene(missing);
            return;
        }

        GameSceneMgr.onSceneLoaded -= OnSceneLoaded;
        var action = onAllScenesLoaded;
        onAllScenesLoaded = null;
        action?.Invoke();
    }
}
