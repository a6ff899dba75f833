namespace UI;

/// <summary>The landscape behind the main menu, with the road through the current five stages and the reward at its end.</summary>
public sealed partial class UIGameChapter : SceneUI
{
    const int NoMap = -1;

    /// <summary>The road's landscape; null until it has loaded.</summary>
    SceneObject? chapterObj;
    int currentMapID = NoMap;

    /// <summary>The window. Created and shown if it doesn't exist yet.</summary>
    public static UIGameChapter I => WndMgr.Get_UIAndProxy(nameof(UIGameChapter)) is UIGameChapter { IsDestroyed: false } window
        ? window
        : WndMgr.AddProxy<UIGameChapter>();

    /// <summary>Whether the window exists but its first landscape hasn't loaded yet.</summary>
    public static bool IsLandLoading => WndMgr.Get_UIAndProxy(nameof(UIGameChapter)) is UIGameChapter window && window.chapterObj == null;

    public override string assetPath => "GameChapter/UIGameChapter";
    public override int SortingLayer => CustomSortingLayer.SceneUI;
    public override bool MissIfPop => true;
    public override bool LFullScreen => true;
    public override WindowTraits Traits => WindowTraits.Uncounted;

    static int CurrentLevel => LevelGameData.I.CurrGameLevel;

    /// <summary>After the last stage, the last road stays, with all of its stages won.</summary>
    static CLevel CurrentRow => TableSet.Current.Stage(CurrentLevel);

    static int FirstOnRoad => (CurrentRow.Id - 1) / StagesOnRoad * StagesOnRoad + 1;

    /// <summary>The last stage of the road, whose reward is announced.</summary>
    static CLevel Milestone => TableSet.Current.Stage(FirstOnRoad + StagesOnRoad - 1);

    public override bool CloseExpanded() => UIOverview.GoBack();

    /// <summary>Updates the window to the current stage.</summary>
    [PopupEvent(TEventType.LevelSpecialChange)]
    public void SetObjectState()
    {
        if (!IsLoaded || CurrentLevel == 0) return;

        if (CurrentRow.MapShow != currentMapID)
            SetChapterData(CurrentRow.MapShow);
        else if (chapterObj != null)
            Fill();
    }

    protected override void OnLoad() => WndMgr.AddProxy<UIOverview>();

    protected override void OnShown()
    {
        Every(1, () =>
        {
            RefreshHookBubble();
            HandOverTasks();
        });
        SetObjectState();
    }

    protected override void OnHidden(bool isClearAll) => StopRewardBubble();

    /// <summary>Enter starts the next stage, like clicking its sign.</summary>
    protected internal override void OnEnter()
    {
        if (Showed && UIHelper.CheckUIOpenCountExceptUIMain()) GoToBattle();
    }

    /// <summary>Loads the land of another road. The old one stays until then, so that the screen isn't empty.</summary>
    void SetChapterData(int map)
    {
        currentMapID = map;
        ResourceMgr.LoadSceneObjectAsync($"Assets/q5/Q5R7/Res/UI/Panel/GameChapter/Chapter{map}.template", (path, asset, _, _) =>
        {
            if (asset.Alive is not SceneObject land)
                D.Error($"ChapterScenePath LoadFailed {path}");
            else if (map != currentMapID || sceneObject == null)
                ResourceMgr.Unload(land);
            else
                Mount(land);
        });
    }

    void Mount(SceneObject land)
    {
        chapterObj.Alive?.Name = "Recycle";
        ResourceMgr.Unload(chapterObj);
        chapterObj = land;
        land.Name = "Root";
        land.SetParent(sceneObject, keepPlace: false);
        land.RectTransform.OffsetMax = default;
        land.RectTransform.OffsetMin = default;

        // The sorting orders were set before the landscape loaded, so its floating parts would be drawn below it.
        UIHelper.ResetOrderLayer(sceneObject);
        if (Showed) Fill();
    }

    void Fill()
    {
        RefreshChapterInfo(FirstOnRoad);
        SetAwardInfo(Milestone);
        SetSpecialGate();
        SetHookBox();
        SetGuideHero(force: false);
    }

    /// <summary>Null until a landscape has loaded.</summary>
    SceneObject? Find(string path) => chapterObj.Alive?.Child("Canvas/Chatpers").Child(path);

    SceneObject Node(string path) => chapterObj!.Child("Canvas/Chatpers").Child(path);
}
